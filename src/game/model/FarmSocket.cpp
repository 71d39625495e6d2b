/*
 * Shares changes between players in the same room through text messages. Records offered by the
 * launcher are written as name and value pairs and sent to the room. Received texts are parsed,
 * merged into the record held locally and sent on as CHANGED, in the shape of a server answer,
 * which FarmSocketHandler passes to the dispatcher. The handler also registers the data types and
 * connects to the room of each new farm.
 */
#include "game/model/FarmSocket.h"

#include "game/lib/CommandLauncher.h"
#include "game/model/DecoLists.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/FieldLists.h"
#include "game/model/OwnerInfoProxy.h"
#include "game/model/PetLists.h"

#include <nlohmann/json.hpp>

namespace game {

namespace {

using Json = nlohmann::json;

// Leaves out empty pieces: "a&&b" gives "a" and "b". The views point into the text, which must
// outlive them.
std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find(separator));
        if (!piece.empty()) pieces.push_back(piece);
        // No separator follows the last piece, so the minimum keeps the cut within the text: with
        // "ab" left it removes 2 characters, not 3.
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
    }
    return pieces;
}

// Texts stand in quotes, and nothing is escaped; lists and records are left out.
std::string writeMembers(const Json& members) {
    std::string text;
    for (const auto& [name, value] : members.items()) {
        if (value.is_string()) text += "&" + name + "=\"" + value.get<std::string>() + '"';
        if (value.is_number() || value.is_boolean()) text += "&" + name + "=" + value.dump();
    }
    return text;
}

// Reads what follows the first '#': x#a=1&b="c" becomes {"a": 1, "b": "c"}. A message without '#'
// has no members.
Json readMembers(std::string_view message) {
    Json members = Json::object();
    const auto parts = split(message, '#');
    for (const std::string_view member : split(parts.size() > 1 ? parts[1] : "", '&')) {
        const auto pair = split(member, '=');
        if (pair.size() < 2) continue;
        const std::string name(pair[0]);
        const std::string_view raw = pair[1];
        // The quotes decide the type: "12" in quotes stays a text, a bare 12 becomes a number.
        // Other values, such as null or broken JSON, are dropped, and the parser is told not to
        // throw.
        if (raw.size() >= 2 && raw.front() == '"' && raw.back() == '"')
            members[name] = raw.substr(1, raw.size() - 2);
        else if (const Json value = Json::parse(raw, nullptr, false); value.is_number() || value.is_boolean())
            members[name] = value;
    }
    return members;
}

// Invalid UTF-8 is replaced, since dump() would otherwise throw on such text from the network.
Answer answerOf(const Json& json) {
    return Answer::decode(json.dump(-1, ' ', false, Json::error_handler_t::replace)).value_or(Answer());
}

template <class Record> std::optional<std::string> textOf(const Record* record) {
    return record ? std::optional(common::toText(*record)) : std::nullopt;
}

}

FarmSocket::FarmSocket(Game& game)
    : Module(game) {
    observe(CommandLauncher::OFFER,
            [this](std::string_view list, const Answer& records) { sendToCurrentRoom(list, records); });
}

// Announces the id only when it differs from the last one; exchange stores the new id and yields
// the old.
void FarmSocket::setUserId(const Id& userId) {
    if (std::exchange(userId_, userId) != userId && sendString) sendString("setId#id=" + userId.text());
}

void FarmSocket::sendToRoom(const Id& room, std::string_view list, const Answer& records) const {
    if (!sendString || records.records().empty()) return;
    const Json record = Json::parse(records.records().front().as<common::JsonText>().text);
    for (const auto& [name, type] : dataTypes_) {
        if (list != type.updated && list != type.removed) continue;
        // A removal carries only the keys, an update the whole record: for "removedFields" that is
        // fieldId next to the type and action.
        const bool isRemoval = list == type.removed;
        Json offer = isRemoval ? Json::object() : record;
        // A key that the record lacks becomes null, which writeMembers() leaves out.
        for (const char* key : type.keys) offer[key] = record.value(key, Json());
        offer.update({{"dataType", name}, {"action", isRemoval ? "remove" : "update"}});
        sendString("sendToRoom#roomId=" + room.text() + "&actorUserId=" + userId_.text() +
                   writeMembers(offer));
    }
}

void FarmSocket::onRecvString(const std::string& text) const {
    send(RECV, text);
    Json members = readMembers(text);
    // Wrapped like a server answer, so that Answer can convert the members to ids and numbers.
    const Answer message = answerOf({{"state", "ok"}, {"members", members}})["members"];
    // The player's own messages stop here too, as their changes would otherwise be applied a
    // second time.
    if (message.get<Id>("roomId") != roomId || message.get<Id>("actorUserId") == userId_)
        return send(ECHO, text);

    const auto kind = message.get<std::string>("dataType"), action = message.get<std::string>("action");
    // For a farm only the size is taken over. Its type has no `find`, so its other messages end at
    // the check below.
    if (kind == "farm" && action == "update") return send(FARM_UPDATE, message.get<int>("farmSize"));
    const auto type = dataTypes_.find(kind);
    if (type == dataTypes_.end() || !type->second.find) return;
    const auto held = type->second.find(message);
    // Members that the message lacks, such as lists, keep the value held here: {"x": 1, "y": 2}
    // and a received x=5 give {"x": 5, "y": 2}.
    Json record = held ? Json::parse(*held) : Json::object();
    if (action == "update") {
        for (const char* name : {"action", "dataType", "roomId"}) members.erase(name);
        record.update(members);
        send(CHANGED, answerOf({{"state", "ok"}, {type->second.updated, Json::array({record})}}));
    } else if (action == "remove" && held) {
        // Passes on the full record, because the lists filter removals by userId, which the keys
        // of a decoration or field don't include.
        send(CHANGED, answerOf({{"state", "ok"}, {type->second.removed, Json::array({record})}}));
    }
}

FarmSocketHandler::FarmSocketHandler(Game& game)
    : Module(game) {
    // A pet is found by an id made from its keys, hence the three in its registration; decorations
    // and fields need just their own id.
    const auto pet = [this](const Answer& keys) {
        return textOf<PetRecord>(use<CurrentPetListProxy>().find(makePetId(keys.as<PetRecord>())));
    };
    const auto deco = [this](const Answer& keys) {
        return textOf<DecoRecord>(use<CurrentDecoListProxy>().find(keys.get<Id>("decoId")));
    };
    const auto field = [this](const Answer& keys) {
        return textOf<FieldRecord>(use<CurrentFieldListProxy>().find(keys.get<Id>("fieldId")));
    };
    auto& socket = use<FarmSocket>();
    socket.addDataType("pet", {"updatedPets", "removedPets", {"userId", "farmId", "petId"}, pet});
    socket.addDataType("deco", {"updatedDecos", "removedDecos", {"decoId"}, deco});
    socket.addDataType("field", {"updatedFields", "removedFields", {"fieldId"}, field});
    socket.addDataType("farm", {"updatedFarms", "", {}, nullptr});

    observe(FarmSocket::CHANGED, [this](const Answer& changes) { use<DispatchResponseCmd>().run(changes); });
    observe(FarmSocket::FARM_UPDATE, [this](int size) { use<CurrentFarmInfoProxy>().updateCitySize(size); });
    observe(CurrentFarmInfoProxy::UPDATE, [this](bool isNewFarm) {
        if (!isNewFarm) return;
        // The id is set before connecting, since outgoing messages carry it and the check for the
        // player's own messages compares with it.
        use<FarmSocket>().setUserId(use<OwnerInfoProxy>()->userId);
        use<FarmSocket>().connect(use<CurrentFarmInfoProxy>()->farmId);
    });
}

}
