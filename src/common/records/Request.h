#pragma once
#include "common/Record.h"
#include "common/Saturate.h"

#include <tuple>

namespace common {

struct FieldRecord;
struct PetRecord;

// What one user leaves for another: a call for help, the report of a thief and its result, the mark of a
// help.
struct RequestInfo {
    Id recverId, senderId; // NPCs have negative ids
    std::string requestType;
    Id senderFarmId = -1;
    int expiration = -1; // seconds for which it matters; -1 for ever
    std::string createdAt = {};
    int passCreatedAt = 0;
    int num = 0;
    Id itemTypeId = 0;
    std::string senderThumbnail = {}; // encrypted in transit

    // Whether the type contains a word, wherever: "result_report" also has "report".
    bool has(std::string_view word) const { return requestType.find(word) != std::string::npos; }
    // The type split at "_", without empty pieces.
    std::vector<std::string> pieces() const;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::recverId>("recverId"),           member<&R::senderId>("senderId"),
        member<&R::requestType>("requestType"),     member<&R::senderFarmId>("senderFarmId"),
        member<&R::expiration>("expiration"),       member<&R::createdAt>("createdAt"),
        member<&R::passCreatedAt>("passCreatedAt"), member<&R::num>("num"),
        member<&R::itemTypeId>("itemTypeId"),       member<&R::senderThumbnail>("senderThumbnail"),
    };
};

// Records with the same key are the same request.
inline std::tuple<Id, Id, std::string> requestKey(const RequestInfo& request) {
    return {request.recverId, request.senderId, request.requestType};
}

inline void passTime(RequestInfo& request, int seconds) {
    request.passCreatedAt = saturatedSum(request.passCreatedAt, seconds);
}

// The types of requests, each with its subject.
namespace RequestType {
std::string report(const PetRecord& thief);       // a visitor tells the owner of the farm
std::string resultReport(const PetRecord& thief); // the reporter may claim a reward
std::string kicked(const PetRecord& thief);       // tells the thief's owner
std::string jjujju(const PetRecord& lamb);        // a friend has fed it
std::string help(const FieldRecord& field);       // a friend has revived its crop
std::string monster(const Id& monsterType);       // a call for help against a wolf
}

}
