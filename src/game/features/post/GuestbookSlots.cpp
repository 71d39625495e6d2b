/*
 * Draws one row in one of its layout states and keeps it up to date. Each show method sets the
 * state first, because refresh() reads it to decide whether the write buttons concern this row.
 * Lines and thefts share showWhoAndWhen() for age and portrait, while the writing paper has no
 * time and gets an edit box instead. A theft's sentence and paper color come from storyOf().
 */
#include "game/features/post/GuestbookSlots.h"

#include "common/records/types/Crop.h"
#include "common/records/types/Item.h"
#include "common/rules/Traps.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/TimeTexts.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/SlotThumbnail.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"
#include "lanholm/widgets/UIFlowEditBox.h"

namespace game {

using common::StealCropLogInfo;

namespace {

constexpr const char *PAPER = "friendSlot_Text_Bg", *TEXT = "friendSlot_Text_label";
constexpr const char* WRITING_PAPER = "guestbookWriteSlot"; // a state
// The margin is taken off the portrait's full width; the indent applies on each side of the text.
constexpr float PORTRAIT_MARGIN = 12, TEXT_INDENT = 10;
constexpr engine::Color WHITE{255, 255, 255}, RED{255, 100, 100}, ORANGE{255, 170, 100}, BLACK{0, 0, 0};

// How the log tells a theft.
struct Story {
    std::string text;
    // Without a value the paper keeps the color that the layout gives it.
    std::optional<engine::Color> tint = {};
};

std::string trapStory(Game& game, const StealCropLogInfo& theft, const std::string& crop) {
    const auto& texts = game.use<LocalizeManager>();
    const auto& data = game.use<EnvironmentData>();
    switch (trapOf(theft.useItemId, data)) {
    case common::Trap::HOT: return texts.getString("TXT_STEALLOG_MSG3", theft.writerUserNick, crop);
    case common::Trap::HONEY:
        return texts.getString("TXT_STEALLOG_MSG2", theft.writerUserNick,
                               data.itemTypeList.find(theft.useItemId)->name, crop);
    case common::Trap::NONE: break;
    }
    // Reached when the item used is no trap; the row then has an empty text.
    return "";
}

// The first match decides: a stolen pet, then a kicked one, then a trap, then a plain theft of a
// crop. A record with isSteal set is told as such whatever else it holds.
Story storyOf(Game& game, const StealCropLogInfo& theft) {
    const auto& texts = game.use<LocalizeManager>();
    if (theft.isSteal)
        return {texts.getString("TXT_STEALLOG_MSG5", theft.writerUserNick, theft.petName), WHITE};
    if (theft.isKick) return {texts.getString("TXT_STEALLOG_MSG4", theft.writerUserNick, theft.petName), RED};
    const common::CropType* type = game.use<EnvironmentData>().cropTypeList.find(theft.cropId);
    // A crop type that isn't in the list leaves a gap in the sentence instead of a null access.
    const std::string crop = type ? type->name : "";
    // Ids of 0 and -1 both mean that no item was used.
    if (theft.useItemId.number() > 0) return {trapStory(game, theft, crop), ORANGE};
    return {texts.getString("TXT_STEALLOG_MSG", theft.writerUserNick, crop)};
}

}

GuestbookSlots::GuestbookSlots(Game& game)
    : Cell(game, "GuestbookSlots")
    , run_(game) {}

// Works for both record types because they name these fields alike. The address of the portrait
// arrives encrypted here, unlike the owner's own in showWritingPaper().
template <class Record> void GuestbookSlots::showWhoAndWhen(const Record& record) {
    writtenAt_ = record.sec;
    date_ = record.date;
    refresh();
    showPortrait(run_.app().aesCrypt().decrypt(record.thumbnailURL));
}

void GuestbookSlots::refresh() {
    // On the writing paper writtenAt_ stays 0, so no time is set.
    if (writtenAt_) setText("time_label", run_.use<TimeTexts>().getGustbookTimeBySec(writtenAt_, date_));
    if (currentState() != WRITING_PAPER) return;
    const bool mayWrite = run_.use<FriendApProxy>()->writeMsg > 0;
    setVisible("guestbook_write_btn", mayWrite);
    setVisible("guestbook_cannotWrite_btn", !mayWrite);
}

void GuestbookSlots::showPortrait(const std::string& address) {
    engine::Node& frame = at("friendSlot_thumb");
    // A frame 60 wide gives 1 - 12 / 60 = 0.8, a portrait of 48.
    attachThumbnail(run_, frame, Thumbnail::PLAYER, address, 1 - PORTRAIT_MARGIN / frame.size().width);
}

void GuestbookSlots::showLine(const common::GuestbookMessageInfo& line, bool isMine) {
    setState(isMine ? "guestbookSlot" : "guestbookSlotFriend");
    showWhoAndWhen(line);
    setText(TEXT, line.message);
    setText("writerId_label", line.writerUserNick);
}

void GuestbookSlots::showTheft(const StealCropLogInfo& theft) {
    setState("stealCropLogSlot");
    showWhoAndWhen(theft);
    const auto [text, tint] = storyOf(run_, theft);
    setText(TEXT, text);
    if (tint) at(PAPER).setColor(*tint);
}

void GuestbookSlots::showWritingPaper() {
    setState(WRITING_PAPER);
    refresh();
    showPortrait(run_.use<OwnerInfoProxy>()->thumbnailURL);
    createEditBox();
}

void GuestbookSlots::createEditBox() {
    engine::Node& paper = at(PAPER);
    // Paper 300 wide leaves a box of 280, which starts 10 from the left edge.
    const engine::Size size{paper.size().width - 2 * TEXT_INDENT, 40};
    const auto box = paper.add(engine::make<Lanholm::UIFlowEditBox>(size, 8));
    box->setAnchor({0, 0.5f});
    box->setPosition({TEXT_INDENT, paper.box().center().y});
    box->setId("edit");
    box->setColor(BLACK);
    box->setHandleMoveEvent(false);
    box->setPlaceholder(run_.use<LocalizeManager>().getString("TXT_GUESTBOOK_TOUCHBOX"));
    box->setMaxLength(common::GUESTBOOK_LETTERS);
    // The paper owns the box; this weak reference doesn't keep it alive.
    editBoxLabel_ = box;
}

// Gives an empty string for rows that have no edit box, which sendMessage() refuses.
std::string GuestbookSlots::typedText() const {
    const engine::NodePtr box = editBoxLabel_.lock();
    return std::string(box ? box->text() : "");
}

}
