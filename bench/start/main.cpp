// Starts the engine, shows 300 pictures and ends: for the benchmark of that.
#include "engine/Engine.h"
#include "engine/Sprite.h"

int main() {
    constexpr size_t PICTURES = 300;
    const std::filesystem::path art = "assets/art";
    engine::Engine engine({.headless = true, .assets = "assets"});
    size_t shown = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(art)) {
        if (file.path().extension() != ".svg") continue;
        const auto sprite =
            engine.root().add(engine::make<engine::Sprite>(relative(file.path(), art).string()));
        sprite->setPosition({float(shown % 20) * 24, float(shown / 20) * 21});
        if (++shown == PICTURES) break;
    }
    engine.frame(1 / 60.0);
    engine.draw();
    return shown == PICTURES ? 0 : 1;
}
