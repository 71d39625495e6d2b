#include "game/ui/effects/ParticleManager.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Particles.h"

#include <sstream>
#include <stdexcept>

namespace game {

namespace {

using Settings = engine::ParticleSettings;
using Tone = Settings::Tone;

std::istream& operator>>(std::istream& in, Tone& tone) { return in >> tone.r >> tone.g >> tone.b >> tone.a; }
std::istream& operator>>(std::istream& in, engine::Point& point) { return in >> point.x >> point.y; }

// What a line can begin with; its numbers follow.
const std::map<std::string_view, void (*)(Settings&, std::istream&)> MEMBERS = {
    {"totalParticle", [](Settings& s, std::istream& in) { in >> s.total; }},
    {"emissionRate", [](Settings& s, std::istream& in) { in >> s.emissionRate; }},
    {"duration", [](Settings& s, std::istream& in) { in >> s.duration; }},
    {"speed", [](Settings& s, std::istream& in) { in >> s.speed.value; }},
    {"speedVar", [](Settings& s, std::istream& in) { in >> s.speed.variance; }},
    {"angle", [](Settings& s, std::istream& in) { in >> s.angle.value; }},
    {"angleVar", [](Settings& s, std::istream& in) { in >> s.angle.variance; }},
    {"life", [](Settings& s, std::istream& in) { in >> s.life.value; }},
    {"lifeVar", [](Settings& s, std::istream& in) { in >> s.life.variance; }},
    {"startSize", [](Settings& s, std::istream& in) { in >> s.startSize.value; }},
    {"startSizeVar", [](Settings& s, std::istream& in) { in >> s.startSize.variance; }},
    {"endSize", [](Settings& s, std::istream& in) { in >> s.endSize; }},
    {"radialAccel", [](Settings& s, std::istream& in) { in >> s.radialAccel.value; }},
    {"radialAccelVar", [](Settings& s, std::istream& in) { in >> s.radialAccel.variance; }},
    {"tangentialAccel", [](Settings& s, std::istream& in) { in >> s.tangentialAccel.value; }},
    {"tangentialAccelVar", [](Settings& s, std::istream& in) { in >> s.tangentialAccel.variance; }},
    {"gravity", [](Settings& s, std::istream& in) { in >> s.gravity; }},
    {"posVar", [](Settings& s, std::istream& in) { in >> s.positionVariance; }},
    {"startColor", [](Settings& s, std::istream& in) { in >> s.startColor; }},
    {"startColorVar", [](Settings& s, std::istream& in) { in >> s.startColorVariance; }},
    {"endColor", [](Settings& s, std::istream& in) { in >> s.endColor; }},
    {"endColorVar", [](Settings& s, std::istream& in) { in >> s.endColorVariance; }},
    {"BlendAdditive", [](Settings& s, std::istream& in) { in >> std::boolalpha >> s.additive; }},
};

void readLine(const std::string& line, std::optional<Settings>& settings) {
    std::istringstream words(line.substr(0, line.find('#')));
    std::string key;
    if (!(words >> key)) return;
    if (!settings) {
        std::string type;
        if (key != "type" || !(words >> type)) throw std::runtime_error("the first word is \"type\"");
        settings = Settings::preset(type);
        if (!settings) throw std::runtime_error("no type \"" + type + "\"");
        return;
    }
    const auto member = MEMBERS.find(key);
    if (member == MEMBERS.end()) throw std::runtime_error("no setting \"" + key + "\"");
    member->second(*settings, words);
    if (!words || !(words >> std::ws).eof())
        throw std::runtime_error("\"" + key + "\" has other values than it needs");
}

}

std::shared_ptr<engine::Particles> ParticleManager::createParticleFromTableFile(const std::string& name) {
    const std::string file = name + ".txt";
    const auto text = engine::Engine::get().files().readShipped(file);
    if (!text) return common::log("no particles in " + file), nullptr;
    std::optional<Settings> settings;
    std::istringstream lines(*text);
    int number = 0;
    try {
        for (std::string line; ++number, std::getline(lines, line);) readLine(line, settings);
    } catch (const std::runtime_error& mistake) {
        common::log(file + ":" + std::to_string(number) + ": " + mistake.what());
        return nullptr;
    }
    return settings ? engine::make<engine::Particles>(*settings) : nullptr;
}

}
