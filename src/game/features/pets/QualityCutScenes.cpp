#include "game/features/pets/QualityCutScenes.h"

#include "common/StaticRecords.h"
#include "engine/Sprite.h"
#include "game/features/pets/PetCard.h"
#include "game/features/pets/PetOverlays.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/PetLists.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/effects/BombEffect.h"
#include "game/ui/effects/CustomAction.h"
#include "game/ui/effects/EffectManager.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using engine::Point;
using Lanholm::PimObject;

namespace {

constexpr Point MIDDLE{240, 160};                                               // where the pet stands
constexpr float WRIGGLING = 2.1f, BLOOMING = 3.5f, SHOW = 4.6f, LANDING = 0.4f; // seconds

const char* starsOf(int rareness) {
    if (rareness >= 5) return "effect/animation/pet/star_full_Lv5.pim";
    return rareness == 4 ? "effect/animation/pet/star_full_Lv4.pim"
                         : "effect/animation/pet/star_full_Lv3.pim";
}

void glitter(engine::Node& stage, Point at, bool mirrored, int z) {
    const auto pim = stage.add(PimObject::create("effect/animation/pet/glitter.pim"), z);
    pim->setPosition(at);
    pim->setScale(mirrored ? -1.0f : 1.0f, 1);
    pim->playLoop();
}

}

// --- In the spotlight

engine::Action QualityCutScene::perform() {
    return action::sequence({
        action::callback([this] { wriggle(); }),
        action::delay(WRIGGLING),
        surprise(),
    });
}

void QualityCutScene::wriggle() {
    send(ShopRequests::HIDE_DETAIL_LIST);
    send(SoundMediator::PLAY_EFFECT, sound_);
    const auto light = screen()->add(engine::make<engine::Sprite>("effect/spotlight.png"), -1);
    light->setPosition(MIDDLE);
    light->setOpacity(0);
    light->run(action::fadeIn(0.3f));
    spotlight_ = light;
    comeCloser(WRIGGLING);
    use<EffectManager>().wriggleEffect(figure(), {.times = 3, .pause = 0.4f});
}

void QualityCutScene::endSpotlight() const {
    if (const auto light = spotlight_.lock()) light->removeFromParent();
}

// --- One star more

QualityUpLambPopupMediator::QualityUpLambPopupMediator(Game& game)
    : QualityCutScene(game, EffectStateProxy::PET_QUAILTY_UP, SoundMediator::QUALITY_UP) {}

QualityUpLambPopupMediator::~QualityUpLambPopupMediator() = default;

engine::Action QualityUpLambPopupMediator::surprise() {
    return action::sequence({
        action::callback([this] { bloom(); }),
        action::delay(BLOOMING),
        action::callback([this] { award(); }),
        action::delay(0.2f * static_cast<float>(grade()) + 1.5f),
    });
}

void QualityUpLambPopupMediator::bloom() {
    use<QualityFullUpLambEffect>().remove(pet());
    jumpForJoy();
    const auto star = stage()->add(PimObject::create("effect/animation/pet/star_up.pim"));
    star->setPosition(MIDDLE + Point{0, 80 * CLOSE_UP}); // over its head
    star->attachNvlLogic("effect/animation/pet/star_up.nvl");
    star->playWithSection("up");
    star_ = star;
    const auto twinkle = stage()->add(PimObject::create(QualityFullUpLambEffect::fileOf(breed().rareness)));
    twinkle->setPosition(MIDDLE);
    twinkle->setScale(2);
    twinkle->playLoop();
    glitter(*stage(), {250, 160}, false, 0);
    glitter(*stage(), {230, 160}, true, 0);
    use<EffectManager>().flowerEffect(screen(), 2);
}

// All its stars fly into the gauge where the new one counts already, one after the other.
void QualityUpLambPopupMediator::award() {
    endSpotlight();
    const auto* record = use<CurrentPetListProxy>().find(pet());
    const auto big = star_.lock();
    big->setVisible(false);
    if (!record) return;
    card_ = std::make_unique<Layout>(game(), "QualityUpUI");
    stage()->add(card_->root(), -1);
    card_->setState("card");
    card_->setText("fw_QVN_pet_name_txt", record->name);
    card_->setText("fw_QVN_pet_state_label", use<LocalizeManager>().getString("PET_QUALITY_UP_TXT"));
    const engine::NodePtr gauge = showStars(*card_, *record, breed());
    for (int i = 0; i < grade(); ++i) {
        const float way = STAR_WAY * (static_cast<float>(i) - static_cast<float>(breed().rareness - 1) / 2);
        fly(i, big->position(), stage()->toLocal(gauge->toWorld({way, 0})));
    }
}

void QualityUpLambPopupMediator::fly(int index, Point from, Point to) const {
    const auto star = stage()->add(PimObject::create("effect/animation/pet/star_up.pim"));
    star->setPosition(from);
    star->gotoAndStop(17);
    star->run(action::sequence({
        action::delay(0.2f * static_cast<float>(index + 1)),
        action::easeExponentialIn(CustomAction::getGainAction(from, to, 1)),
        action::callback([this] { send(SoundMediator::PLAY_EFFECT, SoundMediator::GET_ITEM); }),
        action::spawn({action::fadeOut(0.5f), action::rotateBy(360, 0.5f)}),
        action::removeSelf(),
    }));
}

// --- Full quality

void QualityFullUpLambPopupMediator::prepare() { use<QualityFullUpLambEffect>().remove(pet()); }

engine::Action QualityFullUpLambPopupMediator::surprise() {
    return action::sequence({
        action::callback([this] { lift(); }),
        action::callback([this] { showAwards(); }),
        action::delay(SHOW),
        action::callback([this] { lower(); }),
        action::delay(LANDING),
        action::callback([this] { putBack(); }),
    });
}

// It keeps its place on the map, and takes the ground under its feet along.
void QualityFullUpLambPopupMediator::lift() {
    endSpotlight();
    farm().releaseCameraFocusOn();
    jumpForJoy();
    const auto figure = this->figure();
    if (!figure) return;
    home_ = figure->parent()->weak_from_this();
    const auto pedestal = stage()->add(engine::make<engine::Node>(engine::Node::Placing::ORIGIN), 2);
    const auto ground = pedestal->add(engine::make<engine::Node>(engine::Node::Placing::ORIGIN));
    ground->setPosition(Point{} - figure->position());
    ground->add(figure->detach());
    pedestal->setPosition(MIDDLE);
    pedestal->setScale(CLOSE_UP);
    pedestal->run(action::easeElasticOut(
        action::spawn({action::moveTo({240, 96}, 1), action::scaleTo(2.2f, 2.2f, 1)}), 0.5f));
    pedestal_ = pedestal;
}

void QualityFullUpLambPopupMediator::showAwards() {
    constexpr Point HEART{240, 145}, RIBBON{240, 252};
    const auto awards = stage()->add(engine::make<engine::Layer>());
    awards->setOpacityDown(true);
    awards_ = awards;
    const auto backlight = awards->add(PimObject::create("effect/animation/pet/backlight.pim"));
    backlight->setPosition(HEART);
    backlight->playLoop();
    BombEffect{.fileName = "effect/animation/pet/light.pim", .position = HEART, .scale = 1.7f}.playLoop(
        *awards);
    BombEffect{.fileName = "effect/animation/pet/star_fly.pim", .position = HEART, .objCount = 13}.playLoop(
        *awards);
    awards->add(engine::make<engine::Sprite>("effect/star_full_ribbon.png"), 1)->setPosition(RIBBON);
    const auto stars = awards->add(PimObject::create(starsOf(breed().rareness)), 1);
    stars->setPosition(RIBBON + Point{0, 8});
    stars->setScale(0.7f);
    stars->play();
    glitter(*awards, {350, 250}, false, 1);
    glitter(*awards, {130, 250}, true, 1);
}

void QualityFullUpLambPopupMediator::lower() const {
    awards_.lock()->run(action::fadeOut(LANDING));
    if (const auto pedestal = pedestal_.lock())
        pedestal->run(
            action::spawn({action::moveTo(MIDDLE, LANDING), action::scaleTo(CLOSE_UP, CLOSE_UP, LANDING)}));
}

// Returns the pet to the map, unless it has left the farm or the farm was redrawn meanwhile.
void QualityFullUpLambPopupMediator::putBack() const {
    const auto figure = this->figure();
    const auto home = home_.lock(), pedestal = pedestal_.lock();
    const bool isLifted =
        figure && pedestal && figure->parent() && figure->parent()->parent() == pedestal.get();
    if (isLifted && home) home->add(figure->detach());
}

}
