/*
 * Maps a driver's text commands onto calls to the app. The handlers hold the app by reference, so
 * it must outlive their use.
 */
#include "lanholm/DriverCommands.h"

#include "engine/Driver.h"
#include "lanholm/App.h"
#include "lanholm/network/AsyncURL.h"

namespace Lanholm {

void addCommands(engine::Driver& driver, App& app) {
    driver.add("network off", [&app](const std::string&) { app.network().setOnline(false); });
    driver.add("network on", [&app](const std::string&) { app.network().setOnline(true); });
    driver.add("background", [&app](const std::string&) { app.enterBackground(); });
    driver.add("foreground", [&app](const std::string&) { app.enterForeground(); });
    // The text passed to the handler becomes the entry.
    driver.add("restart", [&app](const std::string& entry) { app.restartGame(entry); });
}

}
