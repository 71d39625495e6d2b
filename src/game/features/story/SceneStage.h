#pragma once
#include "game/features/story/SceneBackground.h"
#include "game/features/story/Typewriter.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

// What a story scene is played on, from the bottom up.
class SceneStage : public engine::Layer {
public:
    using Button = std::shared_ptr<Lanholm::UIFlowButton>;
    enum class Side { LEFT, RIGHT };

    explicit SceneStage(std::string skipCaption);

    // A picture or an animation; an empty path clears the side.
    void showCharacter(Side side, const std::string& path);

    const std::shared_ptr<SceneBackground> sceneBgLayer;
    const engine::NodePtr sceneUIFlowLayer, sceneLeftCharacterLayer, sceneRightCharacterLayer;
    const engine::NodePtr sceneScriptTextBgLayer; // the text box
    const std::shared_ptr<Typewriter> scriptText;
    const Button BackLayerButton, eventSkipButton, nextButton;
    const engine::NodePtr sceneColorCoverLayer;

private:
    template <class T> std::shared_ptr<T> addNamed(std::shared_ptr<T> part, const char* id);
};

}
