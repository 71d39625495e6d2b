#pragma once
#include "engine/Typeface.h"

namespace engine {

// Wraps a text to `width` (0: no limit): as few lines as possible, of about equal length, broken at phrase
// boundaries rather than within words.
std::vector<Typeface::Line> breakLines(Typeface& typeface, std::string_view text, float size, float width);

}
