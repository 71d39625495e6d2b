#pragma once
#include "game/lib/Module.h"

#include <memory>

namespace game {

class Layout;

// The window in which the player sets the game up, and says how their farm presents itself to visitors.
class OptionWindowMediator : public Module {
public:
    explicit OptionWindowMediator(Game& game);
    ~OptionWindowMediator() override;

private:
    void onInputModeUpdate();
    void open();
    void refresh() const;
    void addEditBox(const char* holder, const std::string& text, const char* placeholderKey,
                    size_t maxLength) const;
    std::string typedInto(const char* holder) const;
    std::string welcome() const;

    template <auto OPTION> void toggle();
    void toggleWolf();
    void onAsk();
    void onHelp();

    void onExit();
    void askToSave(bool changed, const char* questionKey, std::function<void(bool yes)> then) const;
    void saveWelcome(const std::string& text) const;
    void saveAddress(const std::string& word) const;

    std::unique_ptr<Layout> window_; // while it is open
};

}
