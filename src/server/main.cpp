// farmserver: the game's server by itself, and the check of the game's content.
#include "server/HttpListener.h"
#include "server/core/Feature.h"

#include <cstdio>
#include <iostream>
#include <unistd.h>

namespace {

constexpr const char* USAGE = R"(farmserver check CONTENT             looks for mistakes in the game's content
farmserver CONTENT DATA [PORT]       serves the farms kept in the folder DATA until it is ended
While it runs, it takes commands by line:
  plan FILE (for the next new player)
  clock +SECONDS
  status 200 | 404 | 503 (maintenance) | 605 (the game is too old)
  fault cutOff | damaged | delay SECONDS | none
  account PLAYER ok | tutorial | block SECONDS | unregister SECONDS | tester | elsewhere (logged in)
  wolf PLAYER (at their next login)
  give PLAYER ITEM PIECES
)";

// Prints one mistake per line and turns the result into the exit code, 0 without mistakes and 1
// with some, so that a script can test it.
int check(const char* folder) {
    const server::Content content = server::loadContent(folder);
    for (const std::string& mistake : content.mistakes) std::puts(mistake.c_str());
    return content.mistakes.empty() ? 0 : 1;
}

[[noreturn]] void serve(const char* content, const char* data, int port) {
    server::Server server({data, content});
    const server::HttpListener http(server, port);
    // endl also flushes, so a program that reads this output through a pipe learns the address at
    // once.
    std::cout << http.url() << std::endl;
    for (std::string line; std::getline(std::cin, line);) {
        // A command with a bad argument costs only a message. Uncaught, the exception would reach
        // main and end the server.
        try {
            if (!server.command(line)) std::cout << "unknown: " << line << std::endl;
        } catch (const std::invalid_argument& mistake) {
            std::cout << mistake.what() << std::endl;
        }
    }
    // Started in the background, it has no input and serves until it is ended.
    for (;;) pause();
}

}

// The try spans the whole body: an exception from loading or serving ends as a message and exit
// code 1, while wrong arguments give 2.
int main(int count, char** arguments) try {
    const std::span words(arguments, static_cast<std::size_t>(count));
    // Has to come before the next line, which also accepts three words and would serve a content
    // folder called "check".
    if (count == 3 && words[1] == std::string_view("check")) return check(words[2]);
    if (count == 3 || count == 4) serve(words[1], words[2], count == 4 ? std::atoi(words[3]) : 0);
    std::fputs(USAGE, stderr);
    return 2;
} catch (const std::exception& error) {
    std::fprintf(stderr, "farmserver: %s\n", error.what());
    return 1;
}
