/*
 * Checks that an animation survives being removed by its own script's notification, and that its
 * rate doesn't come from files it uses.
 */
#include "NativeTest.h"
#include "lanholm/FarmScriptProxy.h"
#include "lanholm/pim/PimObject.h"

using namespace Lanholm;

class Behaviour : public NativeTest {};

TEST_F(Behaviour, WhoHearsOfAStepMayRemoveTheAnimation) {
    engine.files().write("update/art/bye.nvl", "section normal\nwait 0.05\nsend bye\nwait 0.05\nsend late\n");
    std::weak_ptr<PimObject> animation;
    std::string told;
    FarmScriptProxy::shared().setScriptNotificationCallback([&](const std::string& name, const auto&) {
        told += name;
        animation.lock()->removeFromParent();
    });
    {
        // Only the scene tree holds the animation after this block, so removing it there destroys
        // it.
        const auto made = engine.root().add(PimObject::create("bone/pet/Fun.pim"));
        made->attachNvlLogic("bye.nvl");
        made->playWithSection("normal");
        animation = made;
    }
    // 20 frames are a third of a second, well past the 0.1 seconds after which "late" would be
    // sent.
    for (int i = 0; i < 20; ++i) engine.frame(1.0 / 60);
    // The proxy is shared, and the callback refers to this test's locals.
    FarmScriptProxy::shared().setScriptNotificationCallback({});
    EXPECT_EQ(told, "bye");
    EXPECT_TRUE(animation.expired());
}

TEST_F(Behaviour, AnAnimationHasItsOwnPaceWhateverItUses) {
    EXPECT_EQ(PimFileContent::parse("rate 12\nuse bone/pet/Fun.pim", "slow.pim")->rate(), 12);
    EXPECT_EQ(PimFileContent::parse("use bone/pet/Eat.pim", "grazes.pim")->rate(), 12);
}
