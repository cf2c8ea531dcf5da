/*
 * Turns the command line into Options by way of one table. Each entry holds an option's name, the
 * name of its value, its help text and a function that stores it, so Parse and Help cannot
 * disagree about what exists. Parse goes from left to right and lets a repeated option overwrite
 * the earlier one. Whatever it cannot use ends in an Error of one line.
 */
#include "app/Options.h"

#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "framework/constants/VersionConfig.h"

namespace halcyon {
namespace {

struct Option {
    const char* name;
    const char* value;  // null for a switch
    const char* help;
    void (*set)(Options& options, const std::string& value);
};

// `least` itself is allowed. The test is written as a negated >= so that a NaN, for which every
// comparison is false, is refused as well.
template <class T>
T Number(const std::string& text, T least) {
    std::optional<T> number = Text::TryParse<T>(text);
    if (!number || !(*number >= least))
        throw Error("a number from " + Text::From(least) + " on is expected, not " + text);
    return *number;
}

void SetSize(Options& options, const std::string& value) {
    // In 1280x720 the x is at index 4: the four characters before it give the width, what follows
    // gives the height. Each must be at least 1.
    std::size_t x = value.find('x');
    if (x == std::string::npos) throw Error("a size such as 1280x720 is expected, not " + value);
    options.width = Number<int>(value.substr(0, x), 1);
    options.height = Number<int>(value.substr(x + 1), 1);
}

// The lower limits keep the defaults apart: 0 means no limit for `frames` and real time for
// `step`, and neither can be given by hand. A new option needs just an entry here.
const Option kOptions[] = {
    {"--help", nullptr, "show this text", [](Options& o, const std::string&) { o.help = true; }},
    {"--version", nullptr, "show the version", [](Options& o, const std::string&) { o.version = true; }},
    {"--size", "WxH", "size of the picture in pixels (1280x720)", SetSize},
    {"--content", "DIR", "packed content, beside its halcyon.builtin",
     [](Options& o, const std::string& v) { o.content = v; }},
    {"--data", "DIR", "where settings and downloads are kept",
     [](Options& o, const std::string& v) { o.data = v; }},
    {"--settings", "FILE", "service address, keys; see below",
     [](Options& o, const std::string& v) { o.settings = v; }},
    {"--offscreen", nullptr, "draw without a window",
     [](Options& o, const std::string&) { o.offscreen = true; }},
    {"--frames", "N", "quit after N frames",
     [](Options& o, const std::string& v) { o.frames = Number<int>(v, 1); }},
    {"--step", "SECONDS", "fixed frame step, for runs that repeat exactly",
     [](Options& o, const std::string& v) { o.step = Number<double>(v, 0.0001); }},
    {"--shot", "FILE", "write the last frame as PNG", [](Options& o, const std::string& v) { o.shot = v; }},
    {"--script", "FILE", "run a Lua file once start-up is done",
     [](Options& o, const std::string& v) { o.script = v; }},
    {"--strict", nullptr, "fail if an error is logged that the script has not allowed",
     [](Options& o, const std::string&) { o.strict = true; }},
};

}  // namespace

Options Options::Parse(std::span<const char* const> arguments) {
    Options options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        std::string name = arguments[i];
        const Option* found = nullptr;
        // Names must match in full, so a form such as --size=1280x720 is unknown.
        for (const Option& option : kOptions)
            if (name == option.name) found = &option;
        if (!found) throw Error("Unknown option " + name + ". Try --help.");
        // The index moves on for options with a value alone, and the loop then continues behind
        // that value. If the option was the last argument, the index now equals the size and there
        // is nothing to take.
        if (found->value && ++i == arguments.size())
            throw Error(name + " needs a value: " + name + " " + found->value);
        try {
            found->set(options, found->value ? arguments[i] : "");
        } catch (const Error& error) {
            // The setters do not know which option they serve, so its name is put in front here,
            // as in "--frames: a number from 1 on is expected, not 0".
            throw Error(name + ": " + error.Message());
        }
    }
    return options;
}

std::string Options::Help() {
    std::string text = "Halcyon, the game client.\n\n";
    for (const Option& option : kOptions) {
        std::string name =
            std::string("  ") + option.name + (option.value ? std::string(" ") + option.value : "");
        // Pads the left column to 22 characters: "  --size WxH" has 12 and gets 10 spaces. A
        // longer entry would be cut off, so a new option has to fit.
        name.resize(22, ' ');
        text += name + option.help + "\n";
    }
    return text + "\nThe settings file is JSON, and may set:\n" + VersionConfig::Help();
}

}  // namespace halcyon
