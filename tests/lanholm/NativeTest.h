#pragma once
#include "engine/Engine.h"
#include "engine/Files.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <unistd.h>

// An engine without a window, over a folder of its own that starts empty.
class NativeTest : public testing::Test {
protected:
    ~NativeTest() override { std::filesystem::remove_all(folder); }

    // Frames pass until it is so, or for ten seconds of the game's time.
    bool until(const std::function<bool()>& isSo) {
        for (int frames = 0; frames < 600 && !isSo(); ++frames) engine.frame(1.0 / 60);
        return isSo();
    }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("lanholm_test_" + std::to_string(getpid()));
    engine::Engine engine{{.headless = true, .assets = "assets", .home = folder / "home"}};
};
