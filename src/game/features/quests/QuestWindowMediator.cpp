/*
 * Shows the running quests or craft orders one page at a time, with goals, rewards and the
 * character who asks. onOpen() chooses the quest and either plays the letter first or goes
 * straight to openPage(), which sets the layout state and draws through initQuestPopup() and
 * update(). questTypeInfo_ and currentPage_ say what is shown, while pages_ holds the order of the
 * pages during one opening. The lists are asked for afresh on each turn and refresh, because
 * quests can end while the window is open.
 */
#include "game/features/quests/QuestWindowMediator.h"

#include "common/isPlainFileName.h"
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "engine/Action.h"
#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/Sprite.h"
#include "engine/Touch.h"
#include "game/features/quests/CraftQuests.h"
#include "game/features/quests/Letters.h"
#include "game/features/quests/QuestPage.h"
#include "game/features/story/DownloadEventScene.h"
#include "game/lib/Answer.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/model/TimeTexts.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/ui/CraftRequests.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Prices.h"
#include "game/ui/ScreenLinks.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/CustomAction.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/pim/PimObject.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

using common::QuestGoal;
using common::QuestType;
using engine::Point;

namespace {

using Mediator = QuestWindowMediator;
using enum QuestOpening::State;

// The layout has this many rows, and QuestWindowHandler binds buttons for as many. Goals beyond
// them are not drawn.
constexpr int GOAL_ROWS = 3;
constexpr int AFTER_THE_REVIEW = 300;   // priority in the popup queue
constexpr double AFTER_THE_STORY = 1.2; // seconds without a tap
constexpr float NPC_SCALE = 1.7f, NPC_RISE = 30;
constexpr engine::Color OPEN_GOAL{96, 57, 19}, FINISHED_GOAL{238, 196, 171},
    FINISHED_CRAFT_GOAL{188, 145, 94};
constexpr const char* REVIEW = "FW_QuestWindow_ReView_btn";

// A character is drawn for the stage of a story. Here the same drawing stands smaller in its frame, as the
// board leaves less room for hats and elbows.
engine::PicturePtr besideBoard(const engine::PicturePtr& character) {
    constexpr float PART = 0.88f;
    const engine::Size frame = character->size();
    // A frame of 200 by 300 gives a place of 176 by 264, moved 12 to the right so that it stays
    // centred, with y left at 0.
    const engine::Rect place{{frame.width * (1 - PART) / 2, 0}, frame * PART};
    // The key contains that of the character, so that two characters never share one composed
    // picture.
    return engine::pictures().compose(
        character->key() + " beside a board", {{}, frame},
        [character, frame, place](engine::Canvas& canvas) { canvas.draw(*character, {{}, frame}, place); });
}

}

QuestWindowMediator::QuestWindowMediator(Game& game)
    : Popup(game, {.layout = QUEST_LAYOUT})
    , craftRewards_(game, {.cell = "CraftRewardSlotUI",
                           .fill = std::bind_front(&Mediator::makeCraftRewardSlot, this)}) {
    // The window holds plain pointers into the loaded data, so it does not stay open across a
    // reload.
    observe(GlobalEventHandler::RELOAD, [this] { close(); });
}

// A new order has a popup state of its own but is drawn like the others, so both count here.
bool QuestWindowMediator::isCraftMode() const {
    return currentState() == POPUP_STATE_CraftQuestWindow ||
           currentState() == POPUP_STATE_NewCraftQuestWindow;
}

QuestWindowMediator::Quests QuestWindowMediator::runningQuests() const {
    const auto& data = use<EnvironmentData>();
    Quests quests;
    if (isCraftMode()) {
        for (const auto& order : use<CraftQuestInfoProxy>().getDoingQuestList())
            quests.push_back(data.craftQuestTypeList.find(order.questId));
    } else {
        for (const auto& quest : use<Letters>().readQuests())
            quests.push_back(data.questTypeList.find(quest.questTypeId));
    }
    // Keeps the pages where the player saw them. With pages_ A, B, C and a fresh list C, D, A the
    // keys are 2, 3 and 0, which gives A, C, D: the finished B drops out and the new D goes to the
    // end. While pages_ is empty all keys are equal and the list keeps its own order.
    std::ranges::stable_sort(quests, {}, [this](const QuestType* quest) {
        return std::ranges::find(pages_, quest) - pages_.begin();
    });
    return quests;
}

engine::NodePtr QuestWindowMediator::rowWithGo(int n) const {
    // The layout is asked only after a page has been drawn; before that the rows have no meaning.
    if (!isOpenWindow_ || !layout().at(questPart("go_btn", n)).visible()) return nullptr;
    return layout().getComponent(questPart("goalList_bg", n));
}

// --- Opening and closing

void QuestWindowMediator::onOpen() {
    if (!onBeforePopupOpen()) return close();
    // Noted as the window opens, since the mode may change while it is open. For any other mode
    // the field stays empty.
    if (use<InputModeProxy>().is({InputModeProxy::DEFAULT})) previousState_ = InputModeProxy::DEFAULT;
    if (currentState() == POPUP_STATE_NewMainQuestAdded || currentState() == POPUP_STATE_NewCraftQuestWindow)
        return newQuestEffet();
    openPage();
}

void QuestWindowMediator::onClose() {
    isOpenWindow_ = false;
    // Otherwise the next opening would sort its quests by the pages of this one.
    pages_.clear();
    previousState_.reset();
    // Gives the music its volume back if the window closes while the letter is still playing.
    quietMusic_.reset();
}

void QuestWindowMediator::onRefresh() {
    if (!isOpenWindow_) return;
    // When the quest is no longer in the list, the old page number stays and the goals are still
    // drawn from its type.
    if (const auto page = positionOf(questTypeInfo_, runningQuests())) { // it may have ended meanwhile
        currentPage_ = *page;
        showPageNumber();
    }
    showGoals(*questTypeInfo_);
    showRemainTime();
}

// Chooses the quest and its page. False when there is none.
bool QuestWindowMediator::onBeforePopupOpen() {
    const Quests quests = runningQuests();
    // A quest named by the caller is shown even if the list is empty, as a new one whose letter is
    // unread may not be listed yet.
    if (!param().questTypeInfo && quests.empty()) {
        use<MessageBox>().tell(isCraftMode() ? "QUEST_COUNT0_TXT2" : "QUEST_COUNT0_TXT");
        return false;
    }
    pages_ = quests;
    // Without a named quest the last of the list is opened.
    questTypeInfo_ = param().questTypeInfo ? param().questTypeInfo : quests.back();
    // A quest that is not in the list has no position, so the page number keeps its old value.
    currentPage_ = positionOf(questTypeInfo_, quests).value_or(currentPage_);
    return true;
}

void QuestWindowMediator::newQuestEffet() {
    quietMusic_ = lowerMusic();
    const auto letter = layout().root()->add(Lanholm::PimObject::create("UI/quest/new_quest.pim"));
    letter->setPosition({240, 150});
    send(SoundMediator::PLAY_EFFECT, SoundMediator::QUEST_LETTER);
    const auto cover = engine::make<Lanholm::UIFlowButton>(engine::Size{2000, 1000}, nullptr, nullptr);
    layout().root()->add(cover)->setPosition({-100, 100});
    // The letter holds this callback, so it is captured weakly; a strong pointer would make the
    // letter keep itself alive.
    letter->playWithCallback(whileOpen([this, weak = std::weak_ptr(letter)] {
        if (const auto played = weak.lock()) played->removeFromParent();
        quietMusic_.reset();
        openPage();
    }));
}

void QuestWindowMediator::openPage() {
    const bool isNewQuest = currentState() == POPUP_STATE_NewMainQuestAdded;
    // The hold on the letter that came with the parameter ends here, now that the player gets to
    // see the quest.
    param().letter.reset();
    // CheckCompleteQuestCmd finishes no quest whose letter is unread, so from here on this one can
    // be finished.
    if (isNewQuest) use<Letters>().markRead(*questTypeInfo_);
    // The layout knows no state for a new craft order, which therefore uses that of the ordinary
    // orders.
    layout().setState(isCraftMode() ? "CraftQuestWindow"
                      : isNewQuest  ? "NewMainQuestAdded"
                                    : "MainQuestWindow");
    initQuestPopup();
    if (isNewQuest) initNewMainQuestAdded();
    CustomAction::runWindowOpenAction(game(), layout().at(questPart("bg")));
    layout().playButtonCreateAnimation();
    // The button that tells the story again lies where the story's lines were: taps that were meant for those
    // must not press it.
    if (param().questTypeInfo)
        engine::Engine::get().touches().surprise(layout().getComponent(REVIEW), AFTER_THE_STORY);
}

void QuestWindowMediator::initNewMainQuestAdded() const {
    // A new quest is shown alone. showPageNumber() leaves the arrows untouched in this state, so
    // they are hidden here, after the page has been drawn.
    for (const char* arrow : {"prev_btn", "next_btn"}) layout().setVisible(questPart(arrow), false);
}

void QuestWindowMediator::initQuestPopup() {
    init();
    playQuestSound();
    update(*questTypeInfo_);
}

// The character springs up in the lower left corner of the screen.
void QuestWindowMediator::init() const {
    engine::Node& root = *layout().root();
    UiFlow::fitToScreen(root);
    // Taken after the root has been fitted, as the fitting changes what the corner of the screen
    // is in its coordinates.
    const Point corner = root.toLocal(engine::Engine::get().visible().origin);
    engine::Node& npcLayer = layout().at(questPart("npc_thumb"));
    // QuestWindowHandler draws the page again after a purchase, perhaps while the character is
    // still moving. Stopping it and setting the place outright keeps the layer from drifting: it
    // starts 30 below the corner and ends exactly on it.
    npcLayer.stopAllActions();
    npcLayer.setAnchor({0, 0});
    npcLayer.setPosition(corner - Point{0, NPC_RISE});
    npcLayer.run(action::easeElasticOut(action::moveBy({0, NPC_RISE}, 0.3f), 0.5f));
}

// The data may name only a file of the sound folder.
void QuestWindowMediator::playQuestSound() const {
    constexpr std::string_view FOLDER = "sound/";
    const std::string_view file = questTypeInfo_->soundFx;
    // Only the part behind the folder is tested, as the whole name has a slash in it. An empty
    // entry fails the first test, and the page opens without a sound.
    if (file.starts_with(FOLDER) && common::isPlainFileName(file.substr(FOLDER.size())))
        send(SoundMediator::PLAY_EFFECT, {questTypeInfo_->soundFx});
}

// --- A page

void QuestWindowMediator::turnPage(int step) {
    const Quests quests = runningQuests();
    const int count = static_cast<int>(quests.size());
    if (count == 0) return; // the last one was finished meanwhile
    currentPage_ += step;
    // The pages go round. With three of them, a step on from 3 gives 4 and then 1, and a step back
    // from 1 gives 0 and then 3. If the list shrank from five to three while page 5 was open, a
    // step back gives 4, which is past the end and becomes 3.
    if (currentPage_ > count) currentPage_ = step > 0 ? 1 : count;
    if (currentPage_ < 1) currentPage_ = count;
    questTypeInfo_ = quests[static_cast<size_t>(currentPage_ - 1)];
    if (currentState() == POPUP_STATE_MainQuestWindow) playQuestSound();
    update(*questTypeInfo_);
}

void QuestWindowMediator::update(const QuestType& type) {
    Layout& page = layout();
    page.setVisible(REVIEW, !type.askScene.empty());
    // Bound again for each page, so that the button tells the story of the quest that is shown.
    onTap(REVIEW, [this, &type] { review(type); });
    // Both scenes are prepared while the player reads, before either of them is asked for.
    EventSceneScript::prepare(type.askScene);
    EventSceneScript::prepare(type.completeScene);
    page.setText(questPart("title_txt"), type.title);
    page.setText(questPart("content_txt"), type.askText);
    if (isCraftMode())
        craftRewards_.show(page, "reward_list", type.rewards);
    else
        showRewardCounters(game(), page, type.rewards);

    showGoals(type);
    showNpc();
    showPageNumber();
    showRemainTime();
    // Set last, as onRefresh() and rowWithGo() take it to mean that the page is complete.
    isOpenWindow_ = true;
}

void QuestWindowMediator::showGoals(const QuestType& type) {
    Layout& page = layout();
    const auto& quests = use<OwnerQuestInfoProxy>();
    // Only main quests are looked up for goals that were bought. The id of a craft order comes
    // from another list and must not be taken for that of a quest.
    const OwnerQuestInfo* quest =
        type.type == common::QUEST_TYPE::MAIN && !isCraftMode() ? quests.getQuest(type.id) : nullptr;
    // An order whose time is up cannot be ended, even with all goals met.
    bool canEnd = !isCraftMode() || use<CraftQuestConditionProxy>().getRemainTime() > 0;
    for (int n = 1; n <= GOAL_ROWS; ++n) {
        const bool hasGoal = n <= std::ssize(type.goals);
        page.setVisible(questPart("goalList_bg", n), hasGoal);
        if (!hasGoal) {
            // Hiding the row alone would leave the wriggle of its buttons running, so it is
            // stopped as well.
            for (const char* button : {"go_btn", "goalList_worringBtn"})
                showBeckoning(game(), page.at(questPart(button, n)), false);
            continue;
        }
        const QuestGoal& goal = type.goals[static_cast<size_t>(n - 1)];
        const bool isFinished = quests.checkComplete(goal) || (quest && quest->isPassed(goal.id));
        showGoal(n, goal, isFinished);
        // One open goal is enough to keep the quest from ending.
        canEnd &= isFinished;
    }
    page.setVisible(questPart("NO_btn"), !canEnd);
}

void QuestWindowMediator::showGoal(int n, const QuestGoal& goal, bool isFinished) {
    Layout& page = layout();
    const auto part = [&](const char* name) -> engine::Node& { return page.at(questPart(name, n)); };
    const auto& [attr, id, amount] = goal.requirements;

    const std::string whole = std::to_string(amount);
    page.setText(questPart("goalList_content_txt", n), goal.name);
    // A finished goal of 5 reads "(5 /5)" whatever the player holds, as it may have been bought or
    // the goods used up since.
    page.setText(questPart("goalList_ing_txt", n), isFinished
                                                       ? "(" + whole + " /" + whole + ")"
                                                       : use<OwnerQuestInfoProxy>().getGoalDoingStr(goal));
    const engine::Color finished = isCraftMode() ? FINISHED_CRAFT_GOAL : FINISHED_GOAL;
    for (const char* label : {"goalList_content_txt", "goalList_ing_txt"})
        part(label).setColor(isFinished ? finished : OPEN_GOAL);
    part("checkBox_bg").setVisible(isFinished);

    // On the pages of orders the way to the goods leads through goToCraft() below, so this button
    // stays hidden there.
    showBeckoning(game(), part("go_btn"), !isFinished && !goal.gotoLink.empty() && !isCraftMode());
    part("pass_btn").setVisible(!isFinished && goal.passPrice > 0 && use<CurrentFarmInfoProxy>().isMyFarm());

    const auto& items = use<ItemListProxy>();
    // The player has more than can be used at the moment: with 8 owned and 5 available the warning
    // takes the place of the hint.
    const bool isOutOfReach =
        attr == common::Attr::ITEM && items.getItemNum(id) > items.getAvailableItemNum(id);
    part("goalList_hintBtn").setVisible(!isOutOfReach);
    showBeckoning(game(), part("goalList_worringBtn"), isOutOfReach);

    if (!isCraftMode()) return;
    const engine::Size row = part("goalList_bg").size();
    engine::Node& itemThumb = part("goalList_th");
    itemThumb.removeAllChildren();
    itemThumb.add(farm().getFarmObjectThumbnail("item", id, row, 0.85f))
        ->setPosition({row.width / 2, row.height / 1.5f});
    // The goal is held by reference into the quest type, and each redraw replaces the handler with
    // one for the goal now in the row.
    for (const std::string& button : {"goto_craft_btn" + std::to_string(n), questPart("goalList_hintBtn", n)})
        onTap(button, [this, &goal] { goToCraft(goal); });
}

// Mirrored, so that the character faces the window.
void QuestWindowMediator::showNpc() const {
    engine::Node& npcLayer = layout().at(questPart("npc_thumb"));
    npcLayer.removeAllChildren();
    const engine::NodePtr npc = getNPCthumbnail(questTypeInfo_->npcId);
    // Without a picture the layer simply stays empty.
    if (!npc) return;
    npcLayer.add(npc);
    // An animation is measured by its boundary and has setters of its own, so it is placed here
    // and skips the steps for still pictures.
    if (const auto animation = std::dynamic_pointer_cast<Lanholm::PimObject>(npc)) {
        const engine::Size size = animation->getBoundary().size;
        animation->setAnchorPoint(0.5f, 1);
        animation->setScale(-1, 1);
        animation->setPosition({size.width / 2 - 15, size.height - 10});
        return animation->playLoop();
    }
    if (const auto still = std::dynamic_pointer_cast<engine::Sprite>(npc))
        still->setPicture(besideBoard(still->picture()));
    npc->setAnchor({0.5f, 1});
    // The anchor is at the top, so the height after scaling is also the position: a picture 100
    // high is hung at 170 and its lower edge lies at 0.
    npc->setScale(-NPC_SCALE, NPC_SCALE);
    npc->setPosition({npcLayer.size().width / 2, npc->size().height * NPC_SCALE});
}

void QuestWindowMediator::showPageNumber() const {
    if (currentState() == POPUP_STATE_NewMainQuestAdded) return;
    const int count = static_cast<int>(runningQuests().size());
    const char* key = isCraftMode() ? "CRAFT_QUEST_COUNT_TXT" : "QUEST_COUNT_TXT";
    layout().setText(questPart("CurrentNum_txt"), use<LocalizeManager>().getString(key, currentPage_, count));
    // The arrows stop at both ends, so the wrap in turnPage() matters mainly when the list has
    // changed under an open page.
    layout().setVisible(questPart("next_btn"), currentPage_ < count);
    layout().setVisible(questPart("prev_btn"), currentPage_ > 1);
}

void QuestWindowMediator::showRemainTime() const {
    const int remainTime = use<CraftQuestConditionProxy>().getRemainTime();
    // Time that has run out is shown as zero, not as a negative number.
    layout().setText(questPart("remain_txt"),
                     use<TimeTexts>().getTimeFormatBySec(std::max(remainTime, 0), TimeTexts::Mode::CRAFT));
}

void QuestWindowMediator::makeCraftRewardSlot(Cell& slot, const common::PriceRow& reward) const {
    const auto& [attr, id, amount] = reward;
    slot.setText("name", use<Prices>().nameOf(reward));
    slot.setText("num", "x" + std::to_string(amount));
    const auto picture = farm().getFarmObjectThumbnail(nameOf(attr), id, {18, 18}, 1);
    // The cell keeps its own sprite and takes over the picture, the part of it and the scale, so
    // the thumbnail fits 18 by 18 without a new node.
    auto& thumb = slot.at<engine::Sprite>("thumb");
    thumb.setPicture(picture->picture(), picture->part());
    thumb.setScale(picture->scaleX(), picture->scaleY());
}

// --- The buttons whose action depends on the page

void QuestWindowMediator::onTap(const std::string& button, std::function<void()> f) const {
    // A layout state without this button, or with another kind of component in its place, is
    // passed over silently.
    if (const auto found = layout().getComponent<Lanholm::UIFlowButton>(button))
        found->setTouchEndHandler(std::move(f));
}

void QuestWindowMediator::review(const QuestType& type) {
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    // The window closes so that the scene can be seen, and then queues itself again with the same
    // quest, so the player returns to the page that was left.
    close();
    use<DownloadEventScene>().show(
        {.scene = type.askScene, .state = SceneLaunch::ASK_SCENE, .questTypeId = type.id, .onlyShow = true},
        LETTER_PRIORITY);
    show({POPUP_STATE_MainQuestWindow, &type}, AFTER_THE_REVIEW);
}

void QuestWindowMediator::goToCraft(const QuestGoal& goal) {
    if (!use<ScreenLinks>().checkAtHome()) return;
    // Looked up before the window closes. When the goods have no craft order, the crafts still
    // open, only without a recipe chosen.
    const std::optional<int> order = use<CraftTypeInfoListProxy>().getCraftOrder(goal.requirements.id);
    close();
    use<InputModeProxy>().update(InputModeProxy::COMBINATION_KALI_WINDOW);
    if (order) send(CraftRequests::OPEN_RECIPE, *order);
}

}
