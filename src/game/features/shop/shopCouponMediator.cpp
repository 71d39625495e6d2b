/*
 * Puts an edit box into the coupon tab's frame, sends its text to the server when the OK button is
 * released, and tells the player the outcome. No member holds the box: it is found by its id under
 * the frame each time, so a tap does nothing until initShopCouponLabel has run.
 */
#include "game/features/shop/shopCouponMediator.h"

#include "common/Refusals.h"
#include "game/hud/MainUI.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/refusedFor.h"
#include "game/model/player/OwnerPostBoxListProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/widgets/UIFlowEditBox.h"

namespace game {

namespace {

constexpr const char *FRAME = "fw_shopCoupon_Num_bg1", *FIELD = "edit";

struct UseCouponCmd : BaseLanholmApiCmd {
    explicit UseCouponCmd(const std::string& code)
        : BaseLanholmApiCmd("useCoupon.php", {{"userId", PLAYER}, {"couponNo", code}}) {
        beforeDispatch = applyPostboxes;
    }
};

// The error code is read only if refusedFor accepts the answer for "coupon". Any other failure is
// switched on as 0, so a code from a different kind of refusal isn't read as a verdict on the
// coupon.
const char* outcomeOf(const Answer& answer) {
    if (answer.ok()) return "USE_COUPON_SUCESS_TXT";
    switch (refusedFor(answer, "coupon") ? answer.errorCode() : 0) {
    case common::COUPON_INVALID:
    case common::COUPON_UNKNOWN: return "USE_COUPON_INVALID_TXT";
    case common::COUPON_EXPIRED: return "COUPON_EXPIRED";
    case common::COUPON_USED: return "COUPON_ALREADY_USED_ACCOUNT";
    case common::COUPON_RETRY_SOON: return "COUPON_RETRY_SOON";
    default: return "USE_COUPON_UNEXPECTED_FAIL_TXT";
    }
}

}

shopCouponMediator::shopCouponMediator(Game& game)
    : Module(game) {
    static constexpr Binding<shopCouponMediator> BINDINGS[] = {
        {"MainUI", "shopCoupon", "fw_shopCoupon_okBtn", UiEventKind::TOUCH_END,
         &shopCouponMediator::onUseCouponBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void shopCouponMediator::initShopCouponLabel() const {
    const engine::NodePtr frame = use<MainUI>().getComponent(FRAME);
    if (!frame) return;
    frame->removeAllChildren();
    const auto box = frame->add(engine::make<Lanholm::UIFlowEditBox>(engine::Size{318, 30}, 20));
    box->setId(FIELD);
    box->setMaxLength(12);
    box->setHandleMoveEvent(false);
    box->setPosition(frame->box().center());
}

// Null if the frame is missing, holds no child with this id, or the child isn't an EditBox.
// Callers must check.
engine::EditBox* shopCouponMediator::field() const {
    const engine::NodePtr frame = use<MainUI>().getComponent(FRAME);
    return frame ? dynamic_cast<engine::EditBox*>(frame->findChild(FIELD)) : nullptr;
}

void shopCouponMediator::onUseCouponBtn() {
    if (!field()) return;
    runAsyncCmd(UseCouponCmd(std::string(field()->text())), {.busy = true}, [this](const Answer& answer) {
        use<MessageBox>().tell(outcomeOf(answer));
        // The field is looked up again, as the tab can have changed while the request ran. A
        // refused code stays in it to be corrected.
        if (answer.ok() && field()) field()->setText("");
    });
}

}
