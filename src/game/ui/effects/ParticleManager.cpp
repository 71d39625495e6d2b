#include "game/ui/effects/ParticleManager.h"

#include "common/TextReader.h"
#include "common/records/types/Settings.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Particles.h"

namespace game {

namespace {

using Settings = engine::ParticleSettings;
using Tone = Settings::Tone;

using common::inQuotes;
using common::SyntaxError;
using common::Words;

Tone tone(Words& in) { return {in.number(), in.number(), in.number(), in.number()}; }
engine::Point point(Words& in) { return {in.number(), in.number()}; }

bool flag(Words& in) {
    if (in.accept("true")) return true;
    if (in.accept("false")) return false;
    throw SyntaxError("true or false belongs here");
}

// What a line can begin with; its numbers follow.
const std::map<std::string_view, void (*)(Settings&, Words&)> MEMBERS = {
    {"totalParticle", [](Settings& s, Words& in) { s.total = in.integer(); }},
    {"emissionRate", [](Settings& s, Words& in) { s.emissionRate = in.number(); }},
    {"duration", [](Settings& s, Words& in) { s.duration = in.number(); }},
    {"speed", [](Settings& s, Words& in) { s.speed.value = in.number(); }},
    {"speedVar", [](Settings& s, Words& in) { s.speed.variance = in.number(); }},
    {"angle", [](Settings& s, Words& in) { s.angle.value = in.number(); }},
    {"angleVar", [](Settings& s, Words& in) { s.angle.variance = in.number(); }},
    {"life", [](Settings& s, Words& in) { s.life.value = in.number(); }},
    {"lifeVar", [](Settings& s, Words& in) { s.life.variance = in.number(); }},
    {"startSize", [](Settings& s, Words& in) { s.startSize.value = in.number(); }},
    {"startSizeVar", [](Settings& s, Words& in) { s.startSize.variance = in.number(); }},
    {"endSize", [](Settings& s, Words& in) { s.endSize = in.number(); }},
    {"radialAccel", [](Settings& s, Words& in) { s.radialAccel.value = in.number(); }},
    {"radialAccelVar", [](Settings& s, Words& in) { s.radialAccel.variance = in.number(); }},
    {"tangentialAccel", [](Settings& s, Words& in) { s.tangentialAccel.value = in.number(); }},
    {"tangentialAccelVar", [](Settings& s, Words& in) { s.tangentialAccel.variance = in.number(); }},
    {"gravity", [](Settings& s, Words& in) { s.gravity = point(in); }},
    {"posVar", [](Settings& s, Words& in) { s.positionVariance = point(in); }},
    {"startColor", [](Settings& s, Words& in) { s.startColor = tone(in); }},
    {"startColorVar", [](Settings& s, Words& in) { s.startColorVariance = tone(in); }},
    {"endColor", [](Settings& s, Words& in) { s.endColor = tone(in); }},
    {"endColorVar", [](Settings& s, Words& in) { s.endColorVariance = tone(in); }},
    {"BlendAdditive", [](Settings& s, Words& in) { s.additive = flag(in); }},
};

void readLine(Words words, std::optional<Settings>& settings) {
    if (!settings) {
        if (!words.accept("type")) throw SyntaxError("the first word is \"type\"");
        const std::string& type = words.next();
        settings = Settings::preset(type);
        if (!settings) throw SyntaxError("no type " + inQuotes(type));
        return;
    }
    const std::string& key = words.next();
    const auto member = MEMBERS.find(key);
    if (member == MEMBERS.end()) throw SyntaxError("no setting " + inQuotes(key));
    member->second(*settings, words);
    words.expectEnd();
}

}

std::shared_ptr<engine::Particles> ParticleManager::createParticleFromTableFile(const std::string& name) {
    const std::string file = name + ".txt";
    const auto text = engine::Engine::get().files().readShipped(file);
    if (!text) return common::log("no particles in " + file), nullptr;
    std::optional<Settings> settings;
    const auto read = [&](const common::TextLine& line) { readLine(Words(line.text), settings); };
    if (!common::readLines(*text, file, read)) return nullptr;
    return settings ? engine::make<engine::Particles>(*settings) : nullptr;
}

}
