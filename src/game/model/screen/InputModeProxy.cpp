/*
 * Keeps the current input mode with its HUD state name and parameter, and tells observers when
 * they change. A constant table gives each mode its HUD state and the elements it shows, and is
 * searched backwards to get from a state name to a mode. Requests by mode, by state name or for a
 * redraw all end in change(), which queues them. The outermost call works through the queue, sets
 * the three values and sends UPDATE, so a request made by an observer waits until the present
 * round is over.
 */
#include "game/model/screen/InputModeProxy.h"

#include "engine/Engine.h"
#include "game/model/screen/EffectStateProxy.h"

namespace game {

namespace {

struct ModeRow {
    InputModeProxy::Mode mode;
    const char* hudState;
    // The third flag answers for RIGHT_BAR, which is 2. The assertion below the table checks the
    // order of the rows only, so a new or moved Element needs its column changed by hand in every
    // row.
    bool shows[5]; // by InputModeProxy::Element
};

using enum InputModeProxy::Mode;
// X marks an element that shows in the mode, _ one that is hidden.
constexpr bool X = true, _ = false;

// clang-format off
constexpr ModeRow MODES[] = {
    // mode                        state of MainUI             map   left  right menu  flying items
    {DEFAULT,                      "default",                  {X,    X,    X,    X,    X}},
    {EDIT_MODE,                    "editMode",                 {X,    X,    _,    X,    _}},
    {HARVEST_TARGET_SELECT,        "harvestTargetSelect",      {X,    X,    _,    X,    X}},
    {CLEAN_TARGET_SELECT,          "cleanTargetSelect",        {X,    X,    _,    X,    X}},
    {PLANTING_FROM_SHOP,           "plantTargetSelect",        {X,    X,    _,    X,    X}},
    {MAKE_SLOT,                    "slotMakePositionSelect",   {X,    X,    _,    X,    X}},
    {DECO_MOVE_POSITION_SELECT,    "decoMovePositionSelect",   {X,    X,    _,    X,    _}},
    {DECO_BUY_POSITION_SELECT,     "decoBuyPositionSelect",    {X,    X,    _,    X,    _}},
    {FRIEND_LIST,                  "default",                  {X,    X,    X,    X,    _}},
    {FRIEND_FARM_FRIEND_LIST,      "default",                  {X,    X,    X,    X,    _}},
    {LEVEL_UP,                     "default",                  {X,    _,    _,    _,    _}},
    {HOME_SELECT,                  "homeselect",               {_,    X,    _,    X,    _}},
    {INVENTORY_DECO_WINDOW,        "InventoryDeco",            {_,    X,    _,    X,    _}},
    {INVENTORY_ITEM_WINDOW,        "InventoryItem",            {_,    X,    _,    X,    _}},
    {INVENTORY_FUNCTIONAL_WINDOW,  "InventoryFunctional",      {_,    X,    _,    X,    _}},
    {INVENTORY_TEMPINVEN_WINDOW,   "TempInven",                {_,    X,    _,    X,    _}},
    {SHOP_PET_WINDOW,              "shopPet",                  {_,    X,    X,    X,    _}},
    {SHOP_PLANT_WINDOW,            "shopPlant",                {_,    _,    X,    _,    _}},
    {SHOP_DECO_WINDOW,             "shopDeco",                 {_,    X,    X,    X,    _}},
    {SHOP_HOUSE_WINDOW,            "shopHouse",                {_,    X,    X,    X,    _}},
    {SHOP_EXTEND_WINDOW,           "shopExtend",               {_,    X,    X,    X,    _}},
    {SHOP_CANDY_WINDOW,            "shopCandy",                {_,    X,    X,    X,    _}},
    {SHOP_GOLD_WINDOW,             "shopGold",                 {_,    X,    X,    X,    _}},
    {SHOP_COUPON_WINDOW,           "shopCoupon",               {_,    X,    X,    X,    _}},
    {SHOP_ITEM_WINDOW,             "shopItem",                 {_,    X,    X,    X,    _}},
    {SHOP_GOTCHA_WINDOW,           "shopGotcha",               {_,    X,    X,    X,    _}},
    {COMBINATION_MAGI_WINDOW,      "CombinationMagi",          {_,    X,    _,    X,    _}},
    {COMBINATION_KALI_WINDOW,      "CombinationKali",          {_,    X,    _,    X,    _}},
    {GUESTBOOK_WINDOW,             "Guestbook",                {_,    X,    _,    X,    _}},
    {STEALCROP_LOG_WINDOW,         "StealCropLog",             {_,    X,    _,    X,    _}},
    {TRADEPET_WINDOW,              "TradePet",                 {_,    X,    X,    X,    _}},
    {TRADEPETLIMIT_WINDOW,         "TradeLimitPet",            {_,    X,    X,    X,    _}},
    {TRADECENTER_UPGRADE_WINDOW,   "TradeCenterUpgrade",       {_,    X,    X,    X,    _}},
    {SHEPHERD_DIARY,               "ShepherdDiaryBase",        {_,    _,    _,    _,    _}},
    {SHEPHERD_DIARY_SHEEP,         "ShepherdDiarySheep",       {_,    X,    _,    X,    _}},
    {SHEPHERD_DIARY_EVENTSCENE,    "ShepherdDiaryEventScene",  {_,    X,    _,    X,    _}},
    {SHEPHERD_DIARY_COLLECTION,    "ShepherdCollectionSheep",  {_,    X,    _,    X,    _}},
    {SHEPHERD_DIARY_STOCK,         "ShepherdDiarySheepStock",  {_,    X,    _,    X,    _}},
    {CALL_SOS,                     "CallSOS",                  {_,    X,    _,    X,    _}},
    {CHARM_BATTLE_MAIN,            "CharmBattleMain",          {_,    X,    X,    X,    _}},
    {CHARMBATTLE_INGAME,           "charmBattleInGame",        {X,    _,    _,    _,    _}},
    {OPTION_WINDOW,                "default",                  {_,    X,    X,    X,    _}},
    {PRESENT_POPUP,                "default",                  {_,    X,    X,    X,    _}},
    {FRIEND_FARM_POPUP,            "default",                  {_,    X,    X,    X,    _}},
    {ACHEIVE_WINDOW,               "default",                  {_,    X,    X,    X,    _}},
    {FRIEND_VISIT_LOADING,         "default",                  {_,    X,    X,    X,    _}},
    {RETURN_HOME_LOADING,          "default",                  {_,    X,    X,    X,    _}},
    {USE_ITEM_SELECT,              "useItemSelect",            {X,    X,    _,    X,    _}},
    {MAP_LIST_UI,                  "Map",                      {_,    _,    _,    X,    _}},
    {login,                        "login",                    {_,    X,    X,    X,    _}},
    {HIDE_UI,                      "hideMode",                 {X,    _,    _,    _,    _}},
};
// clang-format on

static_assert(std::size(MODES) == HIDE_UI + 1 &&
                  std::ranges::all_of(MODES, [](const ModeRow& row) { return &row == &MODES[row.mode]; }),
              "a row for each mode, in their order");

}

bool InputModeProxy::is(std::initializer_list<Mode> modes) const {
    return std::find(modes.begin(), modes.end(), mode_) != modes.end();
}

// The mode is the index of its row, which the assertion above guarantees. Several modes share the
// state "default", so the way back from a state may lead to another mode.
const char* InputModeProxy::getUIStateFromMode(Mode mode) { return MODES[mode].hudState; }

InputModeProxy::Mode InputModeProxy::getInputModeFromUIState(std::string_view state) {
    // Compares the text, not the pointers, and the first match wins: "default" gives DEFAULT,
    // though FRIEND_LIST and others have that state too.
    const auto* row = std::ranges::find(MODES, state, &ModeRow::hudState);
    return row == std::end(MODES) ? DEFAULT : row->mode;
}

bool InputModeProxy::shows(Element element) const { return MODES[mode_].shows[element]; }

void InputModeProxy::update(Mode mode, Param param) {
    change({mode, getUIStateFromMode(mode), std::move(param)});
}

// The parameter is left empty, so one that the current mode had is dropped.
void InputModeProxy::redraw(Mode mode) { change({mode, getUIStateFromMode(mode), {}, true}); }

void InputModeProxy::updateState(std::string_view state, Param param) {
    // The request is dropped, not kept for the end of the cut scene.
    if (use<EffectStateProxy>().isRunning()) return;
    // The name is passed on as given, not taken from the table. A state that no row has is
    // therefore shown under its own name, with the mode DEFAULT.
    change({getInputModeFromUIState(state), std::string(state), std::move(param)});
}

void InputModeProxy::change(Change next) {
    changes_.push_back(std::move(next));
    // More than one entry means that a call further up the stack is already in the loop below and
    // will reach this one. Sending here would let observers hear of the new mode before the others
    // have heard of the present one.
    if (changes_.size() > 1) return;
    // The entry is removed only after its round, since its presence is what makes nested calls
    // queue. Their push_back leaves the reference to the front of the deque valid.
    for (; !changes_.empty(); changes_.pop_front()) {
        Change& present = changes_.front();
        // Compared when its turn comes, not when it was queued. If an observer calls reenter with
        // the present mode, DEFAULT and that mode are queued; the second would look redundant at
        // that moment, but no longer is once DEFAULT has been set.
        if (isPresent(present)) continue;
        // All three values are set before the notice, so observers that ask for mode, state or
        // parameter get a matching set.
        mode_ = present.mode;
        uiState_ = std::move(present.uiState);
        param_ = std::move(present.param);
        // An exception that left the loop would leave this entry in the queue, and every later
        // change would then be queued but not sent.
        engine::Engine::get().guarded([this] { send(UPDATE); });
    }
}

bool InputModeProxy::isPresent(const Change& change) const {
    const auto isEmpty = [](const Param& param) { return std::holds_alternative<std::monostate>(param); };
    // Parameters aren't compared, only checked for being empty: choosing SHOP_PLANT_WINDOW twice
    // with the same field sends twice. The state counts too, as updateState can pair DEFAULT with
    // another name.
    return !change.isRedraw && change.mode == mode_ && change.uiState == uiState_ && isEmpty(change.param) &&
           isEmpty(param_);
}

}
