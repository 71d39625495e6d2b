/*
 * Shows the terms, notes the acceptance and then lets the start-up go on. setAgreementText stores
 * the continuation and opens the window; onOpen loads the paragraphs and sizes the list, whose
 * slots fillSlot fills. The tick image on the layout is itself the record of the player's choice:
 * changeXBtn flips it and onGameStartBtn reads it. Acceptance is kept both in memory and in a
 * file, and isAccepted looks at memory first.
 */
#include "game/loading/TevorinAgreement.h"

#include "game/lib/Answer.h"
#include "game/lib/GameJSON.h"
#include "game/model/screen/AppStateProxy.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/BrowserSwitcher.h"
#include "lanholm/Installation.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

namespace {

constexpr const char* ACCEPTED_FILE = "checkAgreement.dat";
constexpr int SLOTS_A_PAGE = 3;
constexpr float SMALL_PRINT = 7;

struct Accepted {
    bool showAgreement = true; // the terms were shown, and accepted

    template <class R>
    static constexpr common::Member MEMBERS[] = {common::member<&R::showAgreement>("showAgreement")};
};

// The shipped file numbers its paragraphs from "1".
std::vector<std::string> paragraphsOf(const Answer& terms) {
    std::vector<std::string> paragraphs;
    // The first number without an entry ends the loop: with "1", "2" and "4" present, two
    // paragraphs come out.
    for (int i = 1; const Answer paragraph = terms[std::to_string(i).c_str()]; ++i)
        paragraphs.push_back(paragraph.as<std::string>());
    return paragraphs;
}

}

TevorinAgreement::TevorinAgreement(Game& game)
    : Window(game, {.layout = "LogoSplashUI", .state = "tevorinAgreement"}) {
    using enum UiEventKind;
    static constexpr Binding<TevorinAgreement> BINDINGS[] = {
        {"LogoSplashUI", "tevorinAgreement", "Ag_Agreement_List1", FACTORY, &TevorinAgreement::fillSlot},
        {"LogoSplashUI", "tevorinAgreement", "Ag_Dummy_Btn1", TOUCH_END, &TevorinAgreement::changeXBtn},
        {"LogoSplashUI", "tevorinAgreement", "flButton2", TOUCH_END, &TevorinAgreement::changeXBtn},
        {"LogoSplashUI", "tevorinAgreement", "flButton1", TOUCH_END, &TevorinAgreement::onAgreementBtn},
        {"LogoSplashUI", "tevorinAgreement", "Ag_gameStart_btn", TOUCH_END,
         &TevorinAgreement::onGameStartBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

bool TevorinAgreement::isAccepted() const {
    if (acceptedNow_) return true;
    const auto accepted = use<GameJSON>().loadTable<Accepted>(ACCEPTED_FILE);
    return accepted && accepted->showAgreement;
}

void TevorinAgreement::setAgreementText(std::function<void()> next) {
    next_ = std::move(next);
    open();
}

void TevorinAgreement::onOpen() {
    keepWhileOpen(use<AppStateProxy>().stayOnReturn()); // the player may read the terms in the browser
    agreementText_ = paragraphsOf(use<GameJSON>().loadStageTable("agreementText.dat"));
    // Without a configured terms page the button has nothing to open, so it is hidden.
    layout().setVisible("flButton1", !game().app().installation().getTermsPage().empty());
    auto& list = layout().at<Lanholm::UIFlowScrollList>("Ag_Agreement_List1");
    list.setScrollBarVisible(true);
    list.setSlotNumPerPage(SLOTS_A_PAGE);
    list.setMaxSlotNum(static_cast<int>(agreementText_.size()));
}

// Lists are numbered from the bottom up.
void TevorinAgreement::fillSlot(const UiEvent& event) {
    event.slot->removeAllChildren();
    if (event.dataIndex >= static_cast<int>(agreementText_.size())) return;
    // With five paragraphs, index 0 takes the fifth and index 4 the first, so the text reads from
    // the top down.
    const auto label = event.slot->add(
        engine::make<engine::Label>(agreementText_.rbegin()[event.dataIndex], engine::Font{SMALL_PRINT},
                                    event.slot->size(), engine::HAlign::LEFT, engine::VAlign::CENTER));
    label->setColor({0, 0, 0});
    label->setAnchor({0, 0});
}

void TevorinAgreement::changeXBtn() {
    const bool ticked = !layout().isVisible("Ag_Ximg1");
    layout().setVisible("Ag_Ximg1", ticked);
    layout().setVisible("Ag_gameStart_disable_btn", !ticked);
}

void TevorinAgreement::onAgreementBtn() {
    game().app().browser().switchBrowser(game().app().installation().getTermsPage());
}

void TevorinAgreement::onGameStartBtn() {
    // The tap is bound without regard to the tick, so the tick is checked here.
    if (!layout().isVisible("Ag_Ximg1")) return;
    // Must be set before next_ runs: MainEntry passes its own run, which asks isAccepted again and
    // would reopen the window if the answer were still no.
    acceptedNow_ = true;
    use<GameJSON>().updateTable(ACCEPTED_FILE, Accepted{true});
    close();
    // next_ is emptied before the call, so that a continuation which calls setAgreementText again
    // can store a new one.
    std::exchange(next_, nullptr)();
}

}
