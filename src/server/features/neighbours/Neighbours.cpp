// What the neighbours do to a player. They have no thread and no clock: what is due (an answer to a friend
// request, a help, a theft, a kick, an attack on the wolf, a line in the guestbook, a present) happens within
// the player's next request, by the same endpoints that a game calls (actAs), and reaches the game through
// the outbox. Each neighbour is a text file with a map of the farm (assets/data/server/neighbours/README.md),
// which is laid out at its first visit and renewed at each. One whose account a player has taken over is
// played no longer. The player of a plan is left alone unless it says "neighbours": true.
#include "common/records/types/Farm.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Settings.h"
#include "server/core/Calendar.h"
#include "server/core/Feature.h"
#include "server/features/neighbours/Village.h"
#include "server/features/post/Guestbook.h"
#include "server/features/wolves/Wolf.h"
#include "server/model/Deadlines.h"
#include "server/model/Farm.h"
#include "server/model/Friendship.h"
#include "server/model/Requests.h"

namespace server {

using namespace common;

namespace {

// Times are seconds.
struct NeighbourSettings {
    static constexpr const char* FILE = "neighbours.json";

    int stepPause = 0, answersAfter = 0, kicksAfter = 0, heedsReportAfter = 0, fetchesSheepAfter = 0;
    int robsRipeFor = 0; // the time that the player has to bring in a ripe crop
    int attacksEvery = 0, presentEvery = 0, callEvery = 0, falseAlarmEvery = 0;
    int kicksEveryTheft = 1; // 3: every third one

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::stepPause>("stepPause"),
        member<&R::answersAfter>("answersAfter"),
        member<&R::kicksAfter>("kicksAfter"),
        member<&R::heedsReportAfter>("heedsReportAfter"),
        member<&R::fetchesSheepAfter>("fetchesSheepAfter"),
        member<&R::robsRipeFor>("robsRipeFor"),
        member<&R::attacksEvery>("attacksEvery"),
        member<&R::presentEvery>("presentEvery"),
        member<&R::callEvery>("callEvery"),
        member<&R::falseAlarmEvery>("falseAlarmEvery"),
        member<&R::kicksEveryTheft>("kicksEveryTheft"),
    };
};

// What the neighbours remember of one player.
struct Agenda {
    bool isLeftAlone = false, wasAsked = false;
    std::int64_t steppedAt = 0, helpedAt = 0, robbedAt = 0, wroteAt = 0, gaveAt = 0, calledAt = 0;
    std::int64_t criedWolfAt = 0;
    int thefts = 0;               // by the player, on their farms
    std::optional<Id> spottedPet; // that is about to be kicked

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::isLeftAlone>("isLeftAlone"), member<&R::wasAsked>("wasAsked"),
        member<&R::steppedAt>("steppedAt"),     member<&R::helpedAt>("helpedAt"),
        member<&R::robbedAt>("robbedAt"),       member<&R::wroteAt>("wroteAt"),
        member<&R::gaveAt>("gaveAt"),           member<&R::calledAt>("calledAt"),
        member<&R::criedWolfAt>("criedWolfAt"), member<&R::thefts>("thefts"),
        member<&R::spottedPet>("spottedPet"),
    };
};

}

template <> struct Shelf<Agenda> {
    static constexpr std::string_view KIND = "neighbourAgenda";
    static Id key(const Agenda&) { return {}; }
};

namespace {

Agenda agendaOf(Call& call) { return call.storage.find<Agenda>(call.player).value_or(Agenda()); }

// One round of all that is due.
class Step {
public:
    Step(Call& call, Agenda& agenda)
        : call_(call)
        , agenda_(agenda)
        , settings_(call.settings<NeighbourSettings>())
        , player_(call.player.text()) {}

    void run(bool isLogin);

private:
    void askNewPlayer();
    void answerFriendRequests();
    void kickSpottedPet();
    void heedRequests();
    void heedReport(const RequestInfo& report);
    void heedCall(const RequestInfo& sos);
    void kick(const PetRecord& thief);
    void fetchSheep();
    bool help();
    bool rob();
    bool isGreetedByNews();
    bool callForHelp();
    bool writeLine();
    bool givePresent();
    void onceADay(std::int64_t& doneAt, bool (Step::*act)());

    Call& call_;
    Agenda& agenda_;
    const NeighbourSettings& settings_;
    const std::string player_;
    std::vector<const Neighbour*> friends_; // shuffled
};

void Step::run(bool isLogin) {
    agenda_.steppedAt = call_.now();
    passDay(call_);
    if (isLogin) askNewPlayer();
    answerFriendRequests();
    kickSpottedPet();
    heedRequests();
    fetchSheep();
    if (friends_.empty()) return;

    std::ranges::shuffle(friends_, call_.world.random);
    // Help comes while the player is away: it must not take their own work out of their hands.
    if (isLogin) onceADay(agenda_.helpedAt, &Step::help);
    if (isLogin && call_.now() - agenda_.calledAt >= settings_.callEvery && !isGreetedByNews() &&
        callForHelp())
        agenda_.calledAt = call_.now();
    if (isLogin || farmOnScreenOf(call_, call_.player) == call_.player)
        onceADay(agenda_.robbedAt, &Step::rob);
    onceADay(agenda_.wroteAt, &Step::writeLine);
    if (call_.now() - agenda_.gaveAt >= settings_.presentEvery && givePresent()) agenda_.gaveAt = call_.now();
}

void Step::onceADay(std::int64_t& doneAt, bool (Step::*act)()) {
    if (dayText(doneAt) != dayText(call_.now()) && (this->*act)()) doneAt = call_.now();
}

void Step::askNewPlayer() {
    if (std::exchange(agenda_.wasAsked, true)) return;
    for (const Neighbour& neighbour : call_.world.content.neighbours)
        if (neighbour.asks && neighbourOf(call_, neighbour.user.userId))
            actAs(call_, neighbour.user.userId, "requestSocialFriend.php", {{"friendId", player_}});
}

// Also finds out which neighbours are the player's friends.
void Step::answerFriendRequests() {
    for (const FriendLink& link : call_.storage.all<FriendLink>(call_.player)) {
        const Neighbour* neighbour = neighbourOf(call_, link.friendId);
        if (!neighbour) continue;
        if (link.state == FriendState::ACCEPT) friends_.push_back(neighbour);
        if (link.state != FriendState::REQUEST_SEND || call_.now() - link.since < settings_.answersAfter)
            continue;
        actAs(call_, link.friendId, neighbour->refuses ? "rejectSocialFriend.php" : "acceptSocialFriend.php",
              {{"friendId", player_}});
    }
}

void Step::kickSpottedPet() {
    if (!agenda_.spottedPet) return;
    const auto thief = call_.storage.find<PetRecord>(call_.player, *agenda_.spottedPet);
    if (thief && thief->state == PetState::EAT) {
        if (thief->passFeedStart < settings_.kicksAfter) return;
        if (neighbourOf(call_, thief->currentUserId)) kick(*thief);
    }
    agenda_.spottedPet.reset();
}

void Step::heedRequests() {
    for (const RequestInfo& request : call_.storage.marked<RequestInfo>(player_)) {
        if (!neighbourOf(call_, request.recverId)) continue;
        if (request.requestType.starts_with("report_")) heedReport(request);
        if (request.requestType.starts_with("monster_")) heedCall(request);
    }
}

// The neighbours who were called attack one after the other. An attack that was due in time counts, however
// late this step comes.
void Step::heedCall(const RequestInfo& sos) {
    for (MonsterInstanceInfo& wolf : call_.storage.all<MonsterInstanceInfo>(call_.player)) {
        const int due = settings_.attacksEvery * (1 + static_cast<int>(wolf.attackers().size()));
        const bool wasCalledAgainstIt = sos.passCreatedAt <= wolf.passCreatedAt;
        if (!wasCalledAgainstIt || wolf.hp <= 0 || sos.passCreatedAt < due || due > sos.expiration) continue;
        wolf.passFinishedAt = std::min(wolf.passFinishedAt, -1);
        call_.storage.save(call_.player, wolf);
        attack(call_, sos.recverId, wolf);
    }
}

// Kicks the reported thief after a while, and at the latest when its meal would end.
void Step::heedReport(const RequestInfo& report) {
    const int due = std::min(settings_.heedsReportAfter, report.expiration - 2 * EARLY);
    if (report.passCreatedAt < due) return;
    for (const PetRecord& pet : petsOn(call_, report.recverId))
        if (pet.state == PetState::EAT && RequestType::report(pet) == report.requestType) kick(pet);
}

// The kick was due during the meal, however late this step comes: as long as nobody has seen the meal end, it
// hasn't.
void Step::kick(const PetRecord& thief) {
    auto field = call_.storage.find<FieldRecord>(thief.currentUserId, thief.currentFieldId);
    if (!field || field->state != FieldState::INTERRUPTED) return;
    field->passUpdatedAt = 0;
    call_.storage.save(field->userId, *field);
    if (actAs(call_, field->userId, "kickPet.php", naming(thief)))
        actAs(call_, field->userId, "returnPet.php", naming(thief));
}

void Step::fetchSheep() {
    for (const PetRecord& pet : petsOn(call_, call_.player))
        if (pet.passFeedStart >= settings_.fetchesSheepAfter && neighbourOf(call_, pet.userId))
            actAs(call_, pet.userId, "returnPet.php", naming(pet));
}

bool Step::help() {
    const auto helps = [&](const char* endpoint, const char* idName, const Id& id) {
        return actAs(call_, friends_.back()->user.userId, endpoint,
                     {{"recverId", player_}, {"farmId", std::to_string(FARM_ID)}, {idName, id.text()}});
    };
    for (FieldRecord& field : call_.storage.all<FieldRecord>(call_.player)) {
        settleField(call_, field);
        if (field.state == FieldState::WITHERED && helps("helpFriendCrop.php", "fieldId", field.fieldId))
            return true;
    }
    for (const PetRecord& pet : petsAtHome(call_, call_.player)) {
        const PetType* type = call_.data.typeOf(pet);
        if (!type) continue;
        if (isBaby(pet, *type) ? isHungry(pet, *type) && helps("HelpJJujjuFriendPet.php", "petId", pet.petId)
                               : isDirty(pet, *type) && helps("HelpBathFriendPet.php", "petId", pet.petId))
            return true;
    }
    return false;
}

// Sends a neighbour's sheep to a ripe field of the player. Another neighbour sees it and tells them.
bool Step::rob() {
    auto fields = call_.storage.all<FieldRecord>(call_.player);
    std::erase_if(fields, [&](const FieldRecord& field) {
        return field.state != FieldState::BEARED || field.passUpdatedAt < settings_.robsRipeFor;
    });
    if (fields.empty() || isProtected(call_, call_.player, &NewbieAdvantage::N2)) return false;
    const auto sheep = hungrySheepOf(call_, *friends_.front());
    if (!sheep) return false;
    const auto robs = [&](const FieldRecord& field) {
        Call::Parameters parameters = naming(*sheep);
        parameters.insert({{"fieldUserId", player_}, {"fieldId", field.fieldId.text()}});
        return actAs(call_, sheep->userId, "feedPet.php", parameters);
    };
    if (std::ranges::none_of(fields, robs)) return false;
    if (actAs(call_, sheep->userId, "kickPet.php", naming(*sheep))) return true; // works only on a hot trap

    std::vector<const Neighbour*> witnesses = friends_;
    for (const Neighbour& neighbour : call_.world.content.neighbours) witnesses.push_back(&neighbour);
    for (const Neighbour* witness : witnesses)
        if (neighbourOf(call_, witness->user.userId) &&
            actAs(call_, witness->user.userId, "reportStealPet.php",
                  {{"recverId", player_},
                   {"petUserId", sheep->userId.text()},
                   {"petFarmId", sheep->farmId.text()},
                   {"petId", sheep->petId.text()}}))
            break;
    return true;
}

// Whether a window opens at this login anyway, for a wolf on the player's own farm or the end of a theft.
bool Step::isGreetedByNews() {
    return isWolfDue(call_) || !wolvesOn(call_, call_.player).empty() ||
           std::ranges::any_of(requestsOf(call_, call_.player), [](const RequestInfo& request) {
               return request.has("result_report") || request.has("kicked");
           });
}

bool Step::callForHelp() {
    using enum Neighbour::Wolf;
    const bool isFunnyAgain = call_.now() - agenda_.criedWolfAt >= settings_.falseAlarmEvery;
    const auto caller = std::ranges::find_if(friends_, [&](const Neighbour* neighbour) {
        return neighbour->wolf == PROWLS || (neighbour->wolf == GONE && isFunnyAgain);
    });
    if (caller == friends_.end() || call_.data.monsterTypeList.size() == 0) return false;
    if ((*caller)->wolf == GONE) agenda_.criedWolfAt = call_.now();
    const MonsterInstanceInfo wolf = wolfOf(call_, **caller);
    return actAs(call_, wolf.userId, "sendRequest.php",
                 {{"recverId", player_},
                  {"requestType", RequestType::monster(wolf.monsterType)},
                  {"expiration", std::to_string(wolf.secondsLeft())}});
}

// Writes a line that the guestbook lacks, or else the one that was written longest ago.
bool Step::writeLine() {
    const Neighbour& writer = *friends_.back();
    auto lines = writer.guestbookLines;
    if (lines.empty()) return false;
    std::ranges::shuffle(lines, call_.world.random);
    const auto book = call_.storage.all<GuestbookMessageInfo>(call_.player);
    const auto lastWritten = [&](const std::string& line) {
        return book.rend() - std::find_if(book.rbegin(), book.rend(),
                                          [&](const auto& written) { return written.message == line; });
    };
    return actAs(call_, writer.user.userId, "writeMessage.php",
                 {{"ownerUserId", player_}, {"message", *std::ranges::min_element(lines, {}, lastWritten)}});
}

bool Step::givePresent() {
    const Neighbour& giver = *friends_.front();
    return actAs(call_, giver.user.userId, "sendPresent.php",
                 {{"targetUserId", player_},
                  {"presentId", giver.presentId.text()},
                  {"message", giver.presentMessage}});
}

// These requests only ask how things stand, or how a wolf's raid has ended, so a step may come before them.
// Before any other, it could take away what the player is reaching for.
constexpr std::string_view LOOKS[] = {
    "getOwnerData.php",   "getFriendData.php", "getRecmSocialFriendList.php",
    "getMessageList.php", "getField.php",      "getPet.php",
    "removeMonster.php"};

void step(Call& call, Agenda agenda, bool isLogin = false) {
    if (agenda.isLeftAlone || !call.user(call.player).tutorialDone) return;
    Step(call, agenda).run(isLogin);
    call.storage.save(call.player, agenda);
}

void beforeRequest(Call& call, std::string_view endpoint) {
    if (call.player == 0 || !std::ranges::count(LOOKS, endpoint)) return;
    step(call, agendaOf(call), endpoint == "getOwnerData.php");
}

void afterRequest(Call& call, std::string_view endpoint) {
    if (call.player == 0) return;
    Agenda agenda = agendaOf(call);
    const auto& settings = call.settings<NeighbourSettings>();
    if (endpoint == "feedPet.php" && neighbourOf(call, call.id("fieldUserId"))) {
        if (++agenda.thefts % std::max(settings.kicksEveryTheft, 1) == 0)
            agenda.spottedPet = call.id("petId");
        call.storage.save(call.player, agenda);
    }
    if (call.now() - agenda.steppedAt >= settings.stepPause) step(call, agenda);
}

void beforeVisit(Call& call, const Id& owner) {
    const Neighbour* host = neighbourOf(call, owner);
    if (!host) return;
    layOutLand(call, *host);
    renewFarm(call, *host);
    if (!agendaOf(call).isLeftAlone) plantThief(call, *host);
}

// The player of a plan is left alone, unless it says "neighbours": true.
struct NeighbourPlan {
    bool neighbours = false;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::neighbours>("neighbours")};
};

void prepare(Call& call, const NeighbourPlan& plan) {
    Agenda agenda;
    agenda.isLeftAlone = !plan.neighbours;
    call.storage.save(call.player, agenda);
}

}

extern const Feature NEIGHBOURS{.load = loadSettings<NeighbourSettings>,
                                .onStart = moveNeighboursIn,
                                .beforeVisit = beforeVisit,
                                .beforeRequest = beforeRequest,
                                .afterRequest = afterRequest,
                                .plan = planPart<NeighbourPlan, prepare>()};

}
