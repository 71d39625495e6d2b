#pragma once
#include "engine/Sprite.h"
#include "game/features/story/EventSceneScript.h"

namespace game {

constexpr float PERSON_SCALE = 1.5f; // of the pictures in "npc/"

// The lowest layer of a story scene: a background picture, and overlays that the scene knows by numbers of
// its own. Each function carries out one command. A change of an overlay that isn't there does nothing.
class SceneBackground : public engine::Layer {
public:
    void show(const std::string& picture);
    void dissolve(const SceneArguments& arguments); // picture, seconds

    void addText(const SceneArguments& arguments);  // id, text, size, r, g, b, x, y, seconds [, depth]
    void addImage(const SceneArguments& arguments); // id, picture, x, y, seconds [, depth]
    void addBox(const SceneArguments& arguments);   // id, r, g, b [, seconds [, depth [, opacity]]]
    void remove(const SceneArguments& arguments);   // id, seconds
    void move(const SceneArguments& arguments);     // id, x, y, seconds [, easing]
    void scale(const SceneArguments& arguments);    // id, x, y, seconds [, easing]
    void reorder(const SceneArguments& arguments);  // id, depth

private:
    void addOverlay(int id, const engine::NodePtr& overlay, engine::Point position, float seconds, int depth);
    engine::NodePtr overlay(const SceneArguments& arguments) const;
    engine::Point cornerOf(const engine::Size& person) const;

    std::shared_ptr<engine::Sprite> current_, previous_;
    std::map<int, std::weak_ptr<engine::Node>> image_;
};

// A colour from three arguments, the first of them at that index.
engine::Color colorOf(const SceneArguments& arguments, std::size_t first);

}
