#pragma once
#include "engine/EditBox.h"

namespace Lanholm {

using UIFlowEditBox = engine::EditBox;

}
