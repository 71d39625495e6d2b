/*
 * Reduces the counted colours of a film to a palette of limited size. All shades start in one
 * cluster, and the one with the largest error is split in two until there are enough. Each
 * cluster's mean becomes a colour, and `indexOf` leads from a shade to it.
 */
#include "lanholm/gif/Palette.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>

namespace Lanholm {

namespace {

using Channels = std::array<double, 3>;

struct Shade {
    Rgb565 color;
    Channels channels;
    double weight;
};

Channels channelsOf(Rgb565 color) {
    return {(color >> 11) * 255.0 / 31, (color >> 5 & 63) * 255.0 / 63, (color & 31) * 255.0 / 31};
}

// The shades that share one colour of the palette.
struct Cluster {
    std::span<Shade> shades;
    Channels mean{};
    std::size_t widestChannel = 0;
    double error = 0; // along that channel

    // Needs at least one member, as the mean is divided by their weight. Shades of 100 with weight
    // 3 and 200 with weight 1 have the mean 125 and the error 7500.
    explicit Cluster(std::span<Shade> members)
        : shades(members) {
        for (std::size_t channel = 0; channel < mean.size(); ++channel) {
            double weight = 0, sum = 0, squares = 0;
            for (const Shade& shade : shades) {
                weight += shade.weight;
                sum += shade.weight * shade.channels[channel];
            }
            mean[channel] = sum / weight;
            for (const Shade& shade : shades)
                squares += shade.weight * std::pow(shade.channels[channel] - mean[channel], 2);
            // A single shade keeps the error 0, so that rounding can't make it look divisible.
            if (squares <= error || shades.size() == 1) continue;
            error = squares;
            widestChannel = channel;
        }
    }

    // Keeps the darker half and returns the other.
    Cluster split() {
        const auto lighter = std::ranges::partition(shades, [this](const Shade& shade) {
            return shade.channels[widestChannel] < mean[widestChannel];
        });
        *this = Cluster({shades.begin(), lighter.begin()});
        return Cluster({lighter.begin(), lighter.end()});
    }
};

}

// Splits the cluster with the largest error until there are enough.
Palette::Palette(const std::vector<std::uint32_t>& counts, std::size_t mostColors)
    : indexOf(RGB565_COLORS) {
    // The clusters only point into this vector and reorder it, so it must not grow or go away
    // before they do.
    std::vector<Shade> shades;
    for (std::size_t color = 0; color < counts.size(); ++color) {
        if (counts[color] > 0)
            shades.push_back({Rgb565(color), channelsOf(Rgb565(color)), double(counts[color])});
    }
    if (shades.empty()) return;

    std::vector clusters{Cluster(shades)};
    while (clusters.size() < mostColors) {
        Cluster& worst = *std::ranges::max_element(clusters, {}, &Cluster::error);
        // Only exact colours are left, so the palette stays smaller than allowed.
        if (worst.error == 0) break;
        // The split is finished before the vector grows, after which `worst` may no longer be
        // valid.
        clusters.push_back(worst.split());
    }
    for (const Cluster& cluster : clusters) {
        // Read before the cluster's three bytes are added: with 6 bytes present, the index is 2.
        for (const Shade& shade : cluster.shades) indexOf[shade.color] = std::uint8_t(rgb.size() / 3);
        for (const double channel : cluster.mean) rgb.push_back(std::uint8_t(std::lround(channel)));
    }
}

}
