#pragma once
#include "game/lib/Module.h"

#include <utility>

namespace game {

// Which layer is being edited: floor tiles or standing objects. The other is dimmed.
class EditModeProxy : public Module {
public:
    enum Mode { MODE_NORMAL, MODE_TILE };
    static constexpr Notice<> UPDATE{"editModeProxyUpdated"};

    using Module::Module;

    void setMode(Mode mode) {
        if (std::exchange(mode_, mode) != mode) send(UPDATE);
    }
    bool isTileMode() const { return mode_ == MODE_TILE; }

private:
    Mode mode_ = MODE_NORMAL;
};

// The view mode: normal, or flat, with only the outlines of objects.
class ViewModeProxy : public Module {
public:
    enum Mode { MODE_NORMAL, MODE_FLAT };
    static constexpr Notice<> UPDATE{"ViewModeProxyUpdated"};

    using Module::Module;

    void setMode(Mode mode) {
        if (std::exchange(mode_, mode) != mode) send(UPDATE);
    }
    bool isFlatMode() const { return mode_ == MODE_FLAT; }
    void redrawFlatView() {
        if (!isFlatMode()) return;
        setMode(MODE_NORMAL);
        setMode(MODE_FLAT);
    }

private:
    Mode mode_ = MODE_NORMAL;
};

}
