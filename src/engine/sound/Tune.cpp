/*
 * Parses the text of a tune into voices and timed notes. Reader works in two passes: its
 * constructor takes in the lines, keeping bars as words, and finish() then measures the parts and
 * plays them in order, turning words into pitches and places into seconds. So tempo, beats and
 * swing hold for the whole tune wherever they stand, whereas a voice must come before its bars and
 * a part before the order that names it. While playing, Reader remembers the octave, the held
 * notes and the chords, on which later words depend.
 */
#include "engine/sound/Tune.h"

#include "common/TextReader.h"
#include "engine/sound/Instruments.h"

#include <deque>
#include <sstream>

namespace engine {
namespace {

using Words = std::vector<std::string>;

// Keeps its line because the words are only understood in finish(), when errors must still point
// to the source.
struct Bar {
    int line = 0;
    Words words;
};
using Bars = std::vector<Bar>;

struct Part {
    std::string name;
    int line = 0;
    Bars chords;
    std::map<int, Bars> voices;
    size_t length = 0; // in bars
};

// The default steps are a major chord with a minor seventh. readChord() replaces only the third,
// fifth and seventh, so the other intervals are the same over every chord. Index 0 is unused, as
// intervals count from 1.
struct Chord {
    int root = 0; // semitones above c, like `bass`
    int bass = 0;
    // Semitones above the root, by interval: [3] is the third.
    std::array<int, 8> steps{0, 0, 2, 4, 5, 7, 9, 10};
};

// Takes "c", "f#" or "eb" (or "C", "F#") off the front: semitones above c.
std::optional<int> takeLetter(std::string_view& word, char first) {
    constexpr int SEMITONES[] = {9, 11, 0, 2, 4, 5, 7}; // for a, b, c .. g
    if (word.empty() || word[0] < first || word[0] > first + 6) return std::nullopt;
    int semitone = SEMITONES[word[0] - first];
    word.remove_prefix(1);
    if (!word.empty() && (word[0] == '#' || word[0] == 'b')) {
        // This may leave the octave: "cb" gives -1 and "b#" gives 12, so that cb4 lies just below
        // c4.
        semitone += word[0] == '#' ? 1 : -1;
        word.remove_prefix(1);
    }
    return semitone;
}

// What follows the letter must equal one of the names in full. "F#m7/C#" gives root 6, bass 1 and
// the steps of "m7"; without a slash the bass is the root.
std::optional<Chord> readChord(std::string_view word) {
    struct Kind {
        std::string_view name;
        int third, fifth, seventh;
    };
    constexpr Kind KINDS[] = {{"", 4, 7, 10},     {"m", 3, 7, 10},    {"7", 4, 7, 10},    {"m7", 3, 7, 10},
                              {"maj7", 4, 7, 11}, {"sus4", 5, 7, 10}, {"sus2", 2, 7, 10}, {"dim", 3, 6, 9},
                              {"aug", 4, 8, 10},  {"6", 4, 7, 9},     {"m6", 3, 7, 9}};
    auto root = takeLetter(word, 'A');
    if (!root) return std::nullopt;
    Chord chord{*root, *root};
    if (auto slash = word.find('/'); slash != word.npos) {
        auto bassName = word.substr(slash + 1);
        auto bass = takeLetter(bassName, 'A');
        if (!bass || !bassName.empty()) return std::nullopt;
        chord.bass = *bass;
        word = word.substr(0, slash);
    }
    for (const Kind& kind : KINDS) {
        if (word != kind.name) continue;
        chord.steps[3] = kind.third;
        chord.steps[5] = kind.fifth;
        chord.steps[7] = kind.seventh;
        return chord;
    }
    return std::nullopt;
}

class Reader {
public:
    Reader(std::string_view text, std::string file)
        : file_(std::move(file)) {
        const auto read = [this](const common::TextLine& line) {
            line_ = line.number;
            readLine(common::Words(line.text, "|[]").rest());
        };
        common::readLines(text, file_, read, [](const std::string& error) { throw TuneError(error); });
    }

    Tune finish() {
        if (parts_.empty()) fail("there are no notes");
        for (Part& part : parts_) measure(part);
        if (order_.empty())
            for (const Part& part : parts_) order_.push_back(&part);
        for (const Part* part : order_) {
            playPart(*part);
            // After playPart(), place 0 is the end of all that has been played. Checking after
            // each part stops a long order early.
            if (secondsAt(0) > LONGEST) fail("the tune lasts longer than ten minutes");
        }
        tune_.barsEnd = secondsAt(0);
        return std::move(tune_);
    }

private:
    [[noreturn]] void fail(const std::string& what) const {
        throw TuneError(file_ + ":" + std::to_string(line_) + ": " + what);
    }

    // Needs at least one word. Bars are recognised first, by their "|", so a voice may bear the
    // name of a setting, such as "room".
    void readLine(const Words& words) {
        const std::string& first = words[0];
        if (words.size() > 1 && words[1] == "|") return readBars(words);
        if (first == "voice") return readVoice(words);
        if (first == "part") return startPart(words);
        if (first == "play") return readOrder(words);
        if (first == "seamless" && words.size() == 1) {
            tune_.loops = true;
            return;
        }
        if (first == "jingle" && words.size() == 1) {
            tune_.jingle = true;
            return;
        }
        if (first == "again" && words.size() > 1) return readAgain(words);
        if (words.size() != 2) fail("\"" + first + "\" is not understood here");
        const std::string& word = words[1];
        if (first == "tempo")
            beatSeconds_ = 60 / number(word, 10, 1000);
        else if (first == "beats")
            beats_ = int(number(word, 1, 12));
        else if (first == "bar")
            freeBarSeconds_ = number(word, 0.01F, 60);
        else if (first == "swing")
            swing_ = share(word);
        else if (first == "volume")
            tune_.volume = share(word);
        else if (first == "room")
            tune_.room = share(word);
        else
            fail("\"" + first + "\" is not understood");
    }

    void readAgain(const Words& words) {
        for (size_t i = 1; i < words.size(); ++i) tune_.again.push_back(number(words[i], -12, 12));
    }

    float number(const std::string& word, float least, float most) const {
        const auto value = common::parseNumber(word);
        if (value && *value >= least && *value <= most) return *value;
        std::ostringstream problem;
        problem << '"' << word << "\" should be a number from " << least << " to " << most;
        fail(problem.str());
    }

    float share(const std::string& word) const { return number(word, 0, 100) / 100; }

    void readVoice(const Words& words) {
        if (words.size() < 3) fail("a voice needs a name and an instrument");
        // Three words followed by pairs of name and value make an odd count.
        if (words.size() % 2 == 0) fail("\"" + words.back() + "\" has no value");
        Tune::Voice voice;
        voice.instrument = findInstrument(words[2]);
        if (!voice.instrument) fail("there is no instrument \"" + words[2] + "\", only " + instrumentNames());
        for (size_t i = 3; i < words.size(); i += 2) setVoice(voice, words[i], words[i + 1]);
        // The index is taken before the voice is added, so it is the place where push_back() will
        // put it.
        if (!voiceNames_.try_emplace(words[1], int(tune_.voices.size())).second)
            fail("there are two voices \"" + words[1] + "\"");
        tune_.voices.push_back(std::move(voice));
    }

    // Percentages are stored as fractions. "left" and "right" set the same field, so the last one
    // counts: "left 50" gives a side of -0.5.
    void setVoice(Tune::Voice& voice, const std::string& name, const std::string& word) const {
        if (name == "says") {
            if (word.find_first_not_of("aeioumh") != word.npos)
                fail("a throat says a, e, i, o, u, m and h only");
            voice.says = word;
            return;
        }
        if (name == "octave")
            voice.octave = int(number(word, -9, 9));
        else if (name == "volume")
            voice.volume = share(word);
        else if (name == "left")
            voice.side = -share(word);
        else if (name == "right")
            voice.side = share(word);
        else if (name == "attack")
            voice.attack = number(word, 0, 10);
        else if (name == "fade")
            voice.fade = number(word, 0, 10);
        else if (name == "tremble")
            voice.tremble = number(word, 0, 100);
        else if (name == "size")
            voice.size = number(word, 10, 1000) / 100;
        else if (name == "rough")
            voice.rough = share(word);
        else if (name == "pedal")
            voice.pedal = number(word, 0, 1) > 0;
        else
            fail("a voice has no \"" + name + "\"");
    }

    void startPart(const Words& words) {
        if (words.size() != 2) fail("a part needs a name of one word");
        if (findPart(words[1])) fail("there are two parts \"" + words[1] + "\"");
        parts_.push_back({words[1], line_});
    }

    const Part* findPart(const std::string& name) const {
        auto part = std::ranges::find(parts_, name, &Part::name);
        return part == parts_.end() ? nullptr : &*part;
    }

    // A part may be named repeatedly, and further "play" lines add to the order.
    void readOrder(const Words& words) {
        for (size_t i = 1; i < words.size(); ++i) {
            const Part* part = findPart(words[i]);
            if (!part) fail("there is no part \"" + words[i] + "\" above");
            order_.push_back(part);
        }
    }

    void readBars(const Words& words) {
        if (parts_.empty()) parts_.push_back({"", line_});
        // More lines for the same voice in a part continue its bars, so "%" may open one of them.
        Bars& bars = barsOf(words[0]);
        if (words.size() == 2) fail("\"" + words[0] + "\" has no bars");
        Words bar;
        for (size_t i = 2; i < words.size(); ++i) {
            if (words[i] != "|") bar.push_back(words[i]);
            // A bar ends at "|" or with the last word of the line, so a closing "|" is optional:
            // "a | c d | e" and "a | c d | e |" both give two bars.
            if (words[i] != "|" && i + 1 < words.size()) continue;
            if (bar.empty()) fail("a bar is empty; \".\" is a rest");
            if (bar == Words{"%"} && bars.empty()) fail("\"%\" has no bar before it to repeat");
            bars.push_back(bar == Words{"%"} ? bars.back() : Bar{line_, bar});
            bar.clear();
        }
    }

    Bars& barsOf(const std::string& name) {
        if (name == "chords") return parts_.back().chords;
        auto voice = voiceNames_.find(name);
        if (voice == voiceNames_.end()) fail("there is no voice \"" + name + "\" above");
        // Creates the entry on first use. readBars() then adds a bar or fails, so no voice of a
        // part is left without bars and checkFits() can rely on front().
        return parts_.back().voices[voice->second];
    }

    // A part is as long as its longest voice or its chords; the others loop to fill it.
    void measure(Part& part) {
        line_ = part.line;
        part.length = part.chords.size();
        for (auto& [voice, bars] : part.voices) part.length = std::max(part.length, bars.size());
        if (part.length == 0) fail("the part is empty");
        for (auto& [voice, bars] : part.voices) checkFits(bars, part);
        if (!part.chords.empty()) checkFits(part.chords, part);
    }

    void checkFits(const Bars& bars, const Part& part) {
        line_ = bars.front().line;
        // Four bars fit twice into eight; three in a part of four would break off in their second
        // round.
        if (part.length % bars.size() == 0) return;
        fail(std::to_string(bars.size()) + " bars do not fit into a part of " + std::to_string(part.length));
    }

    // Voices play one after another, each through the whole part, so the notes are not sorted by
    // time across voices. Resetting the octave and the held note keeps one voice from affecting
    // the next.
    void playPart(const Part& part) {
        for (const auto& [voice, bars] : part.voices) {
            voice_ = voice;
            octave_ = 4;
            held_ = NOTHING;
            for (size_t i = 0; i < part.length; ++i) {
                if (!part.chords.empty()) readChords(part.chords[i % part.chords.size()]);
                const Bar& bar = bars[i % bars.size()];
                line_ = bar.line;
                const size_t first = tune_.notes.size();
                play(bar.words, double(i), 1);
                if (tune_.voices[voice].pedal) holdPedal(first, i);
            }
            // Left in place, these chords would serve the next part even if it has none, and a
            // leading "-" in its chords would repeat the last of them.
            chords_.clear();
        }
        barsPlayed_ += part.length;
    }

    // A string rings until the chord changes, or until it is struck again.
    void holdPedal(size_t first, size_t bar) {
        for (auto note = tune_.notes.begin() + long(first); note != tune_.notes.end(); ++note) {
            // Finds the first chord change after the note starts. With two chords in a bar of 2 s,
            // a note at 0.5 s rings until 1 s, and one at 1 s until 2 s, as the 0.001 skips the
            // change it starts on. Without chords the end of the bar counts.
            double end = 0;
            for (size_t chord = 1; end <= note->start + 0.001; ++chord)
                end = secondsAt(double(bar) + double(chord) / double(std::max(chords_.size(), size_t(1))));
            const auto again = std::find_if(note + 1, tune_.notes.end(), [&](const Tune::Note& later) {
                return later.start > note->start && later.pitches == note->pitches;
            });
            if (again != tune_.notes.end()) end = std::min(end, again->start);
            // The pedal only lengthens notes; one already held for longer keeps its length.
            note->length = std::max(note->length, end - note->start);
        }
    }

    void readChords(const Bar& bar) {
        line_ = bar.line;
        Chord last = chords_.empty() ? Chord{} : chords_.back();
        chords_.clear();
        for (const std::string& word : bar.words) {
            // "-" repeats the chord before it, also across bars; with none before it, it means the
            // same as "C".
            auto chord = word == "-" ? last : readChord(word);
            if (!chord) fail("there is no chord \"" + word + "\"");
            chords_.push_back(last = *chord);
        }
    }

    // The words of a bar, or between two brackets, share its time evenly.
    void play(std::span<const std::string> words, double start, double width) {
        // A place is one word or a group with its brackets: "c [ d e ] f" has three, and d gets a
        // sixth of the bar.
        std::vector<std::span<const std::string>> places;
        for (size_t i = 0; i < words.size(); ++i) {
            size_t first = i;
            for (int depth = 0; i < words.size(); ++i) {
                depth += words[i] == "[" ? 1 : words[i] == "]" ? -1 : 0;
                if (depth <= 0) break;
            }
            if (i == words.size()) fail("a \"[\" is never closed");
            if (words[first] == "]") fail("a \"]\" has no \"[\" before it");
            places.push_back(words.subspan(first, i - first + 1));
        }
        if (places.empty()) fail("\"[ ]\" holds nothing");
        // With four beats, 48 must divide by the count, so 3, 6 or 16 places pass and 5 or 7
        // don't. A group narrower than the bar may hold any number.
        if (width == 1 && !freeBarSeconds_ && beats_ * 12 % places.size() != 0)
            fail(std::to_string(places.size()) + " notes do not share a bar of " + std::to_string(beats_) +
                 " beats evenly");
        width /= double(places.size());
        for (size_t i = 0; i < places.size(); ++i) {
            double place = start + double(i) * width;
            if (places[i].size() == 1)
                playWord(places[i][0], place, width);
            else
                play(places[i].subspan(1, places[i].size() - 2), place, width);
        }
    }

    void playWord(std::string_view word, double place, double width) {
        if (word == ".") {
            held_ = NOTHING;
            return;
        }
        if (word == "-") {
            if (held_ == NOTHING) return;
            // The notes from held_ on are those struck last, one or several together; each is
            // stretched to the end of this place.
            for (size_t i = held_; i < tune_.notes.size(); ++i)
                tune_.notes[i].length = secondsAt(place + width) - tune_.notes[i].start;
            return;
        }
        held_ = tune_.notes.size();
        Tune::Note note{voice_, secondsAt(place), secondsAt(place + width) - secondsAt(place)};
        note.loudness = accentAt(place);
        if (word.ends_with('!') || word.ends_with(',')) {
            note.loudness *= word.back() == '!' ? 1.4F : 0.55F;
            word.remove_suffix(1);
        }
        while (true) { // notes that sound together
            // Splits at "+" before readSlide() splits at ">", so "c+e>g" is a c along with a slide
            // from e to g.
            size_t end = std::min(word.find('+'), word.size());
            note.pitches = readSlide(word.substr(0, end), place);
            tune_.notes.push_back(note);
            if (end == word.size()) return;
            word.remove_prefix(end + 1);
        }
    }

    std::vector<float> readSlide(std::string_view word, double place) {
        std::vector<float> pitches;
        while (true) {
            size_t end = std::min(word.find('>'), word.size());
            // The voice's octave is added after readPitch(), so it shifts letters, numbers and "x"
            // alike and leaves the remembered octave as written.
            int pitch = readPitch(word.substr(0, end), place) + 12 * tune_.voices[voice_].octave;
            if (pitch < 12 || pitch > 120) fail("nobody can hear \"" + std::string(word) + "\" here");
            pitches.push_back(float(pitch));
            if (end == word.size()) return pitches;
            word.remove_prefix(end + 1);
        }
    }

    int readPitch(std::string_view word, double place) {
        if (word == "x") return 60;
        std::string_view rest = word;
        if (auto semitone = takeLetter(rest, 'a')) {
            // An octave holds until the next one: in "c5 d" the d is in octave 5 too. The bound
            // keeps the conversion to int in range.
            if (auto octave = common::parseNumber(rest); octave && std::abs(*octave) < 100)
                octave_ = int(*octave);
            else if (!rest.empty())
                fail("there is no note \"" + std::string(word) + "\"");
            return 12 + 12 * octave_ + *semitone;
        }
        auto interval = common::parseNumber(word);
        if (!interval || *interval < 1 || *interval > 21)
            fail("there is no note \"" + std::string(word) + "\"");
        if (chords_.empty())
            fail("\"" + std::string(word) + "\" counts from a chord, but the part has no chords");
        // Chords share the bar evenly: with two, a place of 2.5 picks the second. The 1e-6 keeps
        // rounding from picking the one before.
        const Chord& chord = chords_[size_t((place - std::floor(place) + 1e-6) * double(chords_.size()))];
        int steps = int(*interval) - 1;
        // 1 is the bass, so it follows the note after a slash, while 8 is the root an octave up.
        // "10" over "Am" is 9 steps, a third of 3 and one octave: 48 + 9 + 3 + 12 = 72.
        if (steps == 0) return 48 + chord.bass;
        return 48 + chord.root + chord.steps[steps % 7 + 1] + steps / 7 * 12;
    }

    // How loud a note is at its place in the bar: musicians stress the beats, and the first most.
    float accentAt(double place) const {
        if (freeBarSeconds_) return 1;
        const double beat = (place - std::floor(place + 1e-6)) * beats_;
        // Notes between beats are softest. With four beats the third gets 0.93 and the second and
        // fourth 0.86; with other counts all beats but the first get 0.86.
        if (std::abs(beat - std::round(beat)) > 0.01) return 0.78F;
        if (std::lround(beat) == 0) return 1;
        return beats_ == 4 && std::lround(beat) == 2 ? 0.93F : 0.86F;
    }

    // Place: bars since the part began. Swing lengthens the first half of every beat.
    double secondsAt(double place) const {
        double bars = double(barsPlayed_) + place;
        if (freeBarSeconds_) return bars * *freeBarSeconds_;
        // The 1e-9 keeps a place that rounding left just under a beat from counting as the end of
        // the beat before.
        double beats = bars * beats_ + 1e-9;
        double whole = std::floor(beats);
        double part = beats - whole;
        // Full swing puts the middle at 2/3: with beats of 0.5 s, a note half a beat in starts
        // after 0.33 s instead of 0.25 s. The two halves still fill the beat, so whole beats stay
        // in time.
        double middle = 0.5 + swing_ / 6;
        part = part < 0.5 ? part * 2 * middle : middle + (part - 0.5) * 2 * (1 - middle);
        return (whole + part) * beatSeconds_;
    }

    static constexpr size_t NOTHING = size_t(-1);
    static constexpr double LONGEST = 600; // seconds, as a slip in the tempo would fill the memory

    std::string file_;
    int line_ = 1;
    Tune tune_;
    std::map<std::string, int> voiceNames_;
    // A deque, since push_back() leaves its elements where they are; a vector would move them as
    // it grows.
    std::deque<Part> parts_; // order_ points into it
    std::vector<const Part*> order_;
    double beatSeconds_ = 0.5;
    int beats_ = 4;
    std::optional<double> freeBarSeconds_;
    double swing_ = 0;

    size_t barsPlayed_ = 0;
    int voice_ = 0;
    int octave_ = 4;
    size_t held_ = NOTHING;     // first of the notes that "-" makes longer
    std::vector<Chord> chords_; // of the current bar
};

}

// Works on its own copy, so a caller can derive several pitches from one tune, each counted from
// the original.
Tune transpose(Tune tune, float semitones) {
    for (Tune::Note& note : tune.notes)
        for (float& pitch : note.pitches) pitch += semitones;
    return tune;
}

Tune parseTune(std::string_view text, const std::string& file) { return Reader(text, file).finish(); }

}
