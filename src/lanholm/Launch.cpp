/*
 * Starts a program found through PATH, with this process's environment, and leaves the waiting to
 * a background thread.
 */
#include "lanholm/Launch.h"

#include "common/Log.h"

#include <cstring>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace Lanholm {

void launch(const std::vector<std::string>& words) {
    std::vector<char*> arguments;
    for (const std::string& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
    // The argument array of a new program has to end in a null pointer.
    arguments.push_back(nullptr);
    pid_t process = 0;
    const int error = posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ);
    // posix_spawnp returns its error number instead of setting errno.
    if (error) return common::log("can't start " + words[0] + ": " + std::strerror(error));
    std::thread([process] { waitpid(process, nullptr, 0); }).detach(); // reaps it, or it stays a zombie
}

}
