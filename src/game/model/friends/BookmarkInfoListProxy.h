#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"

#include <optional>
#include <set>

namespace game {

// The friends that the player has marked to stand first in the friend list. The marks are kept on the device,
// encrypted, in a file for each player.
class BookmarkInfoListProxy : public Module {
public:
    using Module::Module;

    // Adds the file's marks, and drops from the file those who are friends no longer.
    void loadBookmarkData();
    void addBookMarkList(const common::Id& userId);
    void removeBookMarkList(const common::Id& userId);

    bool isBookMark(const common::Id& userId) const { return marks_.contains(userId); }
    const std::set<common::Id>& getInfoList() const { return marks_; }

private:
    using Ids = std::vector<common::Id>;

    std::optional<std::string> fileName() const;
    std::optional<Ids> readFile() const;
    void saveBookMarkData(const Ids& userIds) const;
    Ids getMyBmFriendList(const Ids& stored) const;

    std::set<common::Id> marks_;
};

}
