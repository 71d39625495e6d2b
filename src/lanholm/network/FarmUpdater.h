#pragma once
#include "engine/Node.h"
#include "lanholm/network/PatchList.h"

#include <functional>
#include <memory>

namespace Lanholm {

class App;
class PimObject;
struct HttpAnswer;

// The asset patcher: updates the game's files from the server. It is a node of the progress screen, and ends
// with it.
class FarmUpdater : public engine::Layer {
public:
    enum Result { SUCCESS, NO_LIST, NO_FILE, WRONG_DIGEST, NO_SPACE };
    using Done = std::function<void(int result)>;

    explicit FarmUpdater(App& app)
        : app_(app) {}

    // The optional progress bars show all files and the current one.
    void startUpdate(const std::string& patchBaseURL, Done done, std::shared_ptr<PimObject> totalBar,
                     std::shared_ptr<PimObject> downloadBar, const std::string& list);

private:
    void readList(const HttpAnswer& answer);
    void compare(PatchList list);
    void fetchNext();
    void keep(const PatchList::File& file, const std::string& content);
    void finish();
    template <class F> auto whileHere(F f);

    App& app_;
    Done done_;
    std::string base_;
    std::weak_ptr<PimObject> totalBar_, downloadBar_;
    PatchList list_;
    std::vector<PatchList::File> changed_; // those to fetch
    std::size_t fetched_ = 0;
};

}
