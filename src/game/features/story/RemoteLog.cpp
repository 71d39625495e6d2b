/*
 * Sends usage records to the server as one API command whose arguments are JSON texts. A scene's
 * record is built from the player's current level and id, then goes through the general update.
 */
#include "game/features/story/RemoteLog.h"

#include "game/lib/BaseLanholmApiCmd.h"
#include "game/model/player/OwnerInfoProxy.h"

#include <nlohmann/json.hpp>

namespace game {

void RemoteLog::update(const std::string& collection, const std::string& criteria,
                       const std::string& newObject, const std::string& options, Done done) const {
    BaseLanholmApiCmd command("recordRemoteLog.php", {{"__COLLECTION_NAME__", collection},
                                                      {"__COMMAND_TYPE__", "updateCmd"},
                                                      {"__CRITERIA__", criteria},
                                                      {"__NEW_OBJECT__", newObject},
                                                      {"__OPTIONS__", options}});
    command.sendsLoginKey = command.appliesAnswer = command.appliesReloadInfo = command.reportsErrors = false;
    runCmd(command, std::move(done));
}

void RemoteLog::logEventScene(const std::string& eventSceneName, SceneStatus status) const {
    using Json = nlohmann::json;
    // Indexed by the value of SceneStatus, so the order must match the enum: SKIP is 1 and gives
    // "skip". A new status needs its name at the same place.
    constexpr const char* STATUS_NAMES[] = {"seen", "skip", "downloadCanceled"};
    const auto& owner = use<OwnerInfoProxy>();
    const Json event = {{"date", "__GET_DB_DATE_NOW__"}, // the server fills it in
                        {"userLevel", owner->level},
                        {"eventSceneName", eventSceneName},
                        {"status", STATUS_NAMES[static_cast<int>(status)]}};
    // The upsert creates the player's document with the first scene, and later ones are appended
    // to its "list". With "w" at 0 no acknowledgement of the write is asked for.
    update("eventSceneStats", Json{{"userId", common::write(owner->userId)}}.dump(),
           Json{{"$push", {{"list", event}}}}.dump(), R"({"upsert":true,"w":0})");
}

}
