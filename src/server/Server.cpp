/*
 * Turns a request into an answer. answer() takes the name from the path, decodes the parameters
 * and tries the fixed answers of answerPlain(); other .php names go to run(), which finds the
 * endpoint, establishes who asks and carries it out in one storage transaction. Both expect
 * answer() to hold mutex_, which guards the world and the faults. A Refusal thrown on the way
 * becomes an error answer in run(), while damage, a full disk and other failures are caught in
 * answer(), after the transaction has been unwound.
 */
#include "server/Server.h"

#include "common/Digest.h"
#include "common/Log.h"
#include "common/Url.h"
#include "server/core/Feature.h"
#include "server/features/accounts/Account.h"
#include "server/model/Farm.h"
#include "server/model/Plan.h"

#include <sstream>

namespace server {

using namespace common;

namespace {

// NOT_FOUND also serves as a signal: answerPlain() returns it for a name it doesn't know, and
// answer() then looks for an endpoint.
constexpr int NOT_FOUND = 404, MAINTENANCE = 503, DISK_FULL = 507, NEW_VERSION = 605;

CipherKeys keysIn(const std::filesystem::path& folder) {
    const std::filesystem::path file = folder / "keys";
    if (const auto keys = CipherKeys::load(file)) return *keys;
    // New keys are made only when there is no file at all. One that exists but doesn't load stops
    // the start and isn't overwritten.
    if (std::filesystem::exists(file))
        throw std::runtime_error(
            file.string() + " can't be read. Move it away to have new keys made; no farm depends on them.");
    const CipherKeys keys = CipherKeys::random();
    keys.save(file);
    return keys;
}

// The name of a request in the log.
std::string shown(const std::string& name) { return inOneLine(name.substr(0, 60)); }

// Sets its members on top of what the answer already holds, so the reloadInfo and serial of
// addNews() go out together with the error.
std::string errorText(const Refusal& refusal, AnswerBuilder&& answer = {}) {
    answer.set("state", "error");
    answer.set("error", refusal.error);
    if (refusal.code) answer.set("code", *refusal.code);
    if (refusal.denied) answer.set(refusal.denied, false);
    return answer.text();
}

// By its number the game knows the later of two answers that cross on their way.
void number(AnswerBuilder& answer, Storage& storage) { answer.set("serial", storage.nextId("answer")); }

void fulfil(Call& call, const Endpoint& endpoint) {
    call.answer.set("state", "ok");
    for (const Feature* feature : features())
        if (feature->beforeRequest) feature->beforeRequest(call, endpoint.name);
    endpoint.run(call);
    for (const Feature* feature : features())
        if (feature->afterRequest) feature->afterRequest(call, endpoint.name);
    // Comes after the hooks, so that items they changed through this call are told as well.
    call.items.addChangesTo(call.answer);
    number(call.answer, call.storage);
}

// Adds to a refusal how things really stand, once the request has been undone. What others have changed is
// told only to a sender whose login key was checked.
void addNews(AnswerBuilder& answer, const Id& sender, const Call& refused) {
    // A fresh Call, because the answer of the refused one may tell of changes that have been
    // undone.
    Call news(refused.world, {});
    if (sender != 0) news.setPlayer(sender);
    for (const auto& tell : refused.ifRefused) tell(news);
    for (const Feature* feature : features())
        if (feature->afterRefusal && sender != 0) feature->afterRefusal(news);
    // Without news the refusal goes out with no reloadInfo and uses up no serial number.
    if (news.answer.empty()) return;
    answer.set("reloadInfo", news.answer);
    number(answer, news.storage);
}

// With a login key, the key decides who the player is and the named member must agree: the key of
// 1001 sent with userId 1002 is refused. Without one, the member alone names the player, whose
// account must exist and not be removed. An endpoint that asks for neither runs with no player
// set.
void identifyPlayer(Call& call, const Endpoint& endpoint) {
    if (endpoint.needsLoginKey) call.setPlayer(ownerOf(call, call.text("loginKey")));
    if (endpoint.player.empty()) return;
    const Id named = call.id(endpoint.player);
    if (endpoint.needsLoginKey) {
        if (named != call.player) throw Refusal{INVALID_LOGIN_KEY};
        return;
    }
    const auto account = call.storage.find<AccountRecord>(named);
    if (!account || isRemoved(*account)) throw Refusal{USER_NOT_REGISTERED};
    if (!endpoint.servesBlocked) checkMayPlay(call, *account);
    call.setPlayer(named);
}

}

// Members are initialised in the order of their declaration in Server.h. The folder lock comes
// before the keys and the database, so a second server on the same folder stops before it touches
// either.
Server::Server(const Options& options)
    : folderLock_(options.dataFolder, "a server is already running on " + options.dataFolder.string())
    , clock_(options.clock ? *options.clock : ownClock_)
    , keys_(keysIn(options.dataFolder))
    , world_(new World{Storage(options.dataFolder / "farms.db"), loadContent(options.contentFolder),
                       keys_.fieldCipher(), keys_}) {
    // Seeded before startFeatures(), so that whatever the start hooks draw is repeatable too.
    if (options.seed) world_->random.seed(*options.seed);
    for (const std::string& mistake : world_->content.mistakes) log("content: " + mistake);
    // Done before the start hooks can change anything.
    if (world_->storage.counter(LAST_PLAYER) != 0) keepSoundCopy();
    startFeatures();
}

Server::~Server() = default;

void Server::keepSoundCopy() {
    const std::lock_guard lock(mutex_);
    try {
        world_->storage.keepSoundCopy();
    } catch (const Damaged& damage) {
        log("server: " + world_->storage.explain(damage));
    } catch (const std::exception& error) {
        log(std::string("server: no copy of the database: ") + error.what());
    }
}

bool Server::knows(const Login& login) try {
    const std::lock_guard lock(mutex_);
    const auto account = world_->storage.find<AccountRecord>(login.userId);
    // The account holds the SHA-256 of the secret key, so the given key is hashed before the
    // comparison.
    return account && account->secretKey == sha256(login.secretKey);
} catch (const Damaged&) {
    return true; // the login itself will report the damage
}

std::optional<Server::Login> Server::recoverLastLogin() try {
    const std::lock_guard lock(mutex_);
    Storage::Transaction transaction(world_->storage, clock_);
    const Id userId = world_->storage.counter(LAST_PLAYER);
    auto account = world_->storage.find<AccountRecord>(userId);
    if (!account) return std::nullopt;
    // The readable key has to be returned from here, since the account keeps only its hash. If
    // anything throws before the commit, the old key stays in force.
    const std::string secretKey = renewSecretKey(*account);
    world_->storage.save(userId, *account);
    transaction.commit();
    return Login{userId, secretKey};
} catch (const Damaged& damage) {
    throw std::runtime_error(world_->storage.explain(damage));
}

// All hooks share one transaction: if one throws, nothing of the others is kept and the
// constructor fails. The call has neither a player nor parameters. No lock is taken, as only the
// constructor calls this.
void Server::startFeatures() {
    Storage::Transaction transaction(world_->storage, clock_);
    Call call(*world_, {});
    for (const Feature* feature : features())
        if (feature->onStart) feature->onStart(call);
    transaction.commit();
}

void Server::setPlan(const std::string& textOrFile) {
    const std::lock_guard lock(mutex_);
    const std::string plan = readPlan(textOrFile);
    // A trial that is rolled back shows mistakes to the caller, and not later to the game.
    const Storage::Transaction trial(world_->storage, clock_);
    Call call(*world_, {});
    call.setPlayer("trial");
    call.storage.save(call.player, UserRecord{.userId = call.player});
    applyPlan(call, plan);
    // Reached only when the plan could be applied, so a mistaken one leaves the earlier plan in
    // place. It is kept in memory, where the rollback of the trial doesn't touch it.
    world_->nextPlan = plan;
}

std::int64_t Server::itemCount(const Id& userId, const Id& itemTypeId) {
    const std::lock_guard lock(mutex_);
    return world_->storage.find<ItemRecord>(userId, itemTypeId).value_or(ItemRecord()).num;
}

void Server::setFaults(const Faults& faults) {
    const std::lock_guard lock(mutex_);
    // Replaces the whole set: "fault delay 2" after "fault damaged" leaves only the delay.
    faults_ = faults;
}

// The parameters of a request; none when it is too long or can't be decrypted.
Server::Form Server::read(const std::string& text) const {
    if (text.size() > LONGEST_REQUEST) return {};
    Form form{readQuery(text)};
    const auto encrypted = form.parameters.find("p");
    // Without "p" the plain parameters come back with isEncrypted false. That is enough for
    // answerPlain(), but answer() gives an endpoint request 400.
    if (encrypted == form.parameters.end()) return form;
    const auto query = keys_.requestCipher().decrypt(encrypted->second);
    return query ? Form{readQuery(*query), true} : Form{};
}

Response Server::answer(const Request& request) {
    // "/bathPet.php" becomes "bathPet.php". For an empty path or one of slashes only,
    // find_first_not_of() gives npos; min() cuts it to the size, so substr() returns an empty name
    // and doesn't throw.
    const std::string name =
        request.path.substr(std::min(request.path.find_first_not_of('/'), request.path.size()));
    const std::string& text = request.body.empty() ? request.query : request.body;
    Form form = read(text); // outside the lock: a long request takes up to 0.2 s
    const std::lock_guard lock(mutex_);
    Response response;
    try {
        response = answerPlain(name, form);
        // The 404 may be an injected fault, hence the look at faults_.status: without it the
        // request would be carried out after all.
        if (response.status == NOT_FOUND && faults_.status == 0 && name.ends_with(".php"))
            response =
                form.isEncrypted ? Response{200, run(name, std::move(form.parameters))} : Response{400, ""};
    } catch (const Damaged& damage) {
        log("server: " + world_->storage.explain(damage));
        response = {200, errorText({DAMAGED_RECORD})};
    } catch (const DiskFull& full) {
        log(std::string("server: ") + full.what());
        response = {DISK_FULL, ""};
    } catch (const std::exception& error) {
        log("server: " + shown(name) + " failed: " + error.what());
        response = {500, ""};
    }
    // The listener does the waiting, after this has returned and released the lock, so a delay
    // doesn't hold up other requests.
    response.delay = faults_.delay;
    response.cutOff = faults_.cutOff;
    // Half of {"state":"ok"}, 14 characters, is {"state, which no longer parses.
    if (faults_.damaged) response.body = response.body.substr(0, response.body.size() / 2);
    return response;
}

// The unencrypted requests: those of the start-up, for scenes and for the pictures of notices.
Response Server::answerPlain(const std::string& name, const Form& form) const {
    // Injected statuses come before all names, so they also keep answer() from running an
    // endpoint.
    if (faults_.status == MAINTENANCE) return {MAINTENANCE, R"({"state":"ok","url":""})"};
    if (faults_.status == NEW_VERSION)
        return {NEW_VERSION, R"({"state":"ok","url":{"ios":"","google":"","naver":""}})"};
    if (faults_.status != 0) return {faults_.status, ""};
    if (name == "isTester.php") {
        const auto userId = form.parameters.find("userId");
        const bool isTester =
            userId != form.parameters.end() && std::ranges::count(world_->testers, Id(userId->second)) > 0;
        return {200, isTester ? R"({"state":"ok","isTester":1})" : R"({"state":"ok","isTester":0})"};
    }
    if (name == "playable.php") return {200, R"({"state":"ok"})"};
    // The game brings its files along, so there are no patches to fetch.
    if (name == "checkUpdate.php") return {200, R"({"state":"ok","check":true})"};
    if (name == "packed.xml") return {200, "<packed/>"};
    if (name == "metadata/metadata_ja.md5") return {200, world_->content.digest};
    if (name == "metadata/metadata_ja.gz") return {200, world_->content.packed};
    for (const auto& [file, pack] : world_->content.scenePacks)
        if (name == "eventScene/" + file) return {200, pack};
    for (const auto& [file, picture] : world_->content.noticePictures)
        if (name == "notices/" + file) return {200, picture};
    return {NOT_FOUND, ""};
}

std::string Server::run(const std::string& name, std::map<std::string, std::string, std::less<>> parameters) {
    const Endpoint* endpoint = findEndpoint(name);
    if (!endpoint) {
        log("server: unknown endpoint " + shown(name));
        // Answered before a transaction is opened, so an unknown name costs no write.
        return errorText({UNUSED_ENDPOINT});
    }
    Storage::Transaction transaction(world_->storage, clock_);
    Call call(*world_, std::move(parameters));
    Id sender; // once their login key has been checked
    try {
        identifyPlayer(call, *endpoint);
        if (endpoint->needsLoginKey) sender = call.player;
        // Undoes only the request when it is refused and leaves the outer transaction open, so
        // that addNews() sees the records as they were before and can still write.
        call.storage.allOrNothing([&] { fulfil(call, *endpoint); });
        transaction.commit();
        return call.answer.text();
    } catch (const Refusal& refusal) {
        const std::string detail = refusal.detail;
        log("server: " + name + " refused: " + refusal.error + (detail.empty() ? "" : " (" + detail + ')'));
        AnswerBuilder answer;
        addNews(answer, sender, call);
        // Keeps the serial number drawn by addNews() and whatever the afterRefusal hooks wrote;
        // the refused changes are already undone.
        if (sender != 0) transaction.commit();
        return errorText(refusal, std::move(answer));
    }
}

// For "account 1001 block 3600", what is "account", which is "1001", and the stream still holds
// "block 3600" for the command to read. The methods called from here lock mutex_ themselves; it
// isn't recursive, so it must not be held at this point.
bool Server::command(const std::string& line) {
    std::istringstream words(line);
    std::string what, which;
    words >> what >> which;
    if (what == "clock") {
        // strtod() accepts the sign in "+3600" and gives 0 for text that is no number, which the
        // next line refuses.
        const double seconds = std::strtod(which.c_str(), nullptr);
        if (!std::isfinite(seconds) || seconds <= 0) return false;
        clock_.advance(seconds);
        return true;
    }
    if (what == "plan") {
        // Reading by words has split the JSON at its first space: {"a": 1} arrives as {"a": and
        // the rest, which are joined again with the space kept.
        setPlan(which + std::string(std::istreambuf_iterator<char>(words), {}));
        return true;
    }
    if (what == "status") return setStatus(std::atoi(which.c_str()));
    if (what == "fault") return setFault(which, words);
    return runCommand(what, which, words);
}

bool Server::runCommand(const std::string& name, const Id& player, std::istream& words) {
    const Command* command = findCommand(name);
    if (!command) return false;
    const std::lock_guard lock(mutex_);
    Storage::Transaction transaction(world_->storage, clock_);
    Call call(*world_, {});
    call.setPlayer(player);
    // The command runs only for a player with a record. If it returns false, the missing commit
    // undoes what it had changed.
    if (!call.storage.find<UserRecord>(player) || !command->run(call, words)) return false;
    transaction.commit();
    return true;
}

bool Server::setStatus(int status) {
    if (status < 200 || status >= 700) return false;
    // 200 stands for no fault. As setFaults() replaces everything, "status 200" also ends a delay
    // or a cut-off.
    setFaults({.status = status == 200 ? 0 : status});
    return true;
}

bool Server::setFault(const std::string& kind, std::istream& words) {
    Faults faults;
    if (kind == "cutOff")
        faults.cutOff = true;
    else if (kind == "damaged")
        faults.damaged = true;
    else if (kind == "delay")
        words >> faults.delay;
    else if (kind != "none")
        return false;
    // "none" arrives here with untouched defaults and so clears all faults, an injected status
    // included. An unknown kind has returned before and changes nothing.
    setFaults(faults);
    return !words.fail();
}

}
