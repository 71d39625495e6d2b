#pragma once

namespace engine {
class Node;
}

namespace app {

// The first picture: a meadow with a few sheep and a board.
void showMeadow(engine::Node& root);

}
