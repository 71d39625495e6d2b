/*
 * Turns changed records into text messages for a room, and messages from the room back into
 * changes of the farm on screen. On the way out, an accepted command's answer is searched for the
 * known lists, and the first record of each is written as name and value pairs. On the way in, a
 * message is parsed, checked for room and sender, joined with the record held here and announced
 * in the form of a server's answer. FarmSocketHandler registers the kinds of records and passes
 * those announcements to DispatchResponseCmd, so the lists take them like any other answer.
 * Nothing is sent unless sendString is set.
 */
#include "game/model/farm/FarmSocket.h"

#include "common/splitIds.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/farm/CurrentFarmGuestListProxy.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerInfoProxy.h"

#include <nlohmann/json.hpp>

namespace game {

namespace {

using Json = nlohmann::json;

// Texts stand in quotes, and nothing is escaped; lists and records are left out.
std::string writeMembers(const Json& members) {
    // Members {"name": "Bo", "x": 3} become &name="Bo"&x=3. The quotes let readMembers() tell the
    // text "3" from the number 3.
    std::string text;
    for (const auto& [name, value] : members.items()) {
        if (value.is_string()) text += "&" + name + "=\"" + value.get<std::string>() + '"';
        if (value.is_number() || value.is_boolean()) text += "&" + name + "=" + value.dump();
    }
    return text;
}

// Reads what follows the first '#': from sendToRoom#roomId=5&x=3 come the members roomId 5 and x
// 3. A message without '#' gives an empty object.
Json readMembers(std::string_view message) {
    Json members = Json::object();
    const auto parts = common::split(message, '#');
    for (const std::string_view member : common::split(parts.size() > 1 ? parts[1] : "", '&')) {
        const auto pair = common::split(member, '=');
        if (pair.size() < 2) continue;
        const std::string name(pair[0]);
        const std::string_view raw = pair[1];
        // The size is tested so that a single quote mark isn't taken for both the opening and the
        // closing one. Unquoted values are parsed without exceptions, and whatever isn't a number
        // or boolean is left out.
        if (raw.size() >= 2 && raw.front() == '"' && raw.back() == '"')
            members[name] = raw.substr(1, raw.size() - 2);
        else if (const Json value = Json::parse(raw, nullptr, false); value.is_number() || value.is_boolean())
            members[name] = value;
    }
    return members;
}

Answer answerOf(const Json& json) {
    // Goes through text, as Answer decodes JSON text. Invalid UTF-8 is replaced, since dump()
    // would otherwise throw, and a failed decoding gives an empty Answer.
    return Answer::decode(json.dump(-1, ' ', false, Json::error_handler_t::replace)).value_or(Answer());
}

std::string listOf(const FarmSocket::Change& change) {
    const std::string name = change.text;
    // "FarmSocket/updatedPets" gives "updatedPets". A name without a slash comes back whole,
    // because npos + 1 is 0.
    return name.substr(name.find('/') + 1);
}

template <class Record> std::optional<std::string> textOf(const Record* record) {
    return record ? std::optional(common::toText(*record)) : std::nullopt;
}

}

FarmSocket::FarmSocket(Game& game)
    : Module(game) {
    observe(CommandLauncher::ACCEPTED, [this](const Answer& answer) { offerChanges(answer); });
}

void FarmSocket::setUserId(const Id& userId) {
    // The exchange comes first in the condition, so the new id is stored even while there is no
    // connection.
    if (std::exchange(userId_, userId) != userId && sendString) sendString("setId#id=" + userId.text());
}

// Tries each known list name on the answer; lists without records are dropped in sendToRoom().
void FarmSocket::offerChanges(const Answer& answer) const {
    const auto offerList = [&](const std::string& list) { sendToCurrentRoom(list, answer[list.c_str()]); };
    offerList("updatedFarms");
    for (const auto& [name, type] : dataTypes_)
        for (const Change* change : {type.updated, type.removed}) offerList(listOf(*change));
}

void FarmSocket::sendToRoom(const Id& room, std::string_view list, const Answer& records) const {
    if (!sendString || records.records().empty()) return;
    const Answer record = records.records().front();
    // The farm itself has no DataType and is handled before the search.
    if (list == "updatedFarms") return offer(room, "farm", "update", record);
    for (const auto& [name, type] : dataTypes_) {
        if (list == listOf(*type.updated)) offer(room, name, "update", record);
        // A removal carries only the keys, enough for the receiver to find its own copy.
        if (list == listOf(*type.removed)) offer(room, name, "remove", record, type.keys);
    }
}

void FarmSocket::offer(const Id& room, std::string_view dataType, const char* action, const Answer& record,
                       const std::vector<const char*>& onlyKeys) const {
    const Json whole = Json::parse(record.as<common::JsonText>().text);
    Json members = onlyKeys.empty() ? whole : Json::object();
    // A key that the record lacks becomes null, which writeMembers() then leaves out.
    for (const char* key : onlyKeys) members[key] = whole.value(key, Json());
    // Added last, so these two win over members of the same name in the record. Removing
    // decoration 12 from room 3 as user 5 sends
    // sendToRoom#roomId=3&actorUserId=5&action="remove"&dataType="deco"&decoId=12, if the id is a
    // number.
    members.update({{"dataType", dataType}, {"action", action}});
    sendString("sendToRoom#roomId=" + room.text() + "&actorUserId=" + userId_.text() + writeMembers(members));
}

void FarmSocket::onRecvString(const std::string& text) const {
    send(RECV, text);
    Json members = readMembers(text);
    // Wrapped like a server's answer so that the members can be read with Answer's typed getters.
    const Answer message = answerOf({{"state", "ok"}, {"members", members}})["members"];
    // The player's own offers must stop here, as their changes came from an accepted command's
    // answer.
    if (message.get<Id>("roomId") != roomId || message.get<Id>("actorUserId") == userId_)
        return send(ECHO, text);

    const auto kind = message.get<std::string>("dataType"), action = message.get<std::string>("action");
    if (kind == "farm" && action == "update") return send(FARM_UPDATE, message.get<int>("farmSize"));
    const auto type = dataTypes_.find(kind);
    if (type == dataTypes_.end()) return;
    const auto held = type->second.find(message);
    // An update for a record not held here starts from an empty object and consists of the
    // message's members alone.
    Json record = held ? Json::parse(*held) : Json::object();
    // Captures `record` by reference, so it must be called after the members have been merged.
    const auto announce = [&](const Change& change) {
        send(change, answerOf({{"state", "ok"}, {listOf(change), Json::array({record})}}));
    };
    if (action == "update") {
        // These describe the message, not the record, and must not be merged into it.
        for (const char* name : {"action", "dataType", "roomId"}) members.erase(name);
        record.update(members);
        announce(*type->second.updated);
    } else if (action == "remove" && held) {
        // Announces the full record held here, not just the keys received. The filter for removed
        // decorations in CurrentDecoListProxy compares userId, which a decoration's offer doesn't
        // carry.
        announce(*type->second.removed);
    }
}

FarmSocketHandler::FarmSocketHandler(Game& game)
    : Module(game) {
    const auto pet = [this](const Answer& keys) {
        return textOf<PetRecord>(use<CurrentPetListProxy>().find(makePetId(keys.as<PetRecord>())));
    };
    const auto deco = [this](const Answer& keys) {
        return textOf<DecoRecord>(use<CurrentDecoListProxy>().find(keys.get<Id>("decoId")));
    };
    const auto field = [this](const Answer& keys) {
        return textOf<FieldRecord>(use<CurrentFieldListProxy>().find(keys.get<Id>("fieldId")));
    };
    // Only the request's keys: the list holds the sender's picture address decrypted, a message encrypted.
    const auto request = [this](const Answer& keys) -> std::optional<std::string> {
        const RequestInfo* held = use<CurrentUserRequestListProxy>().find(requestKey(keys.as<RequestInfo>()));
        if (!held) return std::nullopt;
        return common::toText(
            RequestInfo{held->recverId, held->senderId, held->requestType, held->senderFarmId});
    };
    using Socket = FarmSocket;
    addDataType("pet", {&Socket::UPDATED_PETS, &Socket::REMOVED_PETS, {"userId", "farmId", "petId"}, pet});
    addDataType("deco", {&Socket::UPDATED_DECOS, &Socket::REMOVED_DECOS, {"decoId"}, deco});
    addDataType("field", {&Socket::UPDATED_FIELDS, &Socket::REMOVED_FIELDS, {"fieldId"}, field});
    addDataType("request", {&Socket::UPDATED_REQUESTS,
                            &Socket::REMOVED_REQUESTS,
                            {"recverId", "senderId", "senderFarmId", "requestType"},
                            request});

    observe(Socket::UPDATED_PETS, [this](const Answer& changes) { meetHelper(changes["updatedPets"]); });
    observe(Socket::UPDATED_FIELDS, [this](const Answer& changes) { meetHelper(changes["updatedFields"]); });
    observe(FarmSocket::FARM_UPDATE, [this](int size) { use<CurrentFarmInfoProxy>().updateCitySize(size); });
    observe(CurrentFarmInfoProxy::UPDATE, [this](bool isNewFarm) {
        // A mere change of size keeps the room. This also covers FARM_UPDATE, whose
        // updateCitySize() sends UPDATE with false.
        if (!isNewFarm) return;
        use<FarmSocket>().setUserId(use<OwnerInfoProxy>()->userId);
        use<FarmSocket>().connect(use<CurrentFarmInfoProxy>()->farmId);
    });
}

void FarmSocketHandler::addDataType(const std::string& name, const FarmSocket::DataType& type) {
    use<FarmSocket>().addDataType(name, type);
    // The change is kept as a pointer, which is fine for FarmSocket's static notices; a notice
    // registered here must outlive the socket.
    for (const FarmSocket::Change* change : {type.updated, type.removed})
        observe(*change, [this](const Answer& changes) { use<DispatchResponseCmd>().run(changes); });
}

// The balloon over a helped pet or field needs its helper's name and picture.
void FarmSocketHandler::meetHelper(const Answer& records) const {
    // -1 stands for no helper.
    Id helper = -1;
    // Needs at least one record, which onRecvString() provides by announcing a list of exactly
    // one.
    records.records().at(0)["helpFriendUserId"].mergeInto(helper);
    auto& guests = use<CurrentFarmGuestListProxy>();
    // Guests are refreshed only for a helper who isn't known yet, not for each change that names
    // one.
    if (helper != -1 && !guests.getGuestInfo(helper)) guests.refresh();
}

}
