#pragma once

#include <span>
#include <string>

namespace halcyon {

/// What the client was asked for on its command line.
struct Options {
    bool help = false, version = false;
    int width = 1280, height = 720;
    std::string content;   ///< folder of the packed bundles
    std::string data;      ///< persistent data
    std::string settings;  ///< service address, keys, device profile
    bool offscreen = false;
    int frames = 0;   ///< quit after so many; 0: when the player does
    double step = 0;  ///< a fixed frame step in seconds; 0: as time goes by
    std::string shot, script;
    bool strict = false;  ///< a logged error fails the run

    /// An Error with one clear line for whatever is not understood.
    static Options Parse(std::span<const char* const> arguments);
    static std::string Help();
};

}  // namespace halcyon
