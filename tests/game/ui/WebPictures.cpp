/*
 * Counts how often a picture that never arrives is requested, within one run of the game and after
 * a restart. The answers are given by the test in place of the server.
 */
#include "game/ui/WebPictures.h"

#include "Play.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"

TEST(WebPictures, OneThatGotLostIsAskedForAgainAtTheNextStart) {
    Play play;
    const std::string address = play.app.installation().getApiBaseURL() + "notices/lost.png";
    std::atomic<int> asked = 0;
    play.app.network().answerBy(address, [&](const Lanholm::HttpRequest&) {
        ++asked;
        return Lanholm::HttpAnswer{.error = 28};
    });
    // The count goes on over the rounds. The second round adds nothing, because the failure is
    // remembered for the run, and the third makes it 2, because the restart has forgotten it.
    for (const int expected : {1, 1, 2}) {
        if (expected == 2) {
            play.app.restartGame("main");
            play.run("wait 1", "farm");
        }
        play.engine.root().add(play.use<game::WebPictures>().getSpriteWithURL({address}));
        play.wait(1);
        EXPECT_EQ(asked, expected);
    }
}
