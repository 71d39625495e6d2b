#pragma once
#include "common/StaticData.h"
#include "server/content/ServerContent.h"
#include <functional>

namespace server {

// Told of a mistake in the record with this place in this list.
using Complain = std::function<void(std::string_view list, std::size_t index, const std::string& what)>;

// Looks for members that nobody reads and for values of the wrong kind.
void checkForm(const nlohmann::json& document, const Complain& complain);

using Tell = std::function<void(const std::string& what)>;
void checkForm(const nlohmann::json& json, const common::Type& type, const std::string& path,
               const Tell& tell);

// Looks for objects of unknown types, beyond the edge of the farm, or in each other's way.
void checkFarm(const FarmPlan& plan, const common::StaticData& data, const Tell& tell);

// Looks for ids that lead nowhere, missing texts, prices in nothing, and what else would trip a player.
void checkMeaning(const common::StaticData& data, const Complain& complain);

}
