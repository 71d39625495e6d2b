/*
 * Runs the shepherd's diary, whose tabs are input modes: the pets, the stock, the event scenes to
 * replay and the collection by family. Entering a tab first fills its list through onRefresh() and
 * then scrolls to the place saved for it. What the buttons in a pet's row do is left to
 * DiaryPetActions. The saved places outlast a closed diary until the player leaves it by the exit
 * button. The sort order is kept in OwnerPetListProxy, so both pet tabs mark the same choice.
 */
#include "game/features/diary/DiaryMediator.h"

#include "common/records/types/Quest.h"
#include "game/features/diary/CollectionBook.h"
#include "game/features/diary/DiaryPetActions.h"
#include "game/features/diary/PetRow.h"
#include "game/features/story/DownloadEventScene.h"
#include "game/hud/MainUIMediator.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/UiLockInfoListProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/ScreenLinks.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

namespace {

using Mode = InputModeProxy;
using Mediator = DiaryMediator;

constexpr const char* ROW = "DiarySheepListSlotUI";
constexpr const char* PET_LIST = "FW_diary_mySheepList";
constexpr std::pair<PetSortMode, const char*> SORT_BUTTONS[] = {{PetSortMode::CLASS, "diary_sort_class"},
                                                                {PetSortMode::NAME, "diary_sort_name"},
                                                                {PetSortMode::BIRTH, "diary_sort_buyAt"}};

// The list must have been shown before, since its widget is used without a check. Without a saved
// index it scrolls to the highest one.
void scrollToSaved(const ListViewBase& list, std::optional<int> saved) {
    const auto widget = list.widget();
    widget->setScrollIndex(saved.value_or(widget->getMaxSlotNum()));
    widget->setScrollBarVisible(true);
}

}

// The pets and the stock use the same cell and the same place in the layout, in different states.
// The stock's list names no state for its rows, because makeDiaryPetStockListSlot() chooses one
// for each row.
DiaryMediator::DiaryMediator(Game& game)
    : HudScreen(game, {Mode::SHEPHERD_DIARY, Mode::SHEPHERD_DIARY_SHEEP, Mode::SHEPHERD_DIARY_STOCK,
                       Mode::SHEPHERD_DIARY_EVENTSCENE, Mode::SHEPHERD_DIARY_COLLECTION})
    , pets_(game, {.cell = ROW,
                   .state = "DiarySheepListSlotBase",
                   .perPage = 3,
                   .fill = std::bind_front(&Mediator::makeDiaryPetListSlot, this)})
    , stock_(game,
             {.cell = ROW, .perPage = 3, .fill = std::bind_front(&Mediator::makeDiaryPetStockListSlot, this)})
    , scenes_(game, {.cell = "SettingListSlots",
                     .state = "EventSceneReviewSlot",
                     .perPage = 5,
                     .fill = std::bind_front(&Mediator::onEventSceneListSlotFactory, this)})
    , classes_(game, {.cell = ROW,
                      .state = "DiarySheepCollectSlot",
                      .perPage = 3,
                      .fill = [&game](Cell& row, const auto* petClass) {
                          makePetCollectionSlot(game, row, *petClass);
                      }}) {
    using enum UiEventKind;
    constexpr const char* ALL = "ShepherdDiaryBase ShepherdDiarySheep ShepherdDiarySheepStock "
                                "ShepherdDiaryEventScene ShepherdCollectionSheep";
    constexpr const char* PETS = "ShepherdDiarySheep ShepherdDiarySheepStock";
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"MainUI", ALL, "fw_shopPetBtn", TOUCH_END, &Mediator::gotoTab<Mode::SHEPHERD_DIARY_SHEEP>},
        {"MainUI", ALL, "fw_QVNButton4", TOUCH_END, &Mediator::gotoTab<Mode::SHEPHERD_DIARY_STOCK>},
        {"MainUI", ALL, "flinst345", TOUCH_END, &Mediator::gotoTab<Mode::SHEPHERD_DIARY_EVENTSCENE>},
        {"MainUI", ALL, "fw_QVNButton5", TOUCH_END, &Mediator::gotoTab<Mode::SHEPHERD_DIARY_COLLECTION>},
        {"MainUI", ALL, "flinst344", TOUCH_END, &Mediator::onComingSoon},
        {"MainUI", ALL, "flEmptyButton11", TOUCH_END, &Mediator::close},
        {"MainUI", ALL, "fwQVN_exitEditMode_btn", TOUCH_END, &Mediator::onExitShopMode},
        {"MainUI", PETS, "diary_sort_class", TOUCH_END, &Mediator::sortBy<PetSortMode::CLASS>},
        {"MainUI", PETS, "diary_sort_name", TOUCH_END, &Mediator::sortBy<PetSortMode::NAME>},
        {"MainUI", PETS, "diary_sort_buyAt", TOUCH_END, &Mediator::sortBy<PetSortMode::BIRTH>},
        {"MainUI", PETS, "diary_goto_tradePost", TOUCH_END, &Mediator::diaryGotoTradePost},
        {"MainUI", "TradePet TradeLimitPet", "diary_goto_diary", TOUCH_END, &Mediator::diaryGotoDiary},
        {"PetStateInfoPopupUI", "ownerPetInfo", "sheepinventory_btn", TOUCH_END, &Mediator::diaryGotoDiary},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    // The menu's button opens the diary at the tab with the pets, whichever tab was open last.
    use<MainUIMediator>().setCommand(MainUIMediator::DIARY, {[this] {
                                         gotoTab<Mode::SHEPHERD_DIARY_SHEEP>();
                                         send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
                                     }});
}

// --- Tabs

void DiaryMediator::onTabEnter() {
    // Has to come first: it shows the list whose widget the lines below scroll.
    onRefresh();
    const auto& mode = use<InputModeProxy>();
    if (mode.is({Mode::SHEPHERD_DIARY_SHEEP})) return scrollToSaved(pets_, diaryScrollIndex_);
    if (mode.is({Mode::SHEPHERD_DIARY_STOCK})) return scrollToSaved(stock_, diaryStockScrollIndex_);
    if (mode.is({Mode::SHEPHERD_DIARY_EVENTSCENE})) return scrollToSaved(scenes_, sceneScrollIndex_);
    // No place is saved for the families; only the scroll bar is switched on.
    if (mode.is({Mode::SHEPHERD_DIARY_COLLECTION})) classes_.widget()->setScrollBarVisible(true);
}

void DiaryMediator::reenterAtSamePlace(InputModeProxy::Mode mode) {
    // Only the two pet lists can be kept in place like this. Any mode other than the stock saves
    // the index of the pets' list.
    const bool isStock = mode == Mode::SHEPHERD_DIARY_STOCK;
    if (const auto list = isStock ? stock_.widget() : pets_.widget())
        (isStock ? diaryStockScrollIndex_ : diaryScrollIndex_) = list->getScrollIndex();
    // Comes after the index is saved, because entering the tab reads it.
    use<InputModeProxy>().reenter(mode);
}

// Fills the list of the current tab and leaves the scrolling to onTabEnter(). The plain
// SHEPHERD_DIARY mode has no list to fill.
void DiaryMediator::onRefresh() {
    const auto& mode = use<InputModeProxy>();
    if (mode.is({Mode::SHEPHERD_DIARY_SHEEP})) showPets();
    if (mode.is({Mode::SHEPHERD_DIARY_STOCK})) showStock();
    if (mode.is({Mode::SHEPHERD_DIARY_EVENTSCENE})) showScenes();
    if (mode.is({Mode::SHEPHERD_DIARY_COLLECTION})) onStateEnterPetCollection();
}

void DiaryMediator::onComingSoon() {
    use<MessageBox>().showMessage("Sorry! This Diary System will be available soon!");
}

void DiaryMediator::onExitShopMode() {
    close();
    // Forgetting the places makes the next visit start at the default ones. The button bound
    // directly to close() keeps them.
    diaryScrollIndex_ = diaryStockScrollIndex_ = sceneScrollIndex_ = std::nullopt;
}

// --- Sorting

template <PetSortMode MODE> void DiaryMediator::sortBy() {
    // Stored in the proxy before the tab is entered again, as the new rows and the marked button
    // both depend on it.
    use<OwnerPetListProxy>().petSortMode = MODE;
    use<InputModeProxy>().reenter(use<InputModeProxy>().currentInputMode());
}

void DiaryMediator::showSortButtons() {
    // The setting is a text, and only "true" counts. With anything else this method touches
    // neither the sort buttons nor the one to the trade center.
    if (use<EnvironmentData>().settings.diarySortButtonVisible != "true") return;
    for (const auto& [mode, button] : SORT_BUTTONS) {
        const bool isChosen = mode == use<OwnerPetListProxy>().petSortMode;
        layout().setVisible(button, true);
        // Sets the picture of every button, not just the chosen one, so that the previous choice
        // loses its yellow.
        layout().setImage(button, isChosen ? "UI/yellow_button__50p.png" : "UI/board_info__50p.png");
    }
    layout().setVisible("diary_goto_tradePost", !use<UiLockInfoListProxy>().isLocked("TradeBtn"));
}

// By its link, which counts for the quest that introduces the trade center.
void DiaryMediator::diaryGotoTradePost() { use<ScreenLinks>().questGotoUrlParser("ui://trade/1"); }

// --- Lists

void DiaryMediator::showPets() {
    showSortButtons();
    pets_.showBottomFirst(layout(), PET_LIST, use<OwnerPetListProxy>().getNotInventoryPetList());
}

// Gifts may have filled the stock beyond its capacity.
void DiaryMediator::showStock() {
    showSortButtons();
    // Pets come first, then empty places up to the capacity, then one that is for sale. With a
    // capacity of 6, four pets make 4 + 2 + 1 = 7 rows; eight pets leave no empty place and make
    // 9.
    std::vector<StockPlace> places;
    for (const PetRecord& pet : use<OwnerStockPetListProxy>().getSortList()) places.push_back({pet});
    while (std::ssize(places) < use<OwnerInfoProxy>()->petInvenNum) places.emplace_back();
    places.push_back({.isForSale = true});
    stock_.show(layout(), PET_LIST, std::move(places));
}

void DiaryMediator::showScenes() {
    const auto oldestFirst = use<OwnerQuestInfoProxy>().getCompleteQuestEventSceneInfoList();
    // The notice is set both ways, so it disappears again once there is a scene to list.
    layout().setVisible("diary_no_scene", oldestFirst.empty());
    scenes_.showBottomFirst(layout(), "fw_diary_eventScene_ReviewList", oldestFirst);
}

void DiaryMediator::onStateEnterPetCollection() {
    auto classes = use<PetClassInfoProxy>().getAllTypicalListNotBoxByCollection();
    // Relies on the proxy returning that family first. The check matters, as nothing may be erased
    // from an empty vector.
    if (!classes.empty()) classes.erase(classes.begin()); // the special family, which isn't in the book
    classes_.show(layout(), "FW_PetCollection_list", std::move(classes));
}

// --- Rows

void DiaryMediator::makeDiaryPetListSlot(Cell& row, const PetRecord& pet) const {
    auto& actions = use<DiaryPetActions>();
    fillPetRow(game(), row, pet);
    // The handlers refer to the list's item instead of copying it, so the item has to live as long
    // as its row.
    row.onTap("seeSheepBtn", [&actions, &pet] { actions.goToSee(pet); });
    row.onTap("FW_diary_sheepSlot_enableBtn", [&actions, &pet] { actions.askToStock(pet); });
    row.onTap("fw_QVN_renamePetBtn", [&actions, &pet] { actions.onTouchRenamePetBtn(pet); });
}

void DiaryMediator::makeDiaryPetStockListSlot(Cell& row, const StockPlace& place) const {
    auto& actions = use<DiaryPetActions>();
    // Without a pet the place is either empty or for sale. The two differ in their state, but
    // their button does the same: it asks whether to buy a slot.
    if (!place.pet) {
        row.setState(place.isForSale ? "DiarySheepListStockSlotBuy" : "DiarySheepListStockSlotEmpty");
        return row.onTap("fw_QVN_diart_button", [&actions] { actions.askToBuySlot(); });
    }
    const PetRecord& pet = *place.pet;
    row.setState("DiarySheepListStockSlot");
    fillPetRow(game(), row, pet);
    row.onTap("sellSheepBtn", [&actions, &pet] { actions.offerToSell(pet); });
    // The same button id as in a place without a pet, but here it takes the pet out of the stock.
    row.onTap("fw_QVN_diart_button", [&actions, &pet] { actions.askToTake(pet); });
    row.onTap("fw_QVN_renamePetBtn", [&actions, &pet] { actions.onTouchRenamePetBtn(pet); });
}

void DiaryMediator::onEventSceneListSlotFactory(Cell& row, const OwnerQuestInfo& quest) {
    // Each quest in the list needs its type in the environment data, as the result of find() is
    // used unchecked. The handlers below keep referring to that type.
    const common::QuestType& type = *use<EnvironmentData>().questTypeList.find(quest.questTypeId);
    // An achievement is listed by its completion text, other quests by their title.
    row.setText("FW_settingList_name_txt",
                type.type == common::QUEST_TYPE::ACHIEVEMENT ? type.completeText : type.title);
    // Does nothing for an empty name, so a quest with only one of the two scenes plays just that
    // one, and the sound is heard only if there is something to play.
    const auto replay = [this, &type](const std::string& scene, SceneLaunch::State state, int priority) {
        if (scene.empty()) return;
        send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC2);
        use<DownloadEventScene>().show({scene, state, type.id, true, SceneMode::REPLAY}, priority);
    };
    // Prepares, as soon as the row is made, the scene that a tap hands over first: the asking one,
    // or the completing one if there is no other.
    EventSceneScript::prepare(type.askScene.empty() ? type.completeScene : type.askScene);
    // replay is copied into the handler, because it is local to this method and the tap comes
    // later.
    row.onTap("FW_settingList_on_btn", [this, replay, &type] {
        // Saved before the scenes take over, so that the tab comes back at the same row.
        sceneScrollIndex_ = scenes_.widget()->getScrollIndex();
        replay(type.askScene, SceneLaunch::ASK_SCENE, 10);
        replay(type.completeScene, SceneLaunch::COMPLETE_SCENE, 200);
    });
}

}
