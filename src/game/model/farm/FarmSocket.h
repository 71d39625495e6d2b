#pragma once
#include "game/lib/Answer.h"
#include "game/lib/Module.h"

#include <map>

namespace game {

// The client of a room service: every farm is a room, in which those who look at it offer each other the
// records that they change. There is no such service, so it never connects and all offers are dropped.
class FarmSocket : public Module {
public:
    static constexpr Notice<std::string> RECV{"FarmSocket/recv"};
    static constexpr Notice<std::string> ECHO{"FarmSocket/echo"}; // the player's own offer, or another room's
    // What somebody else has changed, in the form of a server's answer: {"updatedPets": [record]}. Each is
    // named after that list.
    using Change = Notice<Answer>;
    static constexpr Change UPDATED_PETS{"FarmSocket/updatedPets"}, REMOVED_PETS{"FarmSocket/removedPets"};
    static constexpr Change UPDATED_DECOS{"FarmSocket/updatedDecos"},
        REMOVED_DECOS{"FarmSocket/removedDecos"};
    static constexpr Change UPDATED_FIELDS{"FarmSocket/updatedFields"};
    static constexpr Change REMOVED_FIELDS{"FarmSocket/removedFields"};
    static constexpr Change UPDATED_REQUESTS{"FarmSocket/updatedRequests"};
    static constexpr Change REMOVED_REQUESTS{"FarmSocket/removedRequests"};
    static constexpr Notice<int> FARM_UPDATE{"FarmSocket/farmUpdate"}; // the new size

    // A kind of record that travels through rooms.
    struct DataType {
        const Change *updated, *removed;
        std::vector<const char*> keys; // all that the offer of a removal holds
        // Finds the record with these keys on the farm on screen, as JSON.
        std::function<std::optional<std::string>(const Answer& members)> find;
    };

    explicit FarmSocket(Game& game);

    void addDataType(const std::string& name, DataType type) { dataTypes_[name] = std::move(type); }

    void setUserId(const Id& userId);
    void connect(const Id&) {}
    // Offers the first record of an answer's list.
    void sendToCurrentRoom(std::string_view list, const Answer& records) const {
        sendToRoom(roomId, list, records);
    }
    void sendToRoom(const Id& room, std::string_view list, const Answer& records) const;
    void onRecvString(const std::string& text) const;
    void onDisconnect() { sendString = nullptr; }

    // What a connection would set.
    std::function<void(const std::string&)> sendString;
    Id roomId;

private:
    void offerChanges(const Answer& answer) const; // of the player's own commands
    void offer(const Id& room, std::string_view dataType, const char* action, const Answer& record,
               const std::vector<const char*>& onlyKeys = {}) const;

    Id userId_;
    std::map<std::string, DataType, std::less<>> dataTypes_;
};

// Applies what comes from the room to the farm on screen, and gives the socket the kinds of records on a map.
class FarmSocketHandler : public Module {
public:
    explicit FarmSocketHandler(Game& game);

private:
    void addDataType(const std::string& name, const FarmSocket::DataType& type);
    void meetHelper(const Answer& records) const;
};

}
