#include "game/ui/ScreenLinks.h"

#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PopupWindowManager.h"

#include <cctype>
#include <charconv>

namespace game {

namespace {

constexpr std::string_view SCHEME = "ui://";
// A link whose first word isn't listed here is ignored, even if an opener is registered for it.
constexpr std::string_view MENU_WORDS[] = {"shop",  "diary",      "friendlist", "inventory", "mix",
                                           "craft", "functional", "trade",      "battle"};

// Paths must be in lower case, since the links are lowered before they are compared.
constexpr struct {
    const char* path;
    InputModeProxy::Mode mode;
} MODE_LINKS[] = {
    {"inventory", InputModeProxy::INVENTORY_DECO_WINDOW},
    {"inventory/item", InputModeProxy::INVENTORY_ITEM_WINDOW},
    {"friendlist", InputModeProxy::FRIEND_LIST},
    {"diary", InputModeProxy::SHEPHERD_DIARY_SHEEP},
    {"mix", InputModeProxy::COMBINATION_MAGI_WINDOW},
    {"craft", InputModeProxy::COMBINATION_KALI_WINDOW},
    {"trade/2", InputModeProxy::TRADEPETLIMIT_WINDOW},
    {"trade/3", InputModeProxy::TRADECENTER_UPGRADE_WINDOW},
};

}

ScreenLink::ScreenLink(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    if (!lower.starts_with(SCHEME)) return;
    for (std::size_t begin = SCHEME.size(); begin < lower.size();) {
        const std::size_t end = std::min(lower.find('/', begin), lower.size());
        if (end > begin) pieces_.push_back(lower.substr(begin, end - begin));
        begin = end + 1;
    }
}

std::optional<int> ScreenLink::number(std::size_t index) const {
    const std::string piece = word(index);
    int value = 0;
    const auto [end, error] = std::from_chars(piece.data(), piece.data() + piece.size(), value);
    // The whole word has to be a number that fits an int: "12" gives 12, while "12a" and an empty
    // word give nothing.
    if (error != std::errc() || end != piece.data() + piece.size()) return std::nullopt;
    return value;
}

ScreenLinks::ScreenLinks(Game& game)
    : Module(game) {
    for (const auto& link : MODE_LINKS)
        add(link.path, [this, mode = link.mode](const ScreenLink&) { use<InputModeProxy>().update(mode); });
}

bool ScreenLinks::checkAtHome() const {
    const bool isAtHome = use<CurrentFarmInfoProxy>().isMyFarm();
    if (!isAtHome) use<MessageBox>().tell("FRIEND_FRAM_GO_BTN");
    return isAtHome;
}

void ScreenLinks::questGotoUrlParser(std::string_view text) const {
    if (!checkAtHome()) return;
    const ScreenLink link(text); // the text may belong to a window that closes now
    if (std::ranges::count(MENU_WORDS, link.word(0)) == 0) return;
    // Sent before the lookup, so the shop's popups close even when no opener is found. The other
    // popups close only once there is one.
    send(CLOSE_SHOP_POPUPS);

    auto opener = openers_.find(link.word(0) + '/' + link.word(1));
    if (opener == openers_.end()) opener = openers_.find(link.word(0));
    if (opener == openers_.end()) return;
    // Has to come before the opener, or it would also close a popup that the opener has just
    // shown.
    use<PopupWindowManager>().closeAll();
    opener->second(link);
}

}
