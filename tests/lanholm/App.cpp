/*
 * Checks services around the game: the stored account, the way to the browser and local reminders.
 * The browser and the reminders get a callback in place of a started program, so the tests can
 * read the words that would be run.
 */
#include "lanholm/App.h"

#include "NativeTest.h"
#include "lanholm/BrowserSwitcher.h"
#include "lanholm/LocalPushService.h"
#include "lanholm/SecretFiles.h"

#include <atomic>
#include <condition_variable>
#include <sys/stat.h>

using namespace Lanholm;

class Services : public NativeTest {};

TEST_F(Services, TheAccountIsReadByItsOwnerOnly) {
    const std::string account = R"({"uid":7,"key":"top secret"})";
    const engine::Files& files = engine.files();
    files.write("login.dat", account); // as an old version left it
    // Reading also rewrites the plain file, which is why the loop below finds no readable "secret"
    // and an owner-only mode of 0600.
    EXPECT_EQ(SecretFiles(files).read("login.dat"), account);
    for (const char* name : {"login.dat", "device.key"}) {
        struct stat info{};
        ASSERT_EQ(stat(files.writablePath(name)->c_str(), &info), 0) << name;
        EXPECT_EQ(info.st_mode & 0777, 0600u) << name;
        EXPECT_EQ(files.read(name)->find("secret"), std::string::npos) << name;
    }
    EXPECT_EQ(SecretFiles(files).read("login.dat"), account);

    std::string damaged = *files.read("login.dat");
    // One flipped bit must make the whole read fail instead of yielding a slightly wrong account.
    damaged[20] ^= 1;
    files.write("login.dat", damaged);
    EXPECT_EQ(SecretFiles(files).read("login.dat"), std::nullopt);
}

TEST(Desktop, OnlyWebPagesReachTheBrowser) {
    std::vector<std::string> started;
    const BrowserSwitcher browser([&](const auto& words) { started = words; });
    for (const char* url :
         {"file:///etc/passwd", "javascript:alert(1)", "--help", "https://a b", "https://a\n", ""}) {
        browser.switchBrowser(url);
        EXPECT_TRUE(started.empty()) << url;
    }
    // The address stays a single word with $( ) untouched, as no shell takes part.
    browser.switchBrowser("https://lanholm.example/?a=$(reboot)");
    EXPECT_EQ(started, (std::vector<std::string>{"xdg-open", "https://lanholm.example/?a=$(reboot)"}));
}

TEST(Desktop, RemindersComeInTimeUnlessCancelled) {
    std::mutex mutex;
    std::condition_variable changed;
    std::string shown;
    // Declared after the mutex, condition and text that its callback uses, so it is destroyed
    // before them.
    LocalPushService push([&](const std::vector<std::string>& words) {
        const std::lock_guard lock(mutex);
        shown += words.back() + ";";
        changed.notify_all();
    });
    push.addPush(1, 3600, "replaced");
    // Takes the place of the reminder with the same id that was due in an hour.
    push.addPush(1, 0.01, "first");
    // Due before "second", so a failed cancellation would show up in the text by the time the wait
    // ends.
    push.addPush(3, 0.5, "cancelled");
    push.cancelPush(3);
    push.addPush(2, 0.6, "second");
    std::unique_lock lock(mutex);
    changed.wait_for(lock, std::chrono::seconds(20), [&] { return shown.ends_with("second;"); });
    EXPECT_EQ(shown, "first;second;");
}
