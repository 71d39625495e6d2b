/*
 * Plays the two cut scenes for a pet whose quality has risen. Both start with the pet wriggling in
 * a spotlight, and then the subclass adds its finale through surprise(). Each scene is one
 * sequence of callbacks and fixed delays, and the callbacks pass nodes on through weak pointers,
 * because the stage owns them. One finale lets stars fly into the pet's card; the other moves the
 * figure itself from the map to the stage, so its last step has to bring it back.
 */
#include "game/features/pets/QualityCutScenes.h"

#include "engine/Sprite.h"
#include "game/features/pets/PetCard.h"
#include "game/features/pets/PetOverlays.h"
#include "game/lib/chance.h"
#include "game/model/pets/PetLists.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/effects/BombEffect.h"
#include "game/ui/effects/EffectManager.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using engine::Point;
using Lanholm::PimObject;

namespace {

constexpr Point MIDDLE{240, 160};                            // where the pet stands
// The sequences wait for these times and not for the animations to end, so a longer animation
// needs a longer time here.
constexpr float WRIGGLING = 2.1f, BLOOMING = 3.5f, SHOW = 5; // seconds
constexpr float STAR_WAY = 20;                               // between the stars of the card

// Grades below 4 share the Lv3 file, and those above 5 the Lv5 one.
const char* starsOf(int rareness) {
    if (rareness >= 5) return "effect/animation/pet/star_full_Lv5.pim";
    return rareness == 4 ? "effect/animation/pet/star_full_Lv4.pim"
                         : "effect/animation/pet/star_full_Lv3.pim";
}

// Returned without being started, as some callers play it once and others in a loop. The negative
// x scale flips it for the left side.
std::shared_ptr<PimObject> glitter(engine::Node& stage, Point at, bool mirrored, int z) {
    const auto pim = stage.add(PimObject::create("effect/animation/pet/glitter.pim"), z);
    pim->setPosition(at);
    pim->setScale(mirrored ? -1.0f : 1.0f, 1);
    return pim;
}

// A star swings out to the right of its way, each a little differently.
engine::Action starPath(Point from, Point to) {
    // The lower bound of 1 avoids a division by zero when both points coincide. For a way from
    // (240, 200) to (340, 200), ahead is (1, 0) and left is (0, 1), so the control points start at
    // (290, 180) and (340, 100), and each is then shifted by 0 to 80 in x and y. The end itself
    // isn't scattered, so every star lands exactly.
    const Point ahead = (to - from) / std::max((to - from).length(), 1.0f), left{-ahead.y, ahead.x};
    const auto scatter = [] { return Point{chance::between(0.0f, 80.0f), chance::between(0.0f, 80.0f)}; };
    const Point first = from + ahead * 50 - left * 20 + scatter(), second = to - left * 100 + scatter();
    return action::easeExponentialIn(action::bezierTo(first, second, to, 1));
}

}

// --- In the spotlight

void QualityCutScene::prepare() { send(ShopRequests::HIDE_DETAIL_LIST); }

// surprise() is called while the sequence is being built, before the pet wriggles. What it reads
// directly, such as grade(), is read then; only its callbacks run later.
engine::Action QualityCutScene::perform() {
    return action::sequence({
        action::callback([this] { wriggle(); }),
        action::delay(WRIGGLING),
        surprise(),
    });
}

void QualityCutScene::wriggle() {
    send(SoundMediator::PLAY_EFFECT_SEQUENCE, sound_);
    const auto light = screen()->add(engine::make<engine::Sprite>("effect/spotlight.png"), -1);
    light->setPosition(MIDDLE);
    spotlight_ = light;
    use<EffectManager>().wriggleEffect(figure(), {.times = 3, .pause = 0.4f});
}

// Each finale calls this at its own moment: award() after the blooming, lift() at once. Does
// nothing if the light is already gone.
void QualityCutScene::endSpotlight() const {
    if (const auto light = spotlight_.lock()) light->removeFromParent();
}

// --- One star more

QualityUpLambPopupMediator::QualityUpLambPopupMediator(Game& game)
    : QualityCutScene(game, EffectStateProxy::PET_QUAILTY_UP, SoundMediator::QUALITY_UP) {}

// Defined here because unique_ptr needs the complete PetCard to delete it, and the header only
// declares that class.
QualityUpLambPopupMediator::~QualityUpLambPopupMediator() = default;

engine::Action QualityUpLambPopupMediator::surprise() {
    // The last delay matches the last star of fly(): it starts after 0.2 s per star, flies for 1 s
    // and fades for 0.5 s. With 5 stars that makes 2.5 s, so tidyUp() doesn't take the card away
    // too early.
    return action::sequence({
        action::callback([this] { bloom(); }),
        action::delay(BLOOMING),
        action::callback([this] { award(); }),
        action::delay(0.2f * static_cast<float>(grade()) + 1.5f),
        action::callback([this] { tidyUp(); }),
    });
}

void QualityUpLambPopupMediator::bloom() {
    // twinkle_ below plays this effect's animation at double size, so the one already on the pet
    // has to go first.
    use<QualityFullUpLambEffect>().remove(pet());
    jumpForJoy();
    const auto star = stage()->add(PimObject::create("effect/animation/pet/star_up.pim"));
    star->setPosition(MIDDLE + Point{0, 40});
    star->attachNvlLogic("effect/animation/pet/star_up.nvl");
    star->playWithSection("up");
    star_ = star;
    // Without a figure the star keeps its own scale, and there is no twinkle for tidyUp() to
    // remove.
    if (const auto sheep = figure()) {
        star->setScale(sheep->scaleX(), sheep->scaleY());
        const auto twinkle = sheep->add(PimObject::create(QualityFullUpLambEffect::fileOf(breed().rareness)));
        twinkle->setScale(2);
        twinkle->playLoop();
        twinkle_ = twinkle;
    }
    glitter(*stage(), {250, 160}, false, 0)->playAndRemoveSelf();
    glitter(*stage(), {230, 160}, true, 0)->playAndRemoveSelf();
    use<EffectManager>().flowerEffect(screen(), 2);
}

// One after the other, all stars of the pet fly into the gauge on its card, which counts the new one already.
void QualityUpLambPopupMediator::award() {
    endSpotlight();
    // Hidden and not removed, since fly() still reads its position and scale for the small stars.
    const auto big = star_.lock();
    big->setVisible(false);
    // If the pet has left the list, no card is made and no star flies; tidyUp() copes with the
    // empty card_.
    const auto* record = use<CurrentPetListProxy>().find(pet());
    if (!record) return;
    card_ = std::make_unique<PetCard>(game());
    screen()->add(card_->root(), -1); // under the layer that takes all touches
    card_->root()->setScale(stage()->scaleX(), stage()->scaleY());
    card_->showQualityUp(*record);
    // The stars are children of the stage, so the card's point goes through world coordinates into
    // those of the stage.
    const Point goal = stage()->toLocal(card_->at("starGoalPoint").toWorld(Point{}));
    // Star i lands 20 * i to the right of the goal and leaves 0.2 s after the one before: three
    // stars land at offsets 0, 20 and 40.
    for (int i = 0; i < grade(); ++i) fly(i + 1, *big, goal + Point{STAR_WAY * static_cast<float>(i), 0});
}

void QualityUpLambPopupMediator::fly(int number, const engine::Node& from, Point to) const {
    const auto star = stage()->add(PimObject::create("effect/animation/pet/star_up.pim"));
    star->setPosition(from.position());
    star->setScale(from.scaleX(), from.scaleY());
    star->gotoAndStop(17);
    star->run(action::sequence({
        action::delay(0.2f * static_cast<float>(number)),
        starPath(from.position(), to),
        action::callback([this] { send(SoundMediator::PLAY_EFFECT, SoundMediator::GET_ITEM); }),
        action::spawn({action::fadeOut(0.5f), action::rotateBy(360, 0.5f)}),
        action::removeSelf(),
    }));
}

void QualityUpLambPopupMediator::tidyUp() {
    if (const auto twinkle = twinkle_.lock()) twinkle->removeFromParent();
    card_.reset();
}

// --- Full quality

void QualityFullUpLambPopupMediator::prepare() {
    // Removed before the wriggling here, whereas the other scene waits until bloom().
    use<QualityFullUpLambEffect>().remove(pet());
    QualityCutScene::prepare();
}

engine::Action QualityFullUpLambPopupMediator::surprise() {
    return action::sequence({
        action::callback([this] { lift(); }),
        action::callback([this] { showAwards(); }),
        action::delay(SHOW),
        action::callback([this] { putBack(); }),
    });
}

// The sheep keeps its position on the map: the pedestal that carries it on the stage makes up for that.
void QualityFullUpLambPopupMediator::lift() {
    endSpotlight();
    farm().releaseCameraFocusOn();
    jumpForJoy();
    const auto sheep = figure();
    if (!sheep) return;
    // Has to be noted before detach(), after which the sheep no longer has this parent. The
    // pointer is weak because the farm may be redrawn during the show.
    home_ = sheep->parent()->weak_from_this();
    const float zoom = farm().getGameViewScaleFactor();
    const auto pedestal = stage()->add(engine::make<engine::Node>(engine::Node::Placing::ORIGIN), 2);
    // Places the pedestal so that the sheep's unchanged position falls on MIDDLE. At (100, 50)
    // with zoom 2 the pedestal stands at (40, 60), and 40 + 2 * 100 = 240, 60 + 2 * 50 = 160.
    pedestal->setPosition(MIDDLE - sheep->position() * zoom);
    pedestal->setScale(zoom);
    pedestal->add(sheep->detach());
    pedestal_ = pedestal;
}

void QualityFullUpLambPopupMediator::showAwards() const {
    constexpr Point HEART{240, 150};
    BombEffect{.fileName = "effect/animation/pet/light.pim", .position = HEART, .scale = 1.7f}.playLoop(
        *stage());
    BombEffect{.fileName = "effect/animation/pet/star_fly.pim", .position = HEART, .objCount = 13}.playLoop(
        *stage());
    // Level 1 puts the light behind the pedestal with the sheep, which is on level 2.
    const auto backlight = stage()->add(PimObject::create("effect/animation/pet/backlight.pim"), 1);
    backlight->setPosition(HEART);
    backlight->playLoop();
    stage()->add(engine::make<engine::Sprite>("effect/star_full_ribbon.png"), 2)->setPosition({240, 170});
    const auto stars = stage()->add(PimObject::create(starsOf(breed().rareness)), 2);
    stars->setPosition({240, 250});
    stars->setScale(0.5f);
    stars->play();
    glitter(*stage(), {350, 250}, false, 2)->playLoop();
    glitter(*stage(), {130, 250}, true, 2)->playLoop();
}

// Returns the pet to the map, unless it has left the farm or the farm was redrawn meanwhile.
void QualityFullUpLambPopupMediator::putBack() const {
    const auto sheep = figure();
    const auto home = home_.lock();
    // A figure that was drawn anew doesn't hang on the pedestal and is left alone. The zoom was
    // set on the pedestal and not on the sheep, so nothing on the sheep has to be reset.
    if (sheep && home && sheep->parent() == pedestal_.lock().get()) home->add(sheep->detach());
}

}
