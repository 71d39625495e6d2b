#pragma once
#include "common/records/Deco.h"
#include "common/records/Field.h"
#include "game/lib/Module.h"

#include <deque>
#include <optional>
#include <string>
#include <variant>

namespace game {

// The input mode: what a tap on the farm means, and which state of the HUD shows. Any mode may follow any
// other.
class InputModeProxy : public Module {
public:
    enum Mode {
        DEFAULT,
        EDIT_MODE,
        HARVEST_TARGET_SELECT,
        CLEAN_TARGET_SELECT,
        PLANTING_FROM_SHOP,
        MAKE_SLOT,
        DECO_MOVE_POSITION_SELECT,
        DECO_BUY_POSITION_SELECT,
        FRIEND_LIST,
        FRIEND_FARM_FRIEND_LIST,
        LEVEL_UP,
        HOME_SELECT,
        INVENTORY_DECO_WINDOW,
        INVENTORY_ITEM_WINDOW,
        INVENTORY_FUNCTIONAL_WINDOW,
        INVENTORY_TEMPINVEN_WINDOW,
        SHOP_PET_WINDOW,
        SHOP_PLANT_WINDOW,
        SHOP_DECO_WINDOW,
        SHOP_HOUSE_WINDOW,
        SHOP_EXTEND_WINDOW,
        SHOP_CANDY_WINDOW,
        SHOP_GOLD_WINDOW,
        SHOP_COUPON_WINDOW,
        SHOP_ITEM_WINDOW,
        SHOP_GOTCHA_WINDOW,
        COMBINATION_MAGI_WINDOW,
        COMBINATION_KALI_WINDOW,
        GUESTBOOK_WINDOW,
        STEALCROP_LOG_WINDOW,
        TRADEPET_WINDOW,
        TRADEPETLIMIT_WINDOW,
        TRADECENTER_UPGRADE_WINDOW,
        SHEPHERD_DIARY, // no tab is chosen; only a story scene can show it so
        SHEPHERD_DIARY_SHEEP,
        SHEPHERD_DIARY_EVENTSCENE,
        SHEPHERD_DIARY_COLLECTION,
        SHEPHERD_DIARY_STOCK,
        CALL_SOS,
        CHARM_BATTLE_MAIN,
        CHARMBATTLE_INGAME,
        OPTION_WINDOW,
        PRESENT_POPUP,
        FRIEND_FARM_POPUP,
        ACHEIVE_WINDOW,
        FRIEND_VISIT_LOADING,
        RETURN_HOME_LOADING,
        USE_ITEM_SELECT,
        MAP_LIST_UI,
        login,
        HIDE_UI, // until the screen is touched
    };

    // What has a place on the screen in some modes and not in others: the columns of the table of modes.
    enum Element { MAP, LEFT_BAR, RIGHT_BAR, COMMAND_MENU, FLYING_ITEMS };

    // The parameter of a mode; most have none.
    struct Planting {
        common::Id cropTypeId;
        std::optional<common::Id> fieldId; // the empty field from which the player went shopping
    };
    struct FriendFarm {
        std::string state; // of the popup
        std::optional<common::Id> fieldId;
    };
    using Param = std::variant<std::monostate,
                               common::FieldType,  // MAKE_SLOT
                               Planting,           // PLANTING_FROM_SHOP
                               common::DecoRecord, // DECO_..._POSITION_SELECT; without an id: a new one
                               common::Id, // SHOP_PLANT_WINDOW: the field; FRIEND_VISIT_LOADING: whose;
                               // USE_ITEM_SELECT: the item type
                               FriendFarm>; // FRIEND_FARM_POPUP

    // All observers hear of one mode before the next is set.
    static constexpr Notice<> UPDATE{"InputModeProxyUpdate"};

    using Module::Module;

    Mode currentInputMode() const { return mode_; }
    const Param& currentParam() const { return param_; }
    const std::string& currentUIState() const { return uiState_; } // of the layout MainUI

    bool is(std::initializer_list<Mode> modes) const;
    // Groups of modes.
    bool isPlacingDeco() const { return is({DECO_BUY_POSITION_SELECT, DECO_MOVE_POSITION_SELECT}); }
    bool isPlacing() const { return isPlacingDeco() || is({MAKE_SLOT}); }
    bool isArranging() const { return isPlacingDeco() || is({EDIT_MODE}); } // decorations
    bool isChoosingPlace() const { return isPlacing() || is({EDIT_MODE, PLANTING_FROM_SHOP}); }
    bool isTidyingFields() const { return is({HARVEST_TARGET_SELECT, CLEAN_TARGET_SELECT}); }
    // The player works field after field: harvests, sweeps, sows or lays traps.
    bool isInRow() const { return isTidyingFields() || is({PLANTING_FROM_SHOP, USE_ITEM_SELECT}); }
    bool isLoadingFarm() const { return is({FRIEND_VISIT_LOADING, RETURN_HOME_LOADING}); }
    bool isInShop() const { return mode_ >= SHOP_PET_WINDOW && mode_ <= SHOP_GOTCHA_WINDOW; }
    bool isInTradeCenter() const {
        return is({TRADEPET_WINDOW, TRADEPETLIMIT_WINDOW, TRADECENTER_UPGRADE_WINDOW});
    }
    template <class T> const T* param() const { return std::get_if<T>(&param_); }

    bool shows(Element element) const;

    // Sends nothing if that is the mode already, without a parameter. If an observer of UPDATE calls it, the
    // mode changes only after all observers have heard of the present one.
    void update(Mode mode, Param param = {});
    // Like `update`, but sends even if that is the mode already: for a farm that has just been loaded.
    void redraw(Mode mode);
    // By way of the default mode, so that its screen is built afresh.
    void reenter(Mode mode) {
        update(DEFAULT);
        update(mode);
    }
    // Like `update`, but by the name of a HUD state, for story scenes. Without effect during a cut scene.
    void updateState(std::string_view state, Param param = {});

    static const char* getUIStateFromMode(Mode mode);
    static Mode getInputModeFromUIState(std::string_view state); // DEFAULT when none is bound to it

private:
    struct Change {
        Mode mode;
        std::string uiState;
        Param param = {};
        bool isRedraw = false;
    };
    void change(Change next);
    bool isPresent(const Change& change) const;

    std::deque<Change> changes_; // the first is being sent
    Mode mode_ = DEFAULT;
    std::string uiState_ = "default";
    Param param_;
};

}
