#pragma once
#include "common/TextReader.h"
#include "game/ui/layout/LayoutClass.h"

// The properties of a component in a layout file: "center 0 6   size 420 270   hidden".
namespace game::PropertyParser {

// Reads properties to the end of the line. Throws common::SyntaxError.
void parse(common::Words& words, Prop& prop);
engine::Size size(common::Words& words);

}
