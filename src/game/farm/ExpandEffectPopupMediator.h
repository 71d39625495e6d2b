#pragma once
#include "game/ui/PopupWindowManager.h"

namespace game {

// The player looks on while their farm grows.
class ExpandEffectPopupMediator : public PopupMediator {
public:
    using PopupMediator::PopupMediator;

    void show();

private:
    engine::NodePtr getNode() override;
};

}
