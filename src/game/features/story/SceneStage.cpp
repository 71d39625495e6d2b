/*
 * Builds the layers that a scene is drawn on and exchanges the characters at its two sides.
 * Positions are in stage units, 480 by 320 with the origin at the bottom left, and parts that must
 * not be stretched on a wide screen are told to keep their shape. At first the text box, the tap
 * area and the next button are hidden and the colour cover is transparent, so whoever runs the
 * scene has to bring them in.
 */
#include "game/features/story/SceneStage.h"

#include "engine/Engine.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using engine::make;
using Lanholm::UIFlowButton;

namespace {

constexpr float WIDTH = 480, HEIGHT = 320;
constexpr engine::Color BLACK{0, 0, 0}, WHITE{255, 255, 255};
constexpr float ANIMATION_SCALE = 0.5f;
constexpr const char* NEXT = "UI/ok__50p.png";

engine::Font outlined(float size) { return {.size = size, .stroke = 3, .strokeColor = BLACK}; }

}

template <class T> std::shared_ptr<T> SceneStage::addNamed(std::shared_ptr<T> part, const char* id) {
    part->setId(id);
    return add(std::move(part));
}

// Members are initialised in the order of their declaration in the header, and that is also the
// order in which they are added and drawn. Moving a declaration changes what covers what, and the
// text box must stay before the text, which is added to it.
SceneStage::SceneStage(std::string skipCaption)
    : sceneBgLayer(add(make<SceneBackground>()))
    , sceneUIFlowLayer(add(make<Layer>()))
    , sceneLeftCharacterLayer(add(make<Layer>()))
    , sceneRightCharacterLayer(add(make<Layer>()))
    , sceneScriptTextBgLayer(add(make<engine::ColorLayer>(BLACK, engine::Size{WIDTH, 75})))
    , scriptText(sceneScriptTextBgLayer->add(make<Typewriter>("", outlined(15), engine::Size{WIDTH - 50, 130},
                                                              engine::HAlign::LEFT, engine::VAlign::TOP)))
    , BackLayerButton(addNamed(make<UIFlowButton>(size(), nullptr, nullptr), "BackLayerButton"))
    , eventSkipButton(
          addNamed(make<UIFlowButton>(engine::Size{100, 50}, nullptr, nullptr), "eventSkipButton"))
    , nextButton(addNamed(make<UIFlowButton>(NEXT, engine::pictures().get(NEXT)->size(), nullptr, nullptr),
                          "nextButton"))
    , sceneColorCoverLayer(add(make<engine::ColorLayer>(WHITE, size()))) {
    // On a wide screen the stage itself stays as it is, in the middle; what surrounds it goes to the edges.
    for (Node* stage : {static_cast<Node*>(sceneBgLayer.get()), sceneUIFlowLayer.get()})
        stage->setKeepsShape(true);
    sceneScriptTextBgLayer->setOpacity(30);
    // A dark meadow over what is drawn there, so that the letters can be read on anybody's apron.
    const auto meadow = sceneScriptTextBgLayer->add(make<engine::Sprite>("UI/story_meadow.png"), -1);
    meadow->setAnchor({0.5f, 0});
    meadow->setPosition({WIDTH / 2, 0});
    meadow->setKeepsShape(true);
    // Placed by its middle, the text is 430 wide and runs from 10 to 440. Its 130 units of height
    // end at 70, just below the top of the box at 75, and top alignment starts the first line
    // there.
    scriptText->setPosition({WIDTH / 2 - 15, 5});
    for (const auto& button : {BackLayerButton, nextButton}) button->setQuick(true);
    // Fills the stage, but lies below the skip and next buttons, which are added later.
    BackLayerButton->setPosition({WIDTH / 2, HEIGHT / 2});

    eventSkipButton->setAnchor({1, 0}); // on a wide screen it goes to the edge, clear of the pictures' frames
    // With the anchor at its lower right corner the button reaches from 390 to 490, ten units
    // beyond the stage, and from 270 up to the top at 320.
    eventSkipButton->setPosition({490, 270});
    const auto caption = eventSkipButton->add(make<engine::Label>(
        std::move(skipCaption), outlined(13), engine::Size{80, 30}, engine::HAlign::LEFT));
    caption->setAnchor({0, 0});

    nextButton->setAnchor({1, 0});
    nextButton->setPosition({WIDTH, 0});
    for (Node* part : {static_cast<Node*>(scriptText.get()), static_cast<Node*>(eventSkipButton.get()),
                       static_cast<Node*>(nextButton.get())})
        part->setKeepsShape(true);
    sceneColorCoverLayer->setOpacity(0);

    // The text and the meadow are children of the box, so this hides them too.
    sceneScriptTextBgLayer->setVisible(false);
    BackLayerButton->setVisible(false);
    nextButton->setVisible(false);
}

// Characters are drawn looking to the left, so the left one is mirrored.
void SceneStage::showCharacter(Side side, const std::string& path) {
    const bool isLeft = side == Side::LEFT;
    const float mirror = isLeft ? -1 : 1, edge = isLeft ? 0 : WIDTH;
    engine::Node& layer = isLeft ? *sceneLeftCharacterLayer : *sceneRightCharacterLayer;
    // Cleared before the path is looked at: a new character replaces the old one, and a path with
    // neither "png" nor "pim" leaves the side empty.
    layer.removeAllChildren();
    // Tested first, so a path that contains both words is taken as a picture.
    if (path.find("png") != path.npos) {
        const auto picture = layer.add(make<engine::Sprite>(path));
        // The anchor is the picture's right edge, and mirroring turns the picture around it. A
        // picture 100 wide is drawn 150 wide: on the right it covers 330 to 480, on the left 0 to
        // 150.
        picture->setAnchor({1, 0});
        picture->setScale(mirror * PERSON_SCALE, PERSON_SCALE);
        picture->setPosition({edge, 0});
        picture->setKeepsShape(true);
    } else if (path.find("pim") != path.npos) {
        const auto figure = layer.add(Lanholm::PimObject::create(path));
        // Measured before the figure is scaled; the position below is worked out from these
        // bounds.
        const engine::Size bounds = figure->getBoundary().size;
        figure->setScale(mirror * ANIMATION_SCALE, ANIMATION_SCALE);
        // Moves the figure inwards from its edge by half the measured width. With bounds of 200 by
        // 100 the left one stands at x = 100, the right one at 380, both at y = 40.
        figure->setPosition({edge - mirror * bounds.width / 2, bounds.height / 2 - 10});
        figure->setKeepsShape(true);
        figure->playLoop();
    }
}

}
