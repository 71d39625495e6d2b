/*
 * Shows how much of each family of pets the player has collected, first as a row in the diary,
 * then breed by breed in a window. The row's button opens the window with the id of the family as
 * its parameter. The window always lays out a full grid and fills it from the page in question;
 * turning a page builds the grid again.
 */
#include "game/features/diary/CollectionBook.h"

#include "common/records/types/Pet.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/pets/PetCollectionListProxy.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/TabsAndPages.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/pim/PimObject.h"

namespace game {

namespace {

constexpr const char *WINDOW = "PetCollectionWindow", *STATE = "PetCollectWindowBase";
constexpr std::size_t SlotWidth = 5, SlotHeight = 3, SlotMaxNum = SlotWidth * SlotHeight;

void makeSilhouette(engine::Node& picture) {
    picture.setColor({0, 0, 0});
    picture.setOpacity(128);
}

// 0, 25, 50, 75 or 100.
int completionStep(int have, int total) { return have >= total ? 100 : 4 * have / total * 25; }

}

void makePetCollectionSlot(Game& game, Cell& row, const common::PetClassType& petClass) {
    const int total = game.use<PetTypeInfoProxy>().getPetCountByCollectionClass(petClass.id);
    const auto have =
        static_cast<int>(game.use<PetCollectionListProxy>().getPetCollectionInfoByClass(petClass.id).size());
    // A family that the diary hasn't opened yet counts as not begun, even if the player has some
    // of its pets. It then has a silhouette, the badge's frame 0 and no button.
    const bool isBegun = petClass.diaryOpened && have > 0;

    const auto picture = attachThumbnail(game, row.at("FW_diary_sheepSlot_thumb2"), Thumbnail::PET,
                                         petClass.typicalShape, 0.9f);
    if (!isBegun) makeSilhouette(*picture);
    row.at<Lanholm::PimObject>("FW_diary_SheepSlot_babge").gotoAndStop(isBegun ? petClass.diaryOrder : 0);
    row.setText("FW_SheepCollection_name", petClass.name);
    row.setText("FW_SheepCollection_script1", petClass.description);
    const std::string step = "TXT_PETCOLLECTION_COMPLETE_" + std::to_string(completionStep(have, total));
    row.setText("FW_SheepCollection_num",
                petClass.diaryOpened ? std::to_string(have) + " /" + std::to_string(total) : "Coming");
    row.setText("FW_SheepCollection_script2",
                petClass.diaryOpened ? game.use<LocalizeManager>().getString(step) : "Soon!");
    row.setVisible("flButton1", isBegun);
    // Keeps the id, not the class, as the row's argument is only a reference.
    row.onTap("flButton1", [&game, id = petClass.id] { game.use<PetCollectionWindowMediator>().show(id); });
}

PetCollectionWindowMediator::PetCollectionWindowMediator(Game& game)
    : Popup(game, {.layout = WINDOW, .state = STATE}) {
    using enum UiEventKind;
    static constexpr Binding<PetCollectionWindowMediator> BINDINGS[] = {
        {WINDOW, STATE, "flButton1", TOUCH_END, &PetCollectionWindowMediator::close},
        {WINDOW, STATE, "flEmptyButton3", TOUCH_END, &PetCollectionWindowMediator::close},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void PetCollectionWindowMediator::update(int page) {
    const auto breeds = use<PetTypeInfoProxy>().getPetListByCollectionClass(param());
    const auto shown = rowsOnPage(breeds, page, SlotMaxNum);
    // The window owns the layouts of its slots, which have to live as long as they are on screen.
    // Those of the previous page go here.
    slots_.clear();
    for (std::size_t i = 0; i < SlotMaxNum; ++i) {
        Layout& slot = *slots_.emplace_back(std::make_unique<Layout>(game(), "PetCollectionSlot"));
        slot.setState("PetCollectionSlotBase");
        // Places are filled from the upper left, while positions count from below. The eighth, i =
        // 7, is in column 2 and row 1 from below, at (145, 68); the last, i = 14, is at (285, 3).
        const std::size_t column = i % SlotWidth, rowFromBelow = SlotHeight - 1 - i / SlotWidth;
        layout()
            .at("FW_List_base")
            .add(slot.root())
            ->setPosition({5 + float(column) * 70, 3 + float(rowFromBelow) * 65});
        // Places after the last breed keep their empty frame, so the grid has 15 slots on every
        // page.
        if (i >= shown.size()) continue;
        const auto picture =
            attachThumbnail(game(), slot.at("flScale9Sprite2"), Thumbnail::PET, shown[i]->id, 0.7f);
        if (!use<PetCollectionListProxy>().getPetCollectionInfo(shown[i]->id)) makeSilhouette(*picture);
    }
    showPages(layout(),
              {.previous = "FW_PetCollection_LeftBtn",
               .next = "FW_PetCollection_RightBtn",
               .label = "fw_page_txt",
               .page = page,
               .count = pageCount(breeds.size(), SlotMaxNum),
               .separator = "/"},
              [this](int turned) { update(turned); });
}

}
