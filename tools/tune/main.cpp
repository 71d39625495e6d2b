// Turns a .tune file into a WAV file, to listen to it: tune assets/sound/wolf.tune wolf.wav
#include "common/wholeFiles.h"
#include "engine/sound/Render.h"

#include <chrono>
#include <fstream>
#include <iostream>

namespace {

// The samples are interleaved for two channels. Numbers are written as they lie in memory, which
// fits the format only on a little-endian machine: there number(2, 2) gives the bytes 02 00.
void writeWav(const std::string& path, const std::vector<int16_t>& samples) {
    std::ofstream file(path, std::ios::binary);
    auto number = [&](uint32_t value, int bytes) {
        file.write(reinterpret_cast<const char*>(&value), bytes);
    };
    uint32_t size = uint32_t(samples.size() * 2);
    file << "RIFF";
    // The 36 bytes are the rest of the header after this field: 4 for "WAVE", 24 for the format
    // block and 8 for the start of the data block.
    number(36 + size, 4);
    file << "WAVEfmt ";
    number(16, 4);
    number(1, 2); // plain samples
    number(2, 2); // channels
    number(engine::SOUND_RATE, 4);
    // Two channels of 2 bytes make 4 bytes a frame.
    number(engine::SOUND_RATE * 4, 4);
    number(4, 2);
    number(16, 2);
    file << "data";
    number(size, 4);
    file.write(reinterpret_cast<const char*>(samples.data()), size);
    // Without the flush, a late write error would surface only in the destructor, which reports
    // nothing.
    file.flush();
    if (!file) throw std::runtime_error("can't write " + path);
}

}

int main(int count, char** arguments) try {
    if (count != 3) {
        std::cerr << "usage: tune FILE.tune FILE.wav\n";
        return 2;
    }
    const auto text = common::readFile(arguments[1]);
    if (!text) throw std::runtime_error(std::string("can't read ") + arguments[1]);
    auto start = std::chrono::steady_clock::now();
    // The time covers parsing and rendering, not the files.
    auto samples = engine::render(engine::parseTune(*text, arguments[1]), engine::SOUND_RATE);
    std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
    writeWav(arguments[2], samples);
    std::cout << arguments[1] << ": " << double(samples.size()) / 2 / engine::SOUND_RATE << " s, made in "
              << took.count() << " ms\n";
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
