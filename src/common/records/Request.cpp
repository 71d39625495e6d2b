/*
 * Joins ids into request types and splits types at "_"; as the type is part of requestKey, another
 * format here changes which requests count as the same.
 */
#include "common/records/Request.h"

#include "common/records/Field.h"
#include "common/records/Pet.h"
#include "common/splitIds.h"

namespace common {

std::vector<std::string> RequestInfo::pieces() const {
    const std::vector<std::string_view> found = split(requestType, '_');
    // Copies the views into strings, so that the pieces can outlive the record.
    return {found.begin(), found.end()};
}

namespace RequestType {

// Takes the pet's home, not the farm it stands on: user 12, farm 3 and pet 4 give "12_3_4".
static std::string subject(const PetRecord& pet) {
    return pet.userId.text() + '_' + pet.farmId.text() + '_' + pet.petId.text();
}

std::string report(const PetRecord& thief) { return "report_" + subject(thief); }
std::string resultReport(const PetRecord& thief) { return "result_report" + subject(thief); }
std::string kicked(const PetRecord& thief) { return "kicked_" + subject(thief); }
std::string jjujju(const PetRecord& lamb) { return "jjujju_" + lamb.farmId.text() + '_' + lamb.petId.text(); }
std::string help(const FieldRecord& field) {
    return "help_" + field.farmId.text() + '_' + field.fieldId.text();
}
std::string monster(const Id& monsterType) { return "monster_" + monsterType.text(); }

}

}
