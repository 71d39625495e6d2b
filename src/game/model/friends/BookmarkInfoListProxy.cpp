#include "game/model/friends/BookmarkInfoListProxy.h"

#include "common/isPlainFileName.h"
#include "common/splitIds.h"
#include "game/lib/GameJSON.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"

#include <algorithm>

namespace game {

namespace {

struct BookmarkFile {
    std::string friendId; // the user ids, each encrypted, joined by commas

    template <class R> static constexpr common::Member MEMBERS[] = {common::member<&R::friendId>("friendId")};
};

}

void BookmarkInfoListProxy::loadBookmarkData() {
    const auto stored = readFile();
    if (!stored || !use<FriendInfoListProxy>().isComplete()) return;
    const Ids kept = getMyBmFriendList(*stored);
    if (kept != *stored) saveBookMarkData(kept);
    marks_.insert(kept.begin(), kept.end());
}

void BookmarkInfoListProxy::addBookMarkList(const Id& userId) {
    if (!marks_.insert(userId).second) return;
    Ids stored = readFile().value_or(Ids(marks_.begin(), marks_.end()));
    std::erase(stored, userId);
    stored.push_back(userId);
    saveBookMarkData(stored);
    use<FriendInfoListProxy>().sortFriendList();
}

void BookmarkInfoListProxy::removeBookMarkList(const Id& userId) {
    if (!marks_.erase(userId)) return;
    Ids stored = readFile().value_or(Ids(marks_.begin(), marks_.end()));
    std::erase(stored, userId);
    saveBookMarkData(stored);
    use<FriendInfoListProxy>().sortFriendList();
}

BookmarkInfoListProxy::Ids BookmarkInfoListProxy::getMyBmFriendList(const Ids& stored) const {
    Ids kept = use<FriendInfoListProxy>().getUserIdList();
    std::erase_if(kept, [&](const Id& userId) { return std::ranges::count(stored, userId) == 0; });
    return kept;
}

std::optional<std::string> BookmarkInfoListProxy::fileName() const {
    std::string name = "bookMark_" + use<OwnerInfoProxy>()->userId.text() + ".dat";
    if (!common::isPlainFileName(name)) return std::nullopt;
    return name;
}

std::optional<BookmarkInfoListProxy::Ids> BookmarkInfoListProxy::readFile() const {
    const auto name = fileName();
    const auto file = name ? use<GameJSON>().loadTable<BookmarkFile>(*name) : std::nullopt;
    if (!file) return std::nullopt;
    Ids userIds = common::splitIds(file->friendId);
    for (Id& piece : userIds) piece = game().app().aesCrypt().decrypt(piece.text());
    return userIds;
}

void BookmarkInfoListProxy::saveBookMarkData(const Ids& userIds) const {
    BookmarkFile file;
    for (const Id& userId : userIds)
        file.friendId += (file.friendId.empty() ? "" : ",") + game().app().aesCrypt().encrypt(userId.text());
    if (const auto name = fileName()) use<GameJSON>().saveTable(*name, file);
}

}
