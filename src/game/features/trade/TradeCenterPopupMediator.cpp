/*
 * Runs the trade center, with one input mode for each tab. The tab buttons only change the mode;
 * onTabEnter then fills the list that belongs to it, and onRefresh keeps the pets and the ship's
 * time current. Pets are sold through PetFarewell, and limited breeds are offered in the shop's
 * popup. When the ship's time is up, the code that shows the time asks for the next offer instead.
 */
#include "game/features/trade/TradeCenterPopupMediator.h"

#include "common/records/types/Pet.h"
#include "game/features/shop/PetFarewell.h"
#include "game/features/shop/ShopCards.h"
#include "game/features/trade/TradeCenterPopupUIMediaor.h"
#include "game/features/trade/TradeCommands.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/TimeTexts.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/player/UserActionProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PetDisplay.h"
#include "game/ui/ScreenLinks.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using Mode = InputModeProxy;
using Mediator = TradeCenterPopupMediator;

TradeCenterPopupMediator::TradeCenterPopupMediator(Game& game)
    : HudScreen(game, {Mode::TRADEPET_WINDOW, Mode::TRADEPETLIMIT_WINDOW, Mode::TRADECENTER_UPGRADE_WINDOW})
    , myPets_(game, {.cell = "TradeCenterSlots",
                     .state = "TradePetSlot",
                     .perPage = 3,
                     .fill = std::bind_front(&Mediator::makeMyPetListSlot, this)})
    , limitedPets_(game, {.cell = ShopCards::LAYOUT,
                          .state = "shopSlotLimitPet",
                          .perPage = 4,
                          .fill = std::bind_front(&Mediator::makeLimitPetList, this),
                          .tap = [this](Cell&, const auto& entry) { selectLimitPetList(entry); }}) {
    using enum UiEventKind;
    // The buttons are bound in all three states, so each tab can be reached, and the screen
    // closed, from any other.
    constexpr const char* TABS = "TradePet TradeLimitPet TradeCenterUpgrade";
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"MainUI", TABS, "tradePet_btn", TOUCH_END, &Mediator::gotoTab<Mode::TRADEPET_WINDOW>},
        {"MainUI", TABS, "tradeLimitPet_btn", TOUCH_END, &Mediator::gotoTab<Mode::TRADEPETLIMIT_WINDOW>},
        {"MainUI", TABS, "tradeCenterUpgrade_btn", TOUCH_END,
         &Mediator::gotoTab<Mode::TRADECENTER_UPGRADE_WINDOW>},
        {"MainUI", TABS, "closeTradeCenterBtn", TOUCH_END, &Mediator::close},
        {"MainUI", "TradeLimitPet", "tradeShip_time_btn", TOUCH_END, &Mediator::gotoTradeShipPopup},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    use<MainUIMediator>().setCommand(MainUIMediator::TRADE, {[this] { onTouchMenuEntry(); }});
    use<ScreenLinks>().add("trade/1", [this](const ScreenLink&) { enter(); });
}

// Only the menu entry makes a sound; the link "trade/1" goes to enter() directly.
void TradeCenterPopupMediator::onTouchMenuEntry() {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
    enter();
}

// While the quest runs, the visit is reported first. The tab then opens whatever the answer says,
// so the quest can't keep the player out.
void TradeCenterPopupMediator::enter() {
    if (!use<OwnerQuestInfoProxy>().isDoingQuest(addTradingPostActionCmd::QUEST))
        return gotoTab<Mode::TRADEPET_WINDOW>();
    runAsyncCmd(addTradingPostActionCmd(), {.busy = true},
                [this](const Answer&) { gotoTab<Mode::TRADEPET_WINDOW>(); });
}

// The upgrade tab has no list to fill.
void TradeCenterPopupMediator::onTabEnter() {
    if (use<InputModeProxy>().is({Mode::TRADEPET_WINDOW})) initTradePetList();
    if (use<InputModeProxy>().is({Mode::TRADEPETLIMIT_WINDOW})) initTradeLimitPetList();
}

// The pets are listed anew, but of the ship's offer only the time is updated; its cards are drawn
// on entering the tab.
void TradeCenterPopupMediator::onRefresh() {
    if (use<InputModeProxy>().is({Mode::TRADEPET_WINDOW})) initTradePetList();
    updateTradeTime();
}

void TradeCenterPopupMediator::gotoTradeShipPopup() { use<TradeCenterPopupUIMediaor>().show(); }

// --- The player's pets

void TradeCenterPopupMediator::initTradePetList() {
    // The setting is text, and any value but "true" leaves the button as the layout has it.
    if (use<EnvironmentData>().settings.diarySortButtonVisible == "true")
        layout().setVisible("diary_goto_diary", true);
    myPets_.showBottomFirst(layout(), "myPet_List", use<OwnerPetListProxy>().getTotalPetList());
}

// A pet that passes has a known type, on which makeMyPetListSlot relies when it reads the price.
bool TradeCenterPopupMediator::canBeTraded(const PetRecord& pet) const {
    return pet.inInventory && use<EnvironmentData>().typeOf(pet) && use<PetRules>().isFullQuality(pet);
}

void TradeCenterPopupMediator::makeMyPetListSlot(Cell& row, const PetRecord& pet) {
    const common::PetType* type = use<EnvironmentData>().typeOf(pet);
    row.setText("tradeSlot_name", pet.name);
    row.setText("trade_sheepLevel",
                use<LocalizeManager>().getString("TXT_TRADE_CHARM_LEVEL", pet.charmBattleLevel));
    row.setVisible("trade_sheepSticker", pet.applySticker);
    showStarGauge(row, "trade_petQuality", pet, type);
    attachThumbnail(game(), row.at("tradeSlot_thumb"), pet, 0.9f);

    const bool isWelcome = canBeTraded(pet);
    const bool isInTeam = use<CharmBattlePetInfoListProxy>().getBattleSlotNum(pet.petId).has_value();
    // The first reason that fits is shown: a pet outside the inventory gets MSG3 even if it lacks
    // quality too. A pet in the battle team is still welcome and keeps its trade button; the
    // team's claim is checked when the button is tapped.
    const char* message = !pet.inInventory ? "TXT_TRADE_WARNING_MSG3"
                          : !isWelcome     ? "TXT_TRADE_WARNING_MSG2"
                          : isInTeam       ? "CHARM_BATTLE_DIARY_PET"
                                           : "TXT_TRADE_WARNING_MSG1";
    row.setText("tradeSlot_warning_label", use<LocalizeManager>().getString(message));
    row.setVisible("petTrade_btn", isWelcome);
    row.setVisible("petTrade_disable_btn", !isWelcome);
    // From here on type is not null, as canBeTraded has looked it up.
    if (!isWelcome) return;
    row.setText("petTrade_Bill_label", std::to_string(type->billPrice));
    // The handler refers to the record and doesn't copy it, so the record must live as long as the
    // row can be tapped.
    row.onTap("petTrade_btn", [this, &pet] { tradeSellPet(pet); });
}

// The team is asked before the farewell begins, so for a pet that it keeps no TradeSellPetCmd is
// made.
void TradeCenterPopupMediator::tradeSellPet(const PetRecord& pet) {
    if (use<PetFarewell>().isKeptByTeam(pet)) return;
    const auto onAnswer = [this](const Answer& answer) {
        // Only success is announced here.
        if (answer.ok()) use<MessageBox>().tell("PETINVENROTY_SELLPET_COMPLETE");
    };
    use<PetFarewell>().begin(pet, offer::POPUP_STATE_SellTradePetWindow, TradeSellPetCmd(pet), onAnswer);
}

// --- The ship's offer

void TradeCenterPopupMediator::initTradeLimitPetList() {
    limitedPets_.show(layout(), "tradeLimitPet_List", use<TradingPetInfoListProxy>().getSellPetInfo());
    updateTradeTime();
}

// A breed that this game doesn't know leaves a blank card.
void TradeCenterPopupMediator::makeLimitPetList(Cell& card, const common::TradeOfferEntry& entry) const {
    // Null for an unknown breed: the card then shows "?" and "-" and no stars, and
    // selectLimitPetList ignores a tap on it.
    const common::PetType* type = use<TradingPetInfoListProxy>().getTradePetInfo(entry.petId);
    card.setText("FW_shopSlot_name", type ? type->name : "?");
    card.setText("FW_shopSlot_cost_txt",
                 type ? std::to_string(TradingPetInfoListProxy::priceOf(type->cost, entry.marketPrice))
                      : "-");
    card.setVisible("FW_shopSlot_PetStar", type != nullptr);
    if (type) showRareness(card, "FW_shopSlot_PetStar", type->rareness, 0.5f, {23, 17, 12, 6, 0});
    attachThumbnail(game(), card.at("FW_shopSlot_thumb"), Thumbnail::PET, entry.petId, 1);
}

void TradeCenterPopupMediator::selectLimitPetList(const common::TradeOfferEntry& entry) const {
    if (const common::PetType* type = use<TradingPetInfoListProxy>().getTradePetInfo(entry.petId))
        use<ShopPopupWindowMediator>().show(offer::AdoptTradePet{*type});
}

// Called both on entering the tab and on each refresh, whichever tab is open, hence the check of
// the mode.
void TradeCenterPopupMediator::updateTradeTime() {
    if (!use<InputModeProxy>().is({Mode::TRADEPETLIMIT_WINDOW})) return;
    const int seconds = use<TradingPetInfoListProxy>().getRemainTime();
    // At zero the label keeps its last text until the new offer has come.
    if (seconds <= 0) return renewOffer();
    // Time is left, so the last renewal worked or none was due. The next one starts without the
    // waiting time of earlier failures.
    renewal_.reset({});
    layout().setText("ts_remainTime_txt", use<TimeTexts>().getTimeFormatBySec(seconds));
}

// The ship waits for whoever is about to buy or name one of its sheep.
void TradeCenterPopupMediator::renewOffer() {
    // As long as the time stands at zero, each refresh comes here again; renewal_ spaces the
    // requests out. It is asked only once the shop's popup is closed.
    if (use<ShopPopupWindowMediator>().isOpen() || !renewal_.shouldTry({}, use<GameTimer>().now())) return;
    runAsyncCmd(RefreshTradePetListCmd(), {.busy = true}, whileOpen([this](const Answer&) {
                    if (use<TradeCenterPopupUIMediaor>().isOpen())
                        use<MessageBox>().hide(); // about the old ship
                    // The window showed the time of the ship that has left.
                    use<TradeCenterPopupUIMediaor>().close();
                    // The cards are drawn in onTabEnter alone, so the mode is entered again to
                    // show the new offer.
                    use<InputModeProxy>().reenter(Mode::TRADEPETLIMIT_WINDOW);
                }));
}

}
