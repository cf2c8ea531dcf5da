#pragma once

#include <optional>
#include <string>

#include "engine/object/Callback.h"

namespace halcyon {

enum class SystemLanguage {
    Unknown,
    English,
    ChineseSimplified,
    ChineseTraditional,
    Korean,
    Thai,
    Indonesian,
    Vietnamese,
    Spanish,
    Portuguese,
};

/// What the program knows of itself, and how it ends.
namespace Application {

struct Info {
    std::string version, identifier, productName;
    std::string projectId;  ///< may be empty
};
const Info& GetInfo();
void SetInfo(Info info);  ///< once, at the start

SystemLanguage GetSystemLanguage();

int GetTargetFrameRate();  ///< 60 at the start
void SetTargetFrameRate(int framesPerSecond);

// Notices from the window; all active components hear of them.
void NotePaused(bool isPaused);
void NoteFocused(bool isFocused);

/// Handlers are asked before the program quits by the player's wish; one that answers false keeps it running.
void AddQuitRequestHandler(Callback<bool()> handler);
void RemoveQuitRequestHandler(const Callback<bool()>& handler);

/// Ends the program after this frame, if every handler agrees.
void Quit(int exitCode = 0);
std::optional<int> GetExitCode();  ///< once it is to end

/// Ends the program after this frame, whoever disagrees: it cannot go on. The reason says in one line what is
/// wrong and what to do.
void Fail(std::string reason);
const std::string& GetFailure();  ///< empty unless it failed

}  // namespace Application
}  // namespace halcyon
