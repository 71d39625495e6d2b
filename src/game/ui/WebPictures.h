#pragma once
#include "engine/Node.h"
#include "engine/Pictures.h"
#include "game/lib/Module.h"

#include <map>
#include <set>

namespace game {

// Pictures that live on the web, such as the players' portraits. Each is downloaded once and kept on the
// device. One that couldn't be had is asked for again when the game starts anew.
class WebPictures : public Module {
public:
    using Module::Module;

    struct Request {
        std::string address;
        engine::Size size{100, 100};            // the picture is stretched to it
        std::string loading = "UI/loading.png"; // spins meanwhile
        std::string fallback = "UI/nobody.png";
        std::function<void()> onDownloaded = nullptr; // only after a download that the node has waited for
    };

    // A node, anchored in its middle, that shows the picture now or later.
    engine::NodePtr getSpriteWithURL(Request request);

private:
    engine::PicturePtr cached(const std::string& file);
    void download(const std::string& address, const std::string& file, std::function<void()> done);

    std::map<std::string, std::vector<std::function<void()>>> waiting_; // by file
    std::map<std::string, std::weak_ptr<const engine::Picture>> onScreen_;
    std::set<std::string> missed_; // files that couldn't be downloaded
};

}
