/*
 * Brings the static game data up to date in steps, each started by the callback of the one before:
 * fetch the digest, use the cached file if it matches or else download a new one, unpack it on the
 * worker, then install it and call `done`. The callback waits in done_ meanwhile, and whichever
 * answer is installed first takes it. Failures on the way end in a notice, leaving the installed
 * data as it was.
 */
#include "game/model/LoadEnvironmentDataCmd.h"

#include "common/Compression.h"
#include "common/Digest.h"
#include "common/Json.h"
#include "common/Log.h"
#include "common/TextReader.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/Config.h"
#include "game/lib/GameTimer.h"
#include "game/lib/ServerConnection.h"
#include "game/lib/patchStamp.h"
#include "game/model/EnvironmentData.h"
#include "lanholm/App.h"
#include "lanholm/Installation.h"
#include "lanholm/Worker.h"
#include "lanholm/network/AsyncURL.h"

#include <nlohmann/json.hpp>

namespace game {

using common::StaticData;

namespace {

// 64 * 1,048,576 = 67,108,864 bytes. It is given to the download, so it concerns the packed
// document, not the unpacked text.
constexpr std::size_t LARGEST_DOCUMENT = 64 << 20;

// Null when it is damaged.
std::shared_ptr<StaticData> unpack(const std::string& packed) {
    // This runs on the worker, so it must work on its argument alone and leave the game's modules
    // untouched. JSON that isn't an object counts as damaged too.
    const auto text = common::decompress(packed);
    if (!text) return nullptr;
    const auto document = common::parseJson(*text);
    return document.is_object() ? std::make_shared<StaticData>(document) : nullptr;
}

}

std::string LoadEnvironmentDataCmd::fileName(const char* ending) const {
    // The language is part of the name, so each language has its own cached file and a change of
    // language can't pick up the other's data.
    return "metadata_" + use<Config>().currentLanguage + ending;
}

std::string LoadEnvironmentDataCmd::urlOf(const char* ending) const {
    return game().app().installation().getPatchBaseURL() + "metadata/" + fileName(ending) + '?' +
           patchStamp(use<GameTimer>().now());
}

void LoadEnvironmentDataCmd::run(std::function<void()> done) {
    done_ = std::move(done);
    game().app().network().HTTPQueryAsync(
        urlOf(".md5"), game().whileRunning([this](const Lanholm::HttpAnswer& digest) {
            if (digest.error || digest.status != ServerConnection::OK) return fail(digest.status);
            const auto copy = engine::Engine::get().files().read(fileName(".gz"));
            // Trimmed because white space around the digest, such as a final newline, would make
            // each comparison fail and force a download every time.
            const std::string expected(common::trimmed(digest.body));
            if (copy && common::md5(*copy) == expected)
                fill(*copy);
            else
                download(expected);
        }));
}

void LoadEnvironmentDataCmd::download(const std::string& digest) {
    game().app().network().download(urlOf(".gz"), LARGEST_DOCUMENT, nullptr,
                                    game().whileRunning([this, digest](const Lanholm::HttpAnswer& document) {
                                        // The body must match the digest fetched earlier. If only
                                        // that check fails, the status that is logged and sent is
                                        // still OK.
                                        if (document.error || document.status != ServerConnection::OK ||
                                            common::md5(document.body) != digest)
                                            return fail(document.status);
                                        // Written only after the check, so a body with the wrong
                                        // digest never replaces the cached file.
                                        engine::Engine::get().files().write(fileName(".gz"), document.body);
                                        fill(document.body);
                                    }));
}

void LoadEnvironmentDataCmd::fill(const std::string& packed) {
    game().app().worker().run([packed] { return unpack(packed); },
                              game().whileRunning([this](const std::shared_ptr<StaticData>& data) {
                                  if (!data) return send(ServerConnection::JSON_DECODE_ERROR);
                                  // The answer to a request that was repeated meanwhile isn't used: others
                                  // keep pointers to the rows, and the player has logged in.
                                  const auto done = std::exchange(done_, nullptr);
                                  // If run was called twice before an answer came, the first
                                  // document takes the second call's `done`, and the second
                                  // document finds null and stops here.
                                  if (!done) return;
                                  // The cast limits the assignment to the StaticData part of
                                  // EnvironmentData.
                                  static_cast<StaticData&>(use<EnvironmentData>()) = std::move(*data);
                                  // Data and flag are both set before done(), which may therefore
                                  // use them; COMPLETE follows when done() has returned.
                                  loadComplete_ = true;
                                  done();
                                  send(COMPLETE);
                              }));
}

void LoadEnvironmentDataCmd::fail(int status) {
    common::log("no game data: status " + std::to_string(status));
    send(ServerConnection::NETWORK_ERROR, status);
}

}
