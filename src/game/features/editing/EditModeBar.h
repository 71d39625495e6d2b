#pragma once
#include "game/lib/Module.h"

namespace game {

// The buttons of edit mode: which layer is edited, and putting all of a layer into the inventory.
class EditModeBar : public Module {
public:
    explicit EditModeBar(Game& game);

private:
    void beginEditing() const;
    void refreshToggle();
    void toggle();
    void toggleFlatView();
    void onStoreDecos();
    void onStoreTiles();
    void askToStore(const char* question, const char* decoType) const;
    void store(const char* decoType) const;
};

}
