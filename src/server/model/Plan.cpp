/*
 * Turns a JSON plan into a new player's farm. readPlan merges a plan with its bases into one text,
 * which applyPlan parses again. farmOf then checks and removes the features' members, expands the
 * short forms, reads the rest over a copy of the first farm, and places and checks everything.
 * Once startFarm has taken the result, the features apply their own parts from the same text. JSON
 * errors leave both entry points as std::invalid_argument.
 */
#include "server/model/Plan.h"

#include "common/records/types/Deco.h"
#include "common/records/types/Pet.h"
#include "server/content/Check.h"
#include "server/core/Feature.h"
#include "server/model/Farm.h"

#include <nlohmann/json.hpp>

#include <fstream>

namespace server {
namespace {

using namespace common;
using Json = nlohmann::json;

constexpr const char* PET_NAME = "もも";

[[noreturn]] void fail(const std::string& what) { throw std::invalid_argument("plan: " + what); }

// A brace marks the argument as JSON text, and without one it is a file name. Files may contain
// comments, text may not. A base goes through the same function, so it can have a base of its own.
Json parse(const std::string& textOrFile) {
    const bool isText = textOrFile.find('{') != std::string::npos;
    std::ifstream file(isText ? "" : textOrFile);
    if (!isText && !file) fail("can't read " + textOrFile);
    Json plan = isText ? Json::parse(textOrFile) : Json::parse(file, nullptr, true, true);
    if (!plan.contains("base")) return plan;
    Json whole = parse(plan["base"].get<std::string>());
    plan.erase("base");
    // Members are replaced whole, not merged: "user": {"petInvenNum": 10} over a base with "user":
    // {"level": 5} loses the level.
    whole.update(plan);
    return whole;
}

Json take(Json& object, const char* name) {
    Json value = object.value(name, Json());
    object.erase(name);
    return value;
}

// Checks the members that belong to features and leaves the others.
void removeFeatureMembers(Json& plan) {
    // These members must be gone before farmOf checks the rest against the schema of FarmPlan,
    // which is not where they are described.
    for (const Feature* feature : features()) {
        const Schema* schema = feature->plan.schema;
        if (!schema) continue;
        for (const Member& member : std::span(schema->members, schema->memberCount))
            if (plan.contains(member.name))
                checkForm(take(plan, member.name), *member.schema, member.name, fail);
    }
}

void addMissingIds(Json& plan, const char* list, const char* idName, int next) {
    if (!plan.contains(list)) return;
    // emplace keeps an id that the plan gives, but the counter moves on regardless: from 0, three
    // records of which the second has id 9 get 0, 9 and 2.
    for (Json& record : plan[list]) record.emplace(idName, next++);
}

void completePet(Json& pet, const Content& content) {
    pet.emplace("petTypeId", content.firstFarm.pets.at(0).petTypeId.number());
    // take also erases the short forms, which are no members of a pet record. A missing one comes
    // back as null, which is not equal to true.
    const bool isFull = take(pet, "fullQuality") == true, isAdult = take(pet, "adult") == true;
    const PetType* type = content.data.petTypeList.find(read<Id>(pet["petTypeId"]));
    if (!type) return; // reported with the other mistakes of the farm
    if (isFull || isAdult) pet["growPoint"] = type->maxGrowPoint;
    if (isFull) pet["quality"] = type->maxQuality;
}

// Turns the short forms of a plan into plain records.
void expand(Json& plan, const Content& content) {
    // The short form wins over a "level" inside "user", and creates "user" if the plan has none.
    if (plan.contains("level")) plan["user"]["level"] = take(plan, "level");
    addMissingIds(plan, "fields", "fieldId", 0);
    addMissingIds(plan, "pets", "petId", 0);
    addMissingIds(plan, "decos", "decoId", 1);
    if (plan.contains("fields"))
        for (Json& field : plan["fields"]) field.emplace("x", -1);
    // Runs after the ids are filled in. Each pet gets a breed here before its growth and quality
    // are derived from that breed.
    if (plan.contains("pets"))
        for (Json& pet : plan["pets"]) completePet(pet, content);
}

void placeTheRest(FarmPlan& plan, const StaticData& data) {
    Placement ground(plan.farm.farmSize);
    const int middle = plan.farm.farmSize / 2;
    // Records with a place go first, so that the search for free places in the second pass sees
    // their ground as taken.
    for (const bool hasPlace : {true, false}) {
        const auto put = [&](auto& record, Footprint area, Layer layer) {
            if ((record.x >= 0) != hasPlace) return;
            if (!hasPlace) {
                const Tile free = ground.getEmptyArea({middle, middle, area.sizeX, area.sizeY}, layer);
                record.x = area.x = free.x;
                record.y = area.y = free.y;
            }
            // Marks the area at once, so the next record without a place is put elsewhere.
            ground.put(area, layer);
        };
        for (FieldRecord& field : plan.fields) put(field, footprintOf(field), Layer::STANDING);
        for (DecoRecord& deco : plan.decos)
            if (const DecoType* type = data.typeOf(deco)) put(deco, footprintOf(deco, *type), layerOf(*type));
    }
}

FarmPlan farmOf(Call& call, Json json) {
    const Content& content = call.world.content;
    removeFeatureMembers(json);
    expand(json, content);
    checkForm(json, schemaOf<FarmPlan>(), "", fail);

    FarmPlan plan = content.firstFarm;
    // Set before the plan is read, so that members under "user" change the player's real record
    // and the others keep their values.
    plan.user = call.user(call.player);
    read(plan, json);
    // Puts back the first farm's items that the plan doesn't name. The match is by type alone, so
    // an item listed with count 0 stays at 0.
    for (const ItemRecord& item : content.firstFarm.items)
        if (!std::ranges::count(plan.items, item.itemTypeId, &ItemRecord::itemTypeId))
            plan.items.push_back(item);
    for (PetRecord& pet : plan.pets)
        if (pet.name.empty()) pet.name = PET_NAME;
    placeTheRest(plan, call.data);
    checkFarm(plan, call.data, fail);
    return plan;
}

}

std::string readPlan(const std::string& textOrFile) try {
    return parse(textOrFile).dump();
} catch (const Json::exception& error) {
    fail(error.what());
}

void applyPlan(Call& call, const std::string& plan) try {
    startFarm(call, farmOf(call, Json::parse(plan)));
    for (const Feature* feature : features())
        if (feature->plan.apply) feature->plan.apply(call, plan);
} catch (const Json::exception& error) {
    fail(error.what());
} catch (const Refusal& refusal) {
    fail(refusal.error);
}

}
