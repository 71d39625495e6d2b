/*
 * Hands out a node at once and fills it as soon as its picture is there. A request is tried first
 * against the portraits shipped with the game, then against pictures in use and files kept on the
 * device, and only then is it downloaded behind a spinning sprite. One file name, made from the
 * address, is the key to the waiting callbacks, the pictures in use and the failures, so all three
 * have to be asked with the same name.
 */
#include "game/ui/WebPictures.h"

#include "common/Digest.h"
#include "common/isPlainFileName.h"
#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Sprite.h"
#include "lanholm/App.h"
#include "lanholm/network/FarmDownloader.h"

namespace game {

using engine::Sprite;

namespace {

constexpr float SECONDS_A_TURN = 2;

const engine::Files& files() { return engine::Engine::get().files(); }

// The digest of the address and the first letters of its file name.
std::string cacheFileOf(const std::string& address) {
    // Slashes at the end, folders and the ending go: "a/b/portrait.big.png/" becomes
    // "portrait.big", of which "portra" is used.
    std::string name = address.substr(0, address.find_last_not_of('/') + 1);
    name.erase(0, name.rfind('/') + 1);
    name = name.substr(0, name.rfind('.'));
    // A run of dots shrinks to one: "a..b" becomes "a.b".
    name.erase(std::unique(name.begin(), name.end(), [](char a, char b) { return a == '.' && b == '.'; }),
               name.end());
    return common::md5(address) + name.substr(0, 6);
}

// The neighbours who come with the game have their portraits on the device: their address is a file name.
engine::PicturePtr shipped(const std::string& address) {
    // The test for a plain name comes first, so an address with folders is never looked up among
    // the shipped files.
    const bool isThere = common::isPlainFileName(address) && engine::pictures().exists("npc/" + address);
    return isThere ? engine::pictures().get("npc/" + address) : nullptr;
}

void place(engine::Node& node, const engine::PicturePtr& picture, const std::string& fallback) {
    // This takes away the spinner too. With neither picture nor fallback the node stays empty.
    node.removeAllChildren();
    if (!picture && fallback.empty()) return;
    const auto sprite = node.add(engine::make<Sprite>(picture ? picture : engine::pictures().get(fallback)));
    sprite->setSize(node.size());
    sprite->setPosition(node.box().center());
}

}

// A picture that is on screen serves all who show it: a list may have one portrait in many rows.
engine::PicturePtr WebPictures::cached(const std::string& file) {
    // The pointer is weak, so the map doesn't keep a picture in memory that nobody shows. Its
    // entry stays and is filled again from the file.
    std::weak_ptr<const engine::Picture>& known = onScreen_[file];
    engine::PicturePtr picture = known.lock();
    const auto path = picture ? std::nullopt : files().writablePath(file);
    if (path) known = picture = engine::pictures().fromFile(path->string());
    return picture;
}

engine::NodePtr WebPictures::getSpriteWithURL(Request request) {
    const auto node = engine::make<engine::Node>(engine::Node::Placing::ANCHOR, request.size);
    if (const auto portrait = shipped(request.address)) {
        place(*node, portrait, request.fallback);
        return node;
    }
    const std::string file = cacheFileOf(request.address);
    // A request with an empty part is never downloaded; it gets the fallback, if it has one.
    const bool isComplete = !request.address.empty() && !request.loading.empty() && !request.fallback.empty();
    const auto kept = isComplete ? cached(file) : nullptr;
    if (kept || !isComplete || missed_.contains(file)) {
        place(*node, kept, request.fallback);
        return node;
    }
    const auto spinner = node->add(engine::make<Sprite>(request.loading));
    spinner->setPosition(node->box().center());
    spinner->run(action::repeatAction(action::rotateBy(360, SECONDS_A_TURN)));
    // The callback holds the node weakly, so a row that is thrown away meanwhile isn't kept alive
    // by its download.
    download(request.address, file, [this, weak = std::weak_ptr(node), file, request] {
        const auto waiting = weak.lock();
        if (!waiting || !waiting->onStage()) return;
        const auto picture = cached(file);
        // No readable file after the download means failure. Later requests for it then go
        // straight to the fallback.
        if (!picture) missed_.insert(file);
        place(*waiting, picture, request.fallback);
        if (request.onDownloaded) request.onDownloaded();
    });
    return node;
}

// All who wait for one picture share its download.
void WebPictures::download(const std::string& address, const std::string& file, std::function<void()> done) {
    auto& waiting = waiting_[file];
    waiting.push_back(std::move(done));
    if (waiting.size() > 1) return;
    game().app().downloader().getSpriteWithURL(address, file,
                                               game().whileRunning([this, file](const std::string&) {
                                                   // The list leaves the map before its callbacks run.
                                                   // One that asks for the same file again thus starts
                                                   // a new list and doesn't change the one being
                                                   // walked.
                                                   const auto ended = waiting_.extract(file);
                                                   for (const auto& each : ended.mapped()) each();
                                               }));
}

}
