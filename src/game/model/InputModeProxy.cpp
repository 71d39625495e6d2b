/*
 * Keeps one current mode with its parameter and translates the mode into the name of a HUD state.
 * Changes made here go through update, which stores both and then sends UPDATE; hudState searches
 * SCREENS whenever it is asked, so no derived state can get out of step. A timer beat watches the
 * modes for tidying fields and falls back to DEFAULT when one has lasted too long without a reset
 * of its count.
 */
#include "game/model/InputModeProxy.h"

#include "game/lib/GameTimer.h"

namespace game {

namespace {

// The number of beats that a tidying mode outlasts; the next one ends it.
constexpr int IDLE_BEATS = 5;
constexpr const char* FARM_SCREEN = "default"; // of every mode that is not in the table

// A mode without a row gets FARM_SCREEN and no error, so a new window needs its row here. If a
// mode had two rows, the first would win.
constexpr struct {
    InputModeProxy::Mode mode;
    const char* hudState;
} SCREENS[] = {
    {InputModeProxy::EDIT_MODE, "editMode"},
    {InputModeProxy::HARVEST_TARGET_SELECT, "harvestTargetSelect"},
    {InputModeProxy::CLEAN_TARGET_SELECT, "cleanTargetSelect"},
    {InputModeProxy::PLANTING_FROM_SHOP, "plantTargetSelect"},
    {InputModeProxy::MAKE_SLOT, "slotMakePositionSelect"},
    {InputModeProxy::DECO_MOVE_POSITION_SELECT, "decoMovePositionSelect"},
    {InputModeProxy::DECO_BUY_POSITION_SELECT, "decoBuyPositionSelect"},
    {InputModeProxy::HOME_SELECT, "homeselect"},
    {InputModeProxy::INVENTORY_DECO_WINDOW, "InventoryDeco"},
    {InputModeProxy::INVENTORY_ITEM_WINDOW, "InventoryItem"},
    {InputModeProxy::INVENTORY_FUNCTIONAL_WINDOW, "InventoryFunctional"},
    {InputModeProxy::INVENTORY_TEMPINVEN_WINDOW, "TempInven"},
    {InputModeProxy::SHOP_PET_WINDOW, "shopPet"},
    {InputModeProxy::SHOP_PLANT_WINDOW, "shopPlant"},
    {InputModeProxy::SHOP_DECO_WINDOW, "shopDeco"},
    {InputModeProxy::SHOP_HOUSE_WINDOW, "shopHouse"},
    {InputModeProxy::SHOP_EXTEND_WINDOW, "shopExtend"},
    {InputModeProxy::SHOP_CANDY_WINDOW, "shopCandy"},
    {InputModeProxy::SHOP_GOLD_WINDOW, "shopGold"},
    {InputModeProxy::SHOP_COUPON_WINDOW, "shopCoupon"},
    {InputModeProxy::SHOP_ITEM_WINDOW, "shopItem"},
    {InputModeProxy::SHOP_GOTCHA_WINDOW, "shopGotcha"},
    {InputModeProxy::COMBINATION_MAGI_WINDOW, "CombinationMagi"},
    {InputModeProxy::COMBINATION_KALI_WINDOW, "CombinationKali"},
    {InputModeProxy::GUESTBOOK_WINDOW, "Guestbook"},
    {InputModeProxy::STEALCROP_LOG_WINDOW, "StealCropLog"},
    {InputModeProxy::TRADEPET_WINDOW, "TradePet"},
    {InputModeProxy::TRADEPETLIMIT_WINDOW, "TradeLimitPet"},
    {InputModeProxy::TRADECENTER_UPGRADE_WINDOW, "TradeCenterUpgrade"},
    {InputModeProxy::SHEPHERD_DIARY_SHEEP, "ShepherdDiarySheep"},
    {InputModeProxy::SHEPHERD_DIARY_EVENTSCENE, "ShepherdDiaryEventScene"},
    {InputModeProxy::SHEPHERD_DIARY_COLLECTION, "ShepherdCollectionSheep"},
    {InputModeProxy::SHEPHERD_DIARY_STOCK, "ShepherdDiarySheepStock"},
    {InputModeProxy::CALL_SOS, "CallSOS"},
    {InputModeProxy::CHARM_BATTLE_MAIN, "CharmBattleMain"},
    {InputModeProxy::CHARMBATTLE_INGAME, "charmBattleInGame"},
    {InputModeProxy::HIDE_UI, "hideMode"},
};

}

InputModeProxy::InputModeProxy(Game& game)
    : Module(game) {
    observe(GameTimer::PROXY_TIMER, [this] { beat(); });
}

bool InputModeProxy::is(std::initializer_list<Mode> modes) const {
    return std::find(modes.begin(), modes.end(), mode_) != modes.end();
}

const char* InputModeProxy::hudState() const {
    const auto* screen = std::find_if(std::begin(SCREENS), std::end(SCREENS),
                                      [&](const auto& each) { return each.mode == mode_; });
    return screen == std::end(SCREENS) ? FARM_SCREEN : screen->hudState;
}

void InputModeProxy::update(Mode mode, Param param) {
    // Both members are set before the notice, so a listener that asks for the mode or the HUD
    // state gets the new one. The notice is sent even if the mode stays the same.
    mode_ = mode;
    param_ = std::move(param);
    send(UPDATE);
}

void InputModeProxy::beat() {
    // A beat outside the tidying modes starts the count afresh. Inside them it runs 1, 2, 3, 4, 5
    // without effect, and the sixth beat makes 6 > 5 and ends the mode.
    if (!isTidyingFields()) {
        idleBeats_ = 0;
    } else if (++idleBeats_ > IDLE_BEATS) {
        idleBeats_ = 0;
        update(DEFAULT);
    }
}

}
