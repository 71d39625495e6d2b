#pragma once
#include "engine/Pictures.h"

#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace game {

// One line of a scene, WORD::arguments.
struct SceneCommand {
    std::string word, argument;
    std::map<std::string, std::string, std::less<>> localize_table; // of a TEXT: its line by language

    const std::string& textIn(std::string_view language) const;
};

// The arguments of a command that has several: what stands between commas, empty runs left out.
class SceneArguments {
public:
    explicit SceneArguments(std::string_view text);

    std::string word(std::size_t index) const; // as it stands; empty when absent
    std::string path(std::size_t index) const; // without blanks around it
    std::optional<float> number(std::size_t index) const;
    float number(std::size_t index, float otherwise) const { return number(index).value_or(otherwise); }
    int whole(std::size_t index, int otherwise = 0) const;

private:
    std::vector<std::string> runs_;
};

// Has the pictures before the next text rasterised ahead: one that fills the stage takes longer than a frame.
std::vector<engine::PicturePtr> preparePictures(std::span<const SceneCommand> commands);

// A story scene as data (assets/eventScene/README.md).
struct EventSceneScript {
    std::vector<SceneCommand> commands;

    // A scene's path is "eventScene/NAME/NAME", the name being letters, digits and "_". Nothing for any
    // other.
    static std::optional<std::string> nameOf(std::string_view path);
    static bool exists(std::string_view path); // shipped or downloaded
    // Nothing when it is missing or has a mistake, which is logged.
    static std::optional<EventSceneScript> load(std::string_view path);

    // Rasterises ahead the first pictures of a scene that may be played soon.
    static void prepare(std::string_view path);
};

}
