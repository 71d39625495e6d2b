// farmserver: the game server by itself, and the check of the game's content.
#include "server/content/Content.h"
#include <cstdio>

namespace {

int checkContent(const char* folder) {
    const server::Content content(folder);
    for (const std::string& mistake : content.mistakes) std::puts(mistake.c_str());
    return content.mistakes.empty() ? 0 : 1;
}

}

int main(int count, char** arguments) {
    if (count == 3 && arguments[1] == std::string_view("check")) return checkContent(arguments[2]);
    std::fputs("farmserver check FOLDER    looks for mistakes in the game's content\n", stderr);
    return 2;
}
