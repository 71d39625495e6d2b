#pragma once
#include "engine/Typeface.h"

namespace engine {

// A text in lines no wider than `width` (0 for any width): as few as there can be, about equally long, and
// broken where a reader pauses rather than within a word.
std::vector<Typeface::Line> breakLines(Typeface& typeface, std::string_view text, float size, float width);

}
