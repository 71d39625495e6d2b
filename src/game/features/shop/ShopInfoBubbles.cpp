/*
 * Shows an explaining bubble beside a tapped figure of the shop's popup and hides it on a tap
 * elsewhere. One table describes the kinds of popup; the constructor turns it into bindings, and
 * showBubble finds the row again from the id of the tapped button. No record is kept of the bubble
 * on show, so hiding goes through the whole table.
 */
#include "game/features/shop/ShopInfoBubbles.h"

#include "engine/Action.h"
#include "game/lib/LocalizeManager.h"
#include "game/ui/layout/Layout.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

namespace {

// A button's id and its text's key end in the same digit.
constexpr struct Family {
    const char *states, *button;
    // Each character stands for one button: "134" binds FW_housedescBtn1, FW_housedescBtn3 and
    // FW_housedescBtn4.
    std::string_view digits;
    const char *textKey, *bubble, *label;
    // Zero means that the family has no long bubble; it can't equal a digit, because the character
    // '0' isn't zero.
    char longOne = 0; // the digit whose text needs the long bubble
} FAMILIES[] = {
    {"ShopPlantInfo", "FW_PlantdescBtn", "23456", "PLANTDESCTXT", "FW_PlantdescSprite", "FW_PlantdescTxt"},
    {"AdoptWindow", "FW_adopdescBtn", "234", "ADOPDESCTXT", "FW_adopdescSprite", "FW_AdopdescTxt"},
    {"ShopHouseBuy", "FW_housedescBtn", "134", "HOUSEDESCTXT", "FW_HousedescSprite", "FW_HousedescTxt"},
    {"ShopDecoBuy ShopWolfDecoBuy", "FW_decodescBtn", "13", "DECODESCTXT", "FW_DecodescSprite",
     "FW_DecodescTxt", '3'},
};

}

ShopInfoBubbles::ShopInfoBubbles(Game& game)
    : Module(game) {
    const auto bind = [this](const char* states, const std::string& button, auto handler) {
        const Binding<ShopInfoBubbles> row[] = {
            {"ShopPopupUI", states, button.c_str(), UiEventKind::TOUCH_END, handler}};
        use<UiEvents>().bind(*this, row);
    };
    for (const Family& family : FAMILIES) {
        bind(family.states, "FW_ShopPopup_dummyBtn", &ShopInfoBubbles::fadeOutBubble);
        for (const char digit : family.digits)
            bind(family.states, family.button + std::string(1, digit), &ShopInfoBubbles::showBubble);
    }
}

void ShopInfoBubbles::showBubble(const UiEvent& tap) {
    // The search can't fail, as this handler is bound only to ids built from the table, and no
    // button prefix there begins another.
    const Family& family = *std::ranges::find_if(
        FAMILIES, [&](const Family& each) { return tap.componentId.starts_with(each.button); });
    // A tap on FW_decodescBtn3 gives '3', which is the family's longOne, so the text DECODESCTXT3
    // goes to FW_DecodescTxt_long. FW_decodescBtn1 gives an empty form and uses the plain ids.
    const char digit = tap.componentId.back();
    const std::string form = digit == family.longOne ? "_long" : "";
    // One form is hidden as the other appears, or a tap on a second figure would leave both
    // bubbles standing.
    tap.layout.setVisible(family.bubble, form.empty());
    if (family.longOne) tap.layout.setVisible(std::string(family.bubble) + "_long", !form.empty());

    tap.layout.setText(family.label + form,
                       use<LocalizeManager>().getString(family.textKey + std::string(1, digit)));
    tap.layout.at(family.bubble + form).setPosition(tap.component->position());
    for (const char* id : {family.bubble, family.label}) tap.layout.at(id + form).run(action::fadeIn(0.5f));
}

void ShopInfoBubbles::fadeOutBubble(const UiEvent& tap) {
    // Goes through the bubbles of all families, whichever state the popup is in. The long form is
    // touched only where the table declares one, which makes five ids.
    for (const Family& family : FAMILIES)
        for (const char* form : {"", "_long"})
            if (!*form || family.longOne) tap.layout.setVisible(std::string(family.bubble) + form, false);
}

}
