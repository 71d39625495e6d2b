/*
 * Checks how players in one room keep each other's farms up to date through FarmSocket. Outgoing
 * changes are caught as text by sendString, and incoming ones are fed to onRecvString as if the
 * room had sent them. From there they reach the lists of decorations, requests and pets, which the
 * tests read back. roomId has to be set first, since it goes into each offer and decides which
 * messages count.
 */
#include "Play.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/farm/CurrentFarmGuestListProxy.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmSocket.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/pets/PetLists.h"

using namespace game;

TEST(Room, OffersGoOutAsTextAndOnlyThoseOfOthersInThisRoomAreApplied) {
    Play play(R"({"decos": [{"decoId": 12, "decoTypeId": 41, "x": 2, "y": 5}]})");
    auto& socket = play.use<FarmSocket>();
    const auto& decos = play.use<CurrentDecoListProxy>();
    const std::string me = play.account.userId.text(), id = decos.getList().front().decoId.text();
    std::string sent;
    socket.roomId = 7;
    socket.sendString = [&](const std::string& text) { sent += text; };
    // Of the removed decoration only the id goes out. Its x is given here to show that it is left
    // behind.
    const Answer removal = *Answer::decode(R"({"state": "ok", "removedDecos": [{"decoId": 12, "x": 2}]})");
    play.outside.send(CommandLauncher::ACCEPTED, removal);
    EXPECT_EQ(sent,
              "sendToRoom#roomId=7&actorUserId=" + me + R"(&action="remove"&dataType="deco"&decoId=12)");

    // The first message comes from another room and the second from the player, so x stays 2. Only
    // the third is applied.
    const struct {
        std::string from;
        int x;
    } moves[] = {
        {"roomId=8&actorUserId=9", 2}, {"roomId=7&actorUserId=" + me, 2}, {"roomId=7&actorUserId=9", 3}};
    for (const auto& [from, x] : moves) {
        socket.onRecvString("sendToRoom#" + from + R"(&dataType="deco"&action="update"&x=3&y=no&decoId=)" +
                            id);
        EXPECT_EQ(decos.find(id)->x, x) << from;
        // y=no isn't a number, so y keeps its 5 even in the message whose x is applied.
        EXPECT_EQ(decos.find(id)->y, 5);
    }
    socket.onRecvString(R"(sendToRoom#roomId=7&actorUserId=9&dataType="deco"&action="remove"&decoId=)" + id);
    EXPECT_EQ(decos.getListN(), 0);
}

TEST(Room, BringsRequestsAndTheHelpersOfPets) {
    Play play(R"({"pets": [{}], "others": [{}]})");
    const std::string me = play.account.userId.text();
    auto& socket = play.use<FarmSocket>();
    socket.roomId = 7;
    const auto receive = [&](const std::string& members) {
        socket.onRecvString("sendToRoom#roomId=7&actorUserId=501&" + members);
    };

    const std::string request = R"(dataType="request"&senderId=501&requestType="monster_1"&recverId=)" + me;
    const auto& requests = play.use<CurrentUserRequestListProxy>();
    receive(request + R"(&action="update")");
    EXPECT_TRUE(requests.hasRequest(play.account.userId, "monster_1"));
    receive(request + R"(&action="remove")");
    EXPECT_EQ(requests.getListN(), 0);

    const PetRecord pet = play.use<CurrentPetListProxy>().getList().front();
    // A helper named in a pet's update has to appear among the guests, which takes a moment, hence
    // the wait before looking.
    receive(R"(dataType="pet"&action="update"&helpFriendUserId=501&farmId=1&userId=)" + me +
            "&petId=" + pet.petId.text());
    play.run("wait 1");
    EXPECT_TRUE(play.use<CurrentFarmGuestListProxy>().getGuestInfo(501));
}
