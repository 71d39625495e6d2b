/*
 * Tests patches, packs and pictures that are fetched from a server made of a table in memory. Each
 * case fills the table, starts a download, waits for its callback and then compares both the
 * result and the files on disk. A failed download must leave nothing behind, so the listing of the
 * folder matters as much as the result.
 */
#include "NativeTest.h"
#include "common/Digest.h"
#include "lanholm/App.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"
#include "lanholm/network/FarmDownloader.h"
#include "lanholm/network/FarmUpdater.h"

#include <zip.h>

using namespace Lanholm;

namespace {

// An app whose server is a table of files.
class Downloads : public NativeTest {
protected:
    Downloads() {
        app.network().answerBy("patch:", [this](const HttpRequest& request) {
            // 6 is the length of "patch:", and a query is cut off: "patch:packed.xml?2014" looks
            // up "packed.xml". Without a question mark the count is huge and substr takes the
            // rest.
            const auto found = served.find(request.url.substr(6, request.url.find('?') - 6));
            return found == served.end() ? HttpAnswer{"", 404} : HttpAnswer{found->second, 200};
        });
    }

    // What lies in the writable folder, besides the app's own files.
    std::string onDisk() const {
        // A set, because the order in which a directory is walked isn't fixed while the expected
        // text is.
        std::set<std::string> names;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            const std::string name = entry.path().lexically_relative(folder / "home").string();
            if (!entry.is_directory() && name != "device.id" && name != "installation.json")
                names.insert(name);
        }
        std::string all;
        for (const std::string& name : names) all += name + " ";
        return all;
    }

    // Declared before the app, whose answers are read from it, so it is destroyed after the app.
    std::map<std::string, std::string> served;
    App app{{.headless = true}};
};

// The digest comes from the content given here, not from what is served. An entry for "23" thus
// has the right size for a served "22" but the wrong digest.
std::string listed(const std::string& path, const std::string& content, std::size_t size) {
    return "<file path=\"" + path + "\" size=\"" + std::to_string(size) + "\" sha256=\"" +
           common::sha256(content) + "\"/>";
}

std::string packOf(const std::vector<std::pair<std::string, std::string>>& files) {
    zip_source_t* const buffer = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    // Closing the archive gives up its hold on the source; without this extra one the buffer would
    // be gone before it is read below.
    zip_source_keep(buffer);
    zip_t* const archive = zip_open_from_source(buffer, ZIP_TRUNCATE, nullptr);
    for (const auto& [name, content] : files)
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, content.data(), content.size(), 0),
                     ZIP_FL_ENC_UTF_8);
    // Only now are the contents read, from the caller's strings that were added without a copy, so
    // those must live until here.
    zip_close(archive);
    zip_stat_t stat;
    zip_source_stat(buffer, &stat);
    std::string packed(stat.size, '\0');
    zip_source_open(buffer);
    zip_source_read(buffer, packed.data(), packed.size());
    zip_source_close(buffer);
    zip_source_free(buffer);
    return packed;
}

}

TEST_F(Downloads, APatchIsWhatItsListSays) {
    const auto update = [&] {
        std::optional<int> result;
        const auto updater = engine::make<FarmUpdater>(app);
        updater->startUpdate("patch:", [&](int r) { result = r; }, nullptr, nullptr, "packed.xml?2014");
        EXPECT_TRUE(until([&] { return result.has_value(); }));
        return result.value_or(-1);
    };
    // The two paths that lead out of the folder are served as well, so their refusal is due to the
    // list and not to a missing file.
    served = {{"a/one", "1"}, {"two", "22"}, {"../two", "22"}, {"/two", "22"}};
    const std::string good =
        "<packed version=\"7\">" + listed("a/one", "1", 1) + listed("two", "22", 2) + "</packed>";
    struct Case {
        std::string list;
        int result;
        std::string onDisk;
    };
    // The second list lacks its last three characters and so is broken XML; the last two name
    // paths outside the update folder and are refused as lists.
    for (const Case& c : {
             Case{good, FarmUpdater::SUCCESS, "update/a/one update/two "},
             Case{good.substr(0, good.size() - 3), FarmUpdater::NO_LIST, ""},
             Case{"<html>Welcome to our hotel</html>", FarmUpdater::NO_LIST, ""},
             Case{"<packed>" + listed("three", "3", 1) + "</packed>", FarmUpdater::NO_FILE, ""},
             Case{"<packed>" + listed("two", "23", 2) + "</packed>", FarmUpdater::WRONG_DIGEST, ""},
             Case{"<packed>" + listed("../two", "22", 2) + "</packed>", FarmUpdater::NO_LIST, ""},
             Case{"<packed>" + listed("/two", "22", 2) + "</packed>", FarmUpdater::NO_LIST, ""},
         }) {
        served["packed.xml"] = c.list;
        EXPECT_EQ(update(), c.result) << c.list;
        EXPECT_EQ(onDisk(), c.onDisk) << c.list;
        // Each case starts from an empty folder, or files of an earlier one would count as its
        // own.
        std::filesystem::remove_all(folder / "home/update");
    }
    // The version of the one good list; the failed ones after it haven't changed it.
    EXPECT_EQ(app.installation().getCurrentVersion(), "7");

    served["packed.xml"] = good;
    EXPECT_EQ(update(), FarmUpdater::SUCCESS);
    // Now the server has only the list, so any attempt to fetch a listed file would fail.
    served = {{"packed.xml", good}};
    EXPECT_EQ(update(), FarmUpdater::SUCCESS) << "what is there isn't fetched again";
    served["packed.xml"] = "<packed/>";
    EXPECT_EQ(update(), FarmUpdater::SUCCESS);
    EXPECT_EQ(onDisk(), "") << "a patch that was taken back would hide the game's own file";
}

TEST_F(Downloads, APackUnpacksWholeAndInItsFolderOrNotAtAll) {
    // 65 MiB of zeros pack into very little, so only the unpacked size gives this entry away.
    const std::string bomb(65 << 20, '\0');
    const std::string good = packOf({{"fox/main.txt", "hello"}, {"fox/art/fox.svg", "<svg/>"}});
    std::string damaged = good;
    // The local header takes 30 bytes and the name "fox/main.txt" 12, so without extra fields byte
    // 43 is the second of the packed data.
    damaged[43] ^= 1; // within the first file
    // The climbing, absolute and oversized packs begin with a harmless fox/a, which must not stay
    // on disk when the later entry is refused.
    for (const auto& [name, pack, isGood] : {
             std::tuple{"good", good, true},
             std::tuple{"damaged", damaged, false},
             std::tuple{"cut", good.substr(0, good.size() / 2), false},
             std::tuple{"climbing", packOf({{"fox/a", "a"}, {"../../fox", "b"}}), false},
             std::tuple{"absolute", packOf({{"fox/a", "a"}, {"/tmp/lanholm_fox", "b"}}), false},
             std::tuple{"a bomb", packOf({{"fox/a", "a"}, {"fox/bomb", bomb}}), false},
         }) {
        served["fox.zip"] = pack;
        std::optional<bool> result;
        app.downloader().downloadAndUnzip(
            "patch:fox.zip", "update/eventScene", {}, [](auto, auto) {},
            [&](bool success) { result = success; });
        EXPECT_TRUE(until([&] { return result.has_value(); }));
        EXPECT_EQ(result, isGood) << name;
        EXPECT_EQ(onDisk(), isGood ? "update/eventScene/fox/art/fox.svg update/eventScene/fox/main.txt " : "")
            << name;
        std::filesystem::remove_all(folder / "home/update");
    }
}

TEST_F(Downloads, APictureComesFromAfarOrFromTheGamesOwnServer) {
    std::string asked;
    // The prefix covers http and https, so all three addresses would end up here if they were
    // asked for.
    app.network().answerBy("http", [&](const HttpRequest& request) {
        asked += request.url + " ";
        return HttpAnswer{"\xff\xd8\xff", 200};
    });
    const std::string own = app.installation().getApiBaseURL() + "a.png", far = "https://example.com/b.png";
    for (const std::string& address : {own, far, std::string("http://127.0.0.1:631/c.png")}) {
        std::optional<std::string> path;
        app.downloader().getSpriteWithURL(address, "picture", [&](const std::string& p) { path = p; });
        EXPECT_FALSE(path) << "it never answers at once";
        EXPECT_TRUE(until([&] { return path.has_value(); }));
        // An empty path means failure, expected just for the address on this machine that isn't
        // the game's own server.
        EXPECT_EQ(path->empty(), address != own && address != far) << address;
    }
    // The refused address is missing here, so it was turned down before any request was made.
    EXPECT_EQ(asked, own + " " + far + " ");
}

TEST_F(Downloads, ASpoiledPatchDoesNotHideWhereTheNextOneIs) {
    engine.files().write("update/url_info_live.json", "{");
    // A new Installation has to read the broken file itself and still come up with an address.
    EXPECT_NE(Installation(engine.files()).getPatchBaseURL(), "");
}
