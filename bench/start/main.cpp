// Starts the engine, shows 300 pictures and ends: for the benchmark of that.
#include "engine/Engine.h"
#include "engine/Sprite.h"

#include <set>

int main() {
    constexpr size_t PICTURES = 300;
    const std::filesystem::path art = "assets/art";
    engine::Engine engine({.headless = true, .assets = "assets"});
    // Always the same ones, and none of the story's, which fill the screen.
    std::set<std::filesystem::path> files;
    for (const char* folder : {"item", "plant", "UI"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(art / folder))
            if (file.path().extension() == ".svg") files.insert(file.path());
    size_t shown = 0;
    for (const auto& file : files) {
        const auto sprite = engine.root().add(engine::make<engine::Sprite>(relative(file, art).string()));
        sprite->setPosition({float(shown % 20) * 24, float(shown / 20) * 21});
        if (++shown == PICTURES) break;
    }
    engine.frame(1 / 60.0);
    engine.draw();
    return shown == PICTURES ? 0 : 1;
}
