/*
 * Turns a table file into a particle system. The type named in the table picks a preset, and the
 * values found in the table then overwrite it one by one; what is absent or of another kind keeps
 * the preset's value. Three lists tie the keys of the file to the fields of the settings, so a new
 * key mostly needs just a new row. Failures end in the log and a null pointer.
 */
#include "game/ui/effects/ParticleManager.h"

#include "common/TextReader.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Particles.h"
#include "game/ui/effects/TableText.h"

namespace game {

namespace {

using Settings = engine::ParticleSettings;
using Map = TableText::Map;

// These are functions because most of the numbers lie one level deeper, as in speed.value, where a
// plain pointer to a member of Settings can't reach.
constexpr std::pair<const char*, float& (*)(Settings&)> NUMBERS[] = {
    {"speed", [](Settings& s) -> float& { return s.speed.value; }},
    {"speedVar", [](Settings& s) -> float& { return s.speed.variance; }},
    {"angle", [](Settings& s) -> float& { return s.angle.value; }},
    {"angleVar", [](Settings& s) -> float& { return s.angle.variance; }},
    {"life", [](Settings& s) -> float& { return s.life.value; }},
    {"lifeVar", [](Settings& s) -> float& { return s.life.variance; }},
    {"startSize", [](Settings& s) -> float& { return s.startSize.value; }},
    {"startSizeVar", [](Settings& s) -> float& { return s.startSize.variance; }},
    {"endSize", [](Settings& s) -> float& { return s.endSize; }},
    {"radialAccel", [](Settings& s) -> float& { return s.radialAccel.value; }},
    {"radialAccelVar", [](Settings& s) -> float& { return s.radialAccel.variance; }},
    {"duration", [](Settings& s) -> float& { return s.duration; }},
    {"tangentialAccel", [](Settings& s) -> float& { return s.tangentialAccel.value; }},
    {"tangentialAccelVar", [](Settings& s) -> float& { return s.tangentialAccel.variance; }},
    {"emissionRate", [](Settings& s) -> float& { return s.emissionRate; }},
};
// For these keys and the tones below, the table holds a reference to another map with the parts.
constexpr std::pair<const char*, engine::Point Settings::*> POINTS[] = {
    {"gravity", &Settings::gravity},
    {"posVar", &Settings::positionVariance},
};
constexpr std::pair<const char*, Settings::Tone Settings::*> TONES[] = {
    {"startColor", &Settings::startColor},
    {"startColorVar", &Settings::startColorVariance},
    {"endColor", &Settings::endColor},
    {"endColorVar", &Settings::endColorVariance},
};

// Null both when the key is missing and when its value is of another type, so a text where a
// number belongs counts as absent.
template <class T> const T* find(const Map& map, const char* key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : std::get_if<T>(&found->second);
}

// What the map doesn't have stays as it is.
void take(const Map& map, const char* key, float& value) {
    if (const float* found = find<float>(map, key)) value = *found;
}

std::optional<Settings> settingsOf(const TableText& table) {
    const Map& root = table.root();
    const std::string* type = find<std::string>(root, "type");
    auto settings = type ? Settings::preset(*type) : std::nullopt;
    // Without a known preset there is nothing to fill in, so the rest isn't read.
    if (!settings) return {};
    // The number is read as a float and loses its fraction: 50.9 makes 50 particles.
    if (const float* total = find<float>(root, "totalParticle")) settings->total = static_cast<int>(*total);
    for (const auto& [key, member] : NUMBERS) take(root, key, member(*settings));
    if (const std::string* additive = find<std::string>(root, "BlendAdditive"))
        settings->additive = *additive == "true" || (*additive != "false" && settings->additive);
    for (const auto& [key, member] : POINTS) {
        const Map* map = table.mapIn(root, key);
        if (!map) continue;
        take(*map, "x", (*settings.*member).x);
        take(*map, "y", (*settings.*member).y);
    }
    for (const auto& [key, member] : TONES) {
        const Map* map = table.mapIn(root, key);
        if (!map) continue;
        // The names are bound by position, so they have to follow the order of the fields in Tone.
        // They are references: what is taken goes straight into the settings.
        auto& [r, g, b, a] = *settings.*member;
        for (const auto& [letter, part] : {std::pair("r", &r), {"g", &g}, {"b", &b}, {"a", &a}})
            take(*map, letter, *part);
    }
    return settings;
}

}

std::shared_ptr<engine::Particles> ParticleManager::createParticleFromTableFile(const std::string& name) {
    const std::string file = name + ".txt";
    const auto text = engine::Engine::get().files().readShipped(file);
    // The comma logs first and then returns the null pointer.
    if (!text) return common::log("no particles in " + file), nullptr;
    try {
        // Reading the text may throw a SyntaxError, caught below. An unknown type is no such error
        // and is logged apart.
        const auto settings = settingsOf(TableText(*text));
        if (settings) return engine::make<engine::Particles>(*settings);
        common::log(file + ": no known type of particles");
    } catch (const common::SyntaxError& error) {
        common::log(file + ": " + error.what());
    }
    return nullptr;
}

}
