/*
 * Declares a window that adds nothing public but its constructor; opening, the handlers and the
 * saving steps are private.
 */
#pragma once
#include "game/ui/Window.h"

namespace game {

// The options window: sound, push notifications, and the farm's welcome text and address.
class OptionWindowMediator : public Window {
public:
    explicit OptionWindowMediator(Game& game);

private:
    void onOpen() override;
    void refresh() const;
    void addEditBox(const char* holder, const std::string& text, const char* placeholderKey,
                    size_t maxLength) const;
    std::string typedInto(const char* holder) const;
    std::string welcome() const;

    // The option is a template argument, so each toggle<OPTION> is a member function of its own
    // that takes no parameters.
    template <auto OPTION> void toggle();
    void toggleWolf();
    void onAsk();
    void onHelp();

    void onExit();
    void askToSave(bool changed, const char* questionKey, std::function<void(bool yes)> then) const;
    void saveWelcome(const std::string& text) const;
    void saveAddress(const std::string& word) const;
};

}
