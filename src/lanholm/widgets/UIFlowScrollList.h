#pragma once
#include "lanholm/widgets/ScrollWindow.h"

namespace Lanholm {

// A scrolling list with recycled cells. It has only as many slot nodes as are visible, and a handler fills a
// slot each time it comes into view for another entry.
//
// Horizontal lists run from left to right. Vertical ones are numbered from the bottom up: the last slot is
// the top row, and the top is what a new list shows.
class UIFlowScrollList : public ScrollWindow {
public:
    // The list, the slot's node and the index of its entry, from 0.
    using SlotHandler = std::function<void(UIFlowScrollList&, const engine::NodePtr&, int)>;

    UIFlowScrollList(ScrollDirection direction, engine::Size view);

    void setCellSize(engine::Size size);
    engine::Size getCellSize() const { return cell_; }
    void setSize(engine::Size view) override;
    void setViewSize(engine::Size view) { setSize(view); }
    void setSlotNumPerPage(int n); // slots per view; 0: spaced by the cell size
    void setMargin(float margin);  // before the first slot and after the last; others pass through it
    void setBouncing(bool on) { scroll_.setBouncing(on); }
    // All visible slots are refilled before the next frame is drawn, even if the number is unchanged.
    void setMaxSlotNum(int n);
    int getMaxSlotNum() const { return count_; }
    // Scrolls a slot to the left edge, or to the lower one as near as whole rows on top allow. An index equal
    // to the count shows the end.
    void setScrollIndex(int index);
    int getScrollIndex() const;
    // A slot's place from the top or left. The same call leads from a row back to its slot.
    int rowOf(int index) const { return vertical() ? count_ - 1 - index : index; }
    engine::NodePtr getSlot(int index) const; // null while it is out of view

    void setFactoryHandler(SlotHandler f) { onFactory_ = std::move(f); } // called to fill a slot
    void setShowSlotHandler(SlotHandler f) { onShow_ = std::move(f); }
    void setHideSlotHandler(SlotHandler f) { onHide_ = std::move(f); }
    // A tap that nothing in the slot took. With a handler, a slot sinks under the finger as a button does.
    void setSelectHandler(SlotHandler f) { onSelect_ = std::move(f); }

    bool takesTouch(engine::Point p) const override { return box().contains(p); }
    bool wantsDragsOfChildren() const override { return true; }
    void touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;
    void touchCancelled(const engine::Touch& touch) override;

private:
    struct Slot {
        engine::NodePtr node;
        int index = -1; // -1: free for reuse
    };

    float along(engine::Size size) const { return vertical() ? size.height : size.width; }
    float pitch() const;
    float beginOf(int index) const;
    engine::Point placeOf(int index) const;
    bool inView(int index) const;

    void step(float seconds) override;
    void exited() override;
    void drawChildren(engine::Canvas& canvas, bool behind) override;
    void hideSlots();
    void showSlots();
    Slot& freeSlot();
    const Slot* slotUnder(const engine::Touch& touch) const; // none for a touch that drags or stops the list
    void press(const Slot* slot);
    void call(const SlotHandler& handler, engine::NodePtr node, int index);

    engine::Size cell_;
    float margin_ = 0;
    int count_ = 0, perPage_ = 0;
    bool outdated_ = false, stopsWithTouch_ = false;
    std::vector<Slot> slots_;
    std::weak_ptr<engine::Node> pressed_;
    SlotHandler onFactory_, onShow_, onHide_, onSelect_;
};

}
