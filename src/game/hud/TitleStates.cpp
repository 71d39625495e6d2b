/*
 * Serves three states of MainUI through layout bindings: it writes the build version when a state
 * with that label is entered, swaps the loading sign for a prompt once the transition in
 * homeselect has finished, and logs the user id on a tap in title.
 */
#include "game/hud/TitleStates.h"

#include "common/Log.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/layout/Layout.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/Installation.h"

namespace game {

TitleStates::TitleStates(Game& game)
    : Module(game) {
    using enum UiEventKind;
    static constexpr Binding<TitleStates> BINDINGS[] = {
        {"MainUI", "homeselect title login", "FW_client_ver_txt", STATE_ENTER, &TitleStates::showVersion},
        {"MainUI", "homeselect", "TempLabel_BG", FINISH_TRANSITION, &TitleStates::showReady},
        {"MainUI", "title", "fwDqinst486", TOUCH_END, &TitleStates::logUserId},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

// Writes into the component that the event names, so one handler serves all three states.
void TitleStates::showVersion(const UiEvent& event) {
    event.layout.setText(event.componentId, "ver." + game().app().installation().getCurrentBuildVersion());
}

void TitleStates::showReady(const UiEvent& event) {
    event.layout.setText("Temp_Label", "Touch to start");
    event.layout.setVisible("fw_QVN_reloading_pim", false);
}

void TitleStates::logUserId() { common::log("user id: " + use<OwnerInfoProxy>()->userId.text()); }

}
