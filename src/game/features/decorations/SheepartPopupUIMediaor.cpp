/*
 * Shows who lives in a building for pets and lets its owner move pets in and out. A tap on such a
 * building arrives as an event, and the farm on screen decides between the owner's window and the
 * one for another player's building. In the owner's window, control goes from the tenants to the
 * pages of candidates and back; each such change closes the popup and shows it again with a copy
 * of the same building. Moves in both directions go through runMove(), which ends at the tenants.
 * The page and the scroll index are members so that they survive this closing.
 */
#include "game/features/decorations/SheepartPopupUIMediaor.h"

#include "common/records/types/Deco.h"
#include "common/records/types/Pet.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/features/decorations/DecoSelectHandler.h"
#include "game/features/decorations/SheepartCommands.h"
#include "game/features/decorations/SheepartPetListProxy.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/pets/HappyPointCalculator.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PetDisplay.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/TabsAndPages.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/pim/PimObject.h"
#include "lanholm/widgets/UIFlowButton.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

using Lanholm::PimObject;
using enum SheepartOpening::State;

namespace {

using Mediator = SheepartPopupUIMediaor;

constexpr const char *LAYOUT = "SheepartPopupUI", *TENANTS = "sheepart_pet_List";
constexpr const char* STATES[] = {"sheepartWindow", "selectPetWindow", "friendSheepartWindow"};
constexpr int ROOMS = 10, PER_PAGE = 4, MOST_STARS = 5;
constexpr double PAUSE = 1.2;   // seconds without a tap
constexpr int FIRST_AREA = 406; // the number in the id of the first candidate's picture
constexpr float GAUGE_X[MOST_STARS] = {23, 17, 13, 11, 5}, GAUGE_Y = 13; // the gauge's left end
constexpr float GAUGE_SCALE = 0.35f, STAR_WIDTH = 24 * GAUGE_SCALE;

// The defaults, one star and an empty gauge, stand for a pet whose type isn't known.
struct Stars {
    int most = 1;
    float ratio = 0;
};

Stars starsOf(Game& game, const PetRecord& pet) {
    const common::PetType* type = game.use<EnvironmentData>().typeOf(pet);
    if (!type) return {};
    // The clamp keeps the number usable as an index into GAUGE_X and as the ending of a
    // "petQuality" id, whatever rareness the type has.
    const int most = std::clamp(type->rareness, 1, MOST_STARS);
    return {most, static_cast<float>(common::getStarMeter(pet.quality, type->maxQuality, most))};
}

engine::NodePtr makeGauge(Game& game, const PetRecord& pet) {
    const int most = starsOf(game, pet).most;
    const auto gauge = makeStarGauge(game, pet);
    gauge->setScale(GAUGE_SCALE);
    // The table gives the left end, but the position is that of the middle, so half the width of
    // the stars is added.
    gauge->setPosition({GAUGE_X[most - 1] + static_cast<float>(most) * STAR_WIDTH / 2, GAUGE_Y});
    return gauge;
}

}

SheepartPopupUIMediaor::SheepartPopupUIMediaor(Game& game)
    : Popup(game, {.layout = LAYOUT})
    , rooms_(game, {.cell = "SheepartSlotUI",
                    .perPage = PER_PAGE,
                    .fill = std::bind_front(&Mediator::makeSheepartWindowSlot, this)}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, "sheepartWindow selectPetWindow friendSheepartWindow", "exit_btn", TOUCH_END,
         &Mediator::close},
        {LAYOUT, "sheepartWindow", "sheepart_moveTo_Btn", TOUCH_END, &Mediator::onSheepartPetSelectPopup},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(DecoSelectHandler::SHEEPART_TAPPED, [this](const Id& decoId) {
        // The event carries only an id. If the farm on screen has no such decoration, nothing
        // opens.
        const DecoRecord* building = use<CurrentDecoListProxy>().find(decoId);
        if (!building) return;
        use<CurrentFarmInfoProxy>().isMyFarm() ? onSheepartPopup(*building)
                                               : onFriendSheepartPopup(*building);
    });
    // A link from outside can lead to another farm at any moment.
    observe(InputModeProxy::UPDATE, [this] {
        if (use<InputModeProxy>().isLoadingFarm()) close();
    });
}

// Opening by a tap starts at the first page and the top of the list. reopen() calls show()
// directly instead and so keeps both places.
void SheepartPopupUIMediaor::onSheepartPopup(const DecoRecord& building) {
    page_ = 0;
    scrollIndex_.reset();
    show({POPUP_STATE_SHEEPARTPETWINDOW, building});
}

// The state is all that this window needs: onRefresh() fills no list for it.
void SheepartPopupUIMediaor::onFriendSheepartPopup(const DecoRecord& building) {
    show({POPUP_STATE_FRIENDSHEEPARTPETWINDOW, building});
}

void SheepartPopupUIMediaor::onOpen() {
    // STATES is indexed by the enum, so the two must keep the same order.
    layout().setState(STATES[param().state]);
    onRefresh();
    // Comes after onRefresh(), which fills the list that is to be scrolled. After a tap on the
    // building there is no saved index, and the list stays where it is.
    if (const auto list = rooms_.widget(); list && scrollIndex_) list->setScrollIndex(*scrollIndex_);
}

void SheepartPopupUIMediaor::onRefresh() {
    if (param().state == POPUP_STATE_SHEEPARTPETWINDOW) showTenants();
    if (param().state == POPUP_STATE_SELECTPETWINDOW) showCandidates(page_);
}

// At the same place: who moves one sheep after the other taps on there.
void SheepartPopupUIMediaor::reopen(SheepartOpening::State state) {
    // The record is copied before the popup closes and show() replaces the parameter it comes
    // from.
    const SheepartOpening opening{state, param().sheepartInfo};
    // If there is no list of rooms, the index saved earlier stays, so the way through the
    // candidates and back ends at the same rooms.
    if (const auto list = rooms_.widget()) scrollIndex_ = list->getScrollIndex();
    close();
    show(opening);
}

// --- Who lives there

void SheepartPopupUIMediaor::showTenants() {
    const DecoRecord& building = param().sheepartInfo;
    const PetRecords tenants = use<SheepartPetListProxy>().getListBySheepartId(building.decoId);
    if (const common::DecoType* type = use<EnvironmentData>().typeOf(building))
        layout().setText("sheepart_title_txt", use<LocalizeManager>().getString(
                                                   "TXT_SHEEPART_TITLE", type->name,
                                                   static_cast<int>(tenants.size()), type->population));
    // Pads the tenants with empty rooms, so that the list has ten rows however many live there:
    // three tenants are followed by seven empty rooms. The title above counts against the type's
    // population instead, not against these rows.
    std::vector<Room> rooms(tenants.begin(), tenants.end());
    rooms.resize(ROOMS);
    rooms_.show(layout(), TENANTS, std::move(rooms));
}

void SheepartPopupUIMediaor::makeSheepartWindowSlot(Cell& slot, const Room& room) {
    slot.setState(room ? "sheepartSlot" : "sheepartSlotEmpty");
    // An empty room has neither texts nor a button to fill.
    if (!room) return;
    slot.setText("pet_name_txt", room->name);
    attachThumbnail(game(), slot.at("sheepartSlot_thumb"), *room, 0.7f);
    const Stars stars = starsOf(game(), *room);
    // The slot has a separate gauge for each number of stars from 1 to 5. All get the ratio, but
    // only the one that fits the pet is visible; the others must be hidden explicitly.
    for (int most = 1; most <= MOST_STARS; ++most) {
        auto& gauge = slot.at<PimObject>("petQuality" + std::to_string(most));
        gauge.setVisible(most == stars.most);
        gauge.gotoRatio(stars.ratio);
    }
    // The handler keeps its own copy of the pet, as the room is only a reference to one of the
    // list's items.
    slot.onTap("sheepart_moveOut_Btn", [this, pet = *room] { moveOut(pet); });
}

void SheepartPopupUIMediaor::onSheepartPetSelectPopup() {
    const DecoRecord& building = param().sheepartInfo;
    const common::DecoType* type = use<EnvironmentData>().typeOf(building);
    // Full means that the tenants have reached the population: with room for 5, the fifth tenant
    // brings the warning and the fourth doesn't. A building of unknown type counts as full.
    if (!type || type->population <= use<SheepartPetListProxy>().getPetCountBySheepartId(building.decoId))
        return use<MessageBox>().tell("TXT_SHEEPART_WARNING2");
    reopen(POPUP_STATE_SELECTPETWINDOW);
}

void SheepartPopupUIMediaor::moveOut(const PetRecord& pet) {
    // A tenant takes no room in the farm's houses, but does again once it moves out. So the farm
    // must have a place for one more pet before the command is sent.
    if (use<HappyPointCalculator>().isOverPopulation(1))
        return use<MessageBox>().tell("TXT_SHEEPART_WARNING3");
    runMove(MoveOutSheepartCmd(pet));
}

// --- Who is to move in

void SheepartPopupUIMediaor::showCandidates(int page) {
    // Draws one page of the pets that can move in. Turning a page calls this method again with the
    // new number, which page_ then remembers for the next refresh.
    const PetRecords all = use<OwnerPetListProxy>().getNotInvenAndMyFarmPetList();
    // The list may have become shorter since the page was chosen, for example when the only pet on
    // the last page has moved in. Then the last page that is left is shown.
    page_ = std::min(page, pageCount(all.size(), PER_PAGE) - 1);
    showPages(
        layout(),
        {.previous = "prev_btn", .next = "next_btn", .page = page_, .count = pageCount(all.size(), PER_PAGE)},
        [this](int turnedTo) { showCandidates(turnedTo); });
    const auto pets = rowsOnPage(all, page_, PER_PAGE);
    for (std::size_t i = 0; i < PER_PAGE; ++i) {
        const std::string cell = std::to_string(i + 1);
        const bool isFilled = i < pets.size();
        // Pictures are numbered from 406, labels and slots from 1: the first candidate has
        // fwDqinst406 and fwDqSheepLabel1, the fourth fwDqinst409 and fwDqSheepLabel4.
        engine::Node& area = layout().at("fwDqinst" + std::to_string(FIRST_AREA + i));
        // The four areas belong to the layout and serve every page. Without this, the picture,
        // button and gauge of the previous page would remain under the new ones, or in a place
        // that is now empty.
        area.removeAllChildren();
        if (isFilled) showCandidate(area, pets[i]);
        layout().setText("fwDqSheepLabel" + cell, isFilled ? pets[i].name : "");
        layout().setVisible("fwDqFeedSheepSlot" + cell, isFilled);
    }
}

void SheepartPopupUIMediaor::showCandidate(engine::Node& area, const PetRecord& pet) {
    attachThumbnail(game(), area, Thumbnail::PET, pet.petTypeId, 0.6f);
    // Holds the pet by value, because the list it comes from is local to showCandidates() and gone
    // by the time of the tap.
    const auto choose = [this, pet] {
        send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
        // A pet that has a battle slot can't move in; the player gets a message and the window
        // stays as it is.
        if (use<CharmBattlePetInfoListProxy>().getBattleSlotNum(pet.petId))
            return use<MessageBox>().tell("CHARM_BATTLE_DIARY_PET");
        runMove(MoveToSheepartCmd(pet, param().sheepartInfo.decoId));
    };
    // As large as the area, so a tap anywhere on the picture chooses the pet.
    const auto button = area.add(engine::make<Lanholm::UIFlowButton>(area.size(), nullptr, choose));
    button->setAnchor({0, 0});
    area.add(makeGauge(game(), pet));
}

// Accepted or refused, the building's window then shows who lives there. Whoever taps on to choose a second
// sheep moves none of them out.
void SheepartPopupUIMediaor::runMove(const BaseLanholmApiCmd& command) {
    runAsyncCmd(command, {.lock = lockKey(param().sheepartInfo), .busy = true},
                whileOpen([this](const Answer&) {
                    // Must be read before reopen(), which replaces the parameter and with it the
                    // state.
                    const bool wasChoosing = param().state == POPUP_STATE_SELECTPETWINDOW;
                    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
                    reopen(POPUP_STATE_SHEEPARTPETWINDOW);
                    // The pause is only for the way back from the candidates. Whoever moves
                    // several tenants out can tap on at once.
                    if (wasChoosing && isOpen())
                        engine::Engine::get().touches().surprise(layout().getComponent(TENANTS), PAUSE);
                }));
}

}
