/*
 * Checks how files are written, patched and confined, in a temporary folder that holds shipped
 * assets beside a writable home. Writes go to the home, where anything under "update/" takes
 * precedence over the asset of the same name. The fixture names its folder after the process, so
 * that parallel runs don't meet, and removes it afterwards.
 */
#include "engine/Files.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sys/syscall.h>

namespace fs = std::filesystem;
using engine::Files;

namespace {

struct FilesTest : testing::Test {
    fs::path folder = fs::temp_directory_path() / ("files-" + std::to_string(getpid()));
    Files files{folder / "assets", folder / "home"};

    FilesTest() {
        put("assets/art/a.svg", "shipped");
        put("secret", "outside");
    }
    ~FilesTest() override { fs::remove_all(folder); }
    void put(const fs::path& name, const char* content) {
        fs::create_directories((folder / name).parent_path());
        std::ofstream(folder / name) << content;
    }
};

}

// No test can cut the power, so this program notes what it asks the disk to keep.
static std::vector<fs::path> synced;
// Defined in the program itself, this is linked in place of the C library's fsync. It looks up the
// descriptor's file name, then makes the real system call, so errors still reach the caller.
extern "C" int fsync(int descriptor) {
    synced.push_back(fs::read_symlink("/proc/self/fd/" + std::to_string(descriptor)).filename());
    return static_cast<int>(syscall(SYS_fsync, descriptor));
}

TEST_F(FilesTest, ContentAndNameReachTheDisk) {
    synced.clear();
    files.write("a", "text");
    // The order counts: the content must be on the disk before the file gets its final name, and
    // syncing the folder then makes that name last.
    EXPECT_EQ(synced, (std::vector<fs::path>{"a.part", "home"}));
}

TEST_F(FilesTest, PatchesComeFirst) {
    EXPECT_EQ(files.readShipped("./art/a.svg"), "shipped");
    EXPECT_EQ(files.readShipped("art/b.svg"), std::nullopt);
    ASSERT_TRUE(files.write("update/art/a.svg", "patched"));
    ASSERT_TRUE(files.write("update/art/b.svg", "new"));
    EXPECT_EQ(files.readShipped("art/a.svg"), "patched");
    EXPECT_EQ(files.readShipped("art/b.svg"), "new") << "that a file is missing is never remembered";
}

TEST_F(FilesTest, NamesStayInTheirFolder) {
    const std::string absolute = (folder / "secret").string();
    for (const std::string& name : {std::string("../secret"), std::string("art/../../secret"), absolute,
                                    std::string("/") + absolute, std::string(), std::string(".")}) {
        EXPECT_EQ(files.readShipped(name), std::nullopt) << name;
        EXPECT_EQ(files.read(name), std::nullopt) << name;
        EXPECT_FALSE(files.write(name, "x")) << name;
        EXPECT_FALSE(files.setAside(name)) << name;
    }
    EXPECT_TRUE(fs::exists(folder / "secret"));
}

TEST_F(FilesTest, AFailedWriteLeavesTheOldFile) {
    ASSERT_TRUE(files.write("user/save", "old", true));
    EXPECT_EQ(fs::status(folder / "home/user/save").permissions(), fs::perms(0600));
    // A folder that isn't empty can be neither opened for writing nor replaced by a file, so the
    // write fails before it touches the old save.
    fs::create_directories(folder / "home/user/save.part/full"); // nothing can be written under that name
    EXPECT_FALSE(files.write("user/save", "new", true));
    EXPECT_EQ(files.read("user/save"), "old");
}
