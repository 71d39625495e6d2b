#pragma once
#include "common/StaticData.h"
#include "server/content/FarmPlan.h"

#include <functional>

namespace server {

// Receives a mistake in the record at this index of this list.
using ReportInList = std::function<void(std::string_view list, std::size_t index, const std::string& what)>;

// Looks for unknown members and for values of the wrong type.
void checkForm(const nlohmann::json& document, const ReportInList& reportInList);

using Report = std::function<void(const std::string& what)>;
void checkForm(const nlohmann::json& json, const common::Schema& schema, const std::string& path,
               const Report& report);

// Looks for objects of unknown types, beyond the edge of the farm, or in each other's way.
void checkFarm(const FarmPlan& plan, const common::StaticData& data, const Report& report);

// Looks for unknown ids, missing texts, empty prices and other broken references.
void checkReferences(const common::StaticData& data, const ReportInList& reportInList);

}
