#pragma once
#include "common/records/types/Crop.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "journey/Chores.h"

#include <map>
#include <set>

namespace journey {

// Somebody who drops in for a quarter of an hour, does what the quests ask for as far as gold and time allow,
// and otherwise keeps the farm going. They know the game's data, but no quest by its id, and buy no candy.
class Player : public Chores {
public:
    static constexpr int SITTING = 15 * 60; // seconds

    explicit Player(int visitsADay)
        : visitsADay_(visitsADay) {}

    void playSitting();
    void tryPastimes(); // what no quest asks for
    std::vector<const common::QuestType*> questsLeft(), openQuests();
    std::string questsMetOnArrival();
    std::ptrdiff_t breedsMissing(); // in the collection
    bool hasSheepFromShip();
    std::string state();                            // in a line
    std::set<Id> newQuests() const { return new_; } // of this sitting

private:
    using Task = void (Player::*)();
    void carryOut(Task task);

    // --- Goals. Each does what can be done now, and notes in `wants_` what the farm has yet to yield.
    void pursueQuests();
    void pursueOrders();
    void pursue(const common::QuestType& quest, std::size_t goal);
    void pursueAction(const common::QuestType& quest, std::size_t goal);
    bool obtain(const Id& itemTypeId, int amount); // whether it is there
    void craft(const EtcItemType& recipe);
    void obtainBreed(const PetType& breed);
    void cast(const EtcItemType& spell, std::size_t page);
    struct Magic {
        const EtcItemType* spell;
        std::size_t page;
    };
    std::optional<Magic> magicFor(const PetType& breed);
    std::vector<PetRecord> spareSheep();
    void sellSheep();
    void tradeSheep();
    void useMagic();
    void growFarm();
    bool makeRoomForSheep();
    bool affords(const std::vector<common::PriceRow>& price);
    bool savesFor(const std::vector<common::PriceRow>& price);

    // --- Wishes of their own, for which gold is left while no quest saves up
    void followWishes();
    bool isMissing(const PetType& breed); // in the collection
    bool isWithinReach(const PetType& breed);
    void completeCollection();
    void lookAtShip();

    // --- The farm
    void workRound();
    void reapFields();
    void sowFields();
    void careForSheep();
    void feedSheep();
    void makeRoomInInventory();
    void buyFields();
    void lodgeSheep();
    const CropType* foodFor(const PetRecord& pet);
    std::optional<int> nextThingDue(); // seconds

    // --- The village
    void readPost();
    void makeFriends();
    void visitFriend();
    void stealMeal();
    void fetchSheep();
    void faceIntruders();
    void lookForTreasure();
    void goToFestival();
    void claimAchievements();

    struct Wants {
        std::map<Id, int> goods; // neither sold nor fed
        std::set<Id> stars;      // breeds that are to get all of theirs
        bool visit = false;
        bool gold = false; // more than there is
    } wants_;
    std::set<Id> new_;       // quests of this sitting
    std::set<Id> laborious_; // those that asked for more than gold: something to grow, to make or to do
    const int visitsADay_;
    int sittings_ = 0, visits_ = 0;
};

}
