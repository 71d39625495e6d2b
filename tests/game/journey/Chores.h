/*
 * Declares the player's hands and eyes for the journey: queries that read the client's state, and
 * actions that work the screens. The actions return nothing, so a caller learns the outcome by
 * asking a query again, for example count after a purchase. The queries about fields and sheep
 * depend on which farm is on screen. The private helpers open the right page for several actions
 * and leave the final tap to them.
 */
#pragma once
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "game/features/shop/ShopProducts.h"
#include "game/model/pets/PetInstanceInfo.h"
#include "journey/Hands.h"

namespace journey {

using common::CropType;
using common::DecoType;
using common::EtcItemType;
using common::FieldRecord;
using common::FieldState;
using common::PetRecord;
using common::PetType;

// What a player can see and do, screen by screen. Whether to do it is the Player's business.
class Chores : public Hands {
public:
    // --- What the screens show
    int level();
    // Counts what is available to use now, as the item list reports it.
    std::int64_t count(const Id& itemTypeId);
    bool isOpen(const std::optional<common::LockBy>& lock);
    bool hasDone(const Id& quest);
    std::vector<FieldRecord> fields(FieldState state); // of the farm on screen
    std::vector<game::PetInstanceInfo> flock();        // the player's sheep on it
    // Null when the sheep is not in the current list, so test the result before use.
    const game::PetInstanceInfo* find(const PetRecord& pet);
    // The breed must be known to the type tables, since the result is dereferenced unchecked.
    const PetType& breedOf(const PetRecord& pet) { return *data().typeOf(pet); }

    // --- Fields
    void sow(const CropType& crop, std::size_t howMany);
    // Does nothing when no field is ripe.
    void harvest();
    void clearFields();
    void hurry(const FieldRecord& field);

    // --- Sheep
    void grantWishes(std::span<const PetRecord> pets); // one each, all at once
    void feed(const PetRecord& pet, const Id& food);
    void fetch(const PetRecord& pet);
    void sell(const PetRecord& pet);
    void trade(const PetRecord& pet);

    // --- Shopping
    void adopt(const PetType& breed);
    // The card is the row in the ship's list, used as it is.
    void adoptFromShip(int card);
    void build(const DecoType& type);
    void finishBuildings();
    void buy(const EtcItemType& item);
    void buyField();
    void buyLand();
    void buyInventoryPage();
    // Sells one whole stack, the first that holds the item, and fails if there is none.
    void sellStack(const Id& itemTypeId);

    // --- Making
    void startCraft(const EtcItemType& recipe);
    void takeCraft(const EtcItemType& recipe);
    // The page counts from 0 and follows the order of the spell's codi.
    void combine(const EtcItemType& spell, std::size_t page);
    void deliver(const Id& order);

    // --- The village
    void answerFriendRequests();
    void askForFriendship();
    void visit(int slot); // of the friend panel
    void goHome();
    void helpHost();
    void stealFrom(const FieldRecord& field);
    void sendPresent();
    void signGuestbook();
    void attackWolf();
    void callForHelp();
    void reportThieves();
    void kickThieves();
    void takeLetter();
    void chooseTeam();
    void train();
    void battle();
    void claimAchievement();
    void takeTreasure();
    void follow(const Id& quest, std::size_t goal); // its "go" button

    // --- Pastimes
    void moveSheepInto(const common::DecoRecord& building);
    void storeDecorations();
    void buyBox();
    void declineCandy();
    void watchVideo();
    void linkAccount();
    void shareRecording();

private:
    // The button is named without its popup, which sweep puts in front.
    void sweep(FieldState state, const std::string& button);
    void chooseInShop(game::ShopProducts::Category tab, const game::Product& product);
    void payAndName();
    void tapInDiary(const PetRecord& pet, const std::string& button);
    // Does nothing for a sheep that is in stock already, so sell and trade can call it first in
    // any case.
    void stock(const PetRecord& pet);
    void openItems(int page);
    void openRecipe(const EtcItemType& recipe);
    void openQuestPage(const std::string& menuEntry, const Id& quest);
    void openFriendSearch();
    void tapWolf();
};

}
