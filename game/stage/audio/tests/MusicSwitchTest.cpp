/*
 * Checks MusicSwitch by small stories, without playing anything. Follow carries out the words of a
 * story on a fresh MusicSwitch, and "hear" compares the pieces that have a clip, with their
 * levels, to the text expected. One count of "wait" moves a fade by 25 per cent, so four complete
 * it.
 */
#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>
#include <sstream>

#include "game/stage/audio/MusicSwitch.h"

namespace halcyon {
namespace {

/// What is heard, in the order of the names: "A100,B25" in per cent, or "-".
std::string Heard(const MusicSwitch& music) {
    // A player still waiting for its clip is left out. Sorting makes the text independent of which
    // player has which piece; it has room for two.
    std::vector<std::string> parts;
    for (const MusicSwitch::Player& player : music.GetPlayers())
        if (player.clip) parts.push_back(player.name + std::to_string(std::lround(player.ratio * 100)));
    std::ranges::sort(parts);
    return parts.empty() ? "-" : parts.size() == 1 ? parts[0] : parts[0] + "," + parts[1];
}

/// "play 1 A" asks for A and lets its clip arrive, "ask" and "arrive" do one each; "wait" counts 1/8 s.
void Follow(const char* story) {
    MusicSwitch music;
    std::istringstream words(story);
    for (std::string verb, name; words >> verb;) {
        int number = 0;
        // The number comes before the name. "arrive" and "hear" have only a name, "stop" and
        // "wait" only a number, "stopAll" neither.
        if (verb != "arrive" && verb != "hear" && verb != "stopAll") words >> number;
        if (verb != "stop" && verb != "wait" && verb != "stopAll") words >> name;

        if (verb == "play" || verb == "ask") music.Request(number, name);
        if (verb == "play" || verb == "arrive") music.Arrive(name, Make<AudioClip>());
        if (verb == "stop") music.Stop(number);
        if (verb == "stopAll") music.StopAll();
        while (verb == "wait" && number-- > 0)
            music.Step(0.125f);
        if (verb == "hear") {
            EXPECT_EQ(Heard(music), name) << "before character " << words.tellg();
        }
    }
}

TEST(MusicSwitchTest, PlaysTheRightPieceAtTheRightLevel) {
    // A new piece rises from the first count, but the old one falls from the second: after two
    // counts B is at 50 and A still at 75. A last piece that is stopped holds for 8 counts, one
    // second, and then fades in 4. Stopped at 25 per cent, it first needs 3 counts to reach 100,
    // so it is still full after 3 + 8 = 11.
    const std::pair<const char*, const char*> stories[] = {
        {"fades in", "ask 1 A wait 2 hear - arrive A hear A0 wait 2 hear A50 wait 9 hear A100"},
        {"a higher type wins",
         "play 1 A wait 4 play 2 B wait 2 hear A75,B50 wait 3 hear B100 play 1 C wait 9 hear B100"},
        {"the later one of a type wins", "play 2 A wait 4 play 2 B wait 9 hear B100 stop 2 hear A0,B100"},
        {"goes on where it is",
         "play 1 A wait 4 play 2 B wait 3 hear A50,B75 stop 2 wait 1 hear A75,B75 wait 3 hear A100"},
        {"the last one holds", "play 1 A wait 4 stopAll wait 8 hear A100 wait 2 hear A50 wait 2 hear -"},
        {"it completes its fade before it holds", "play 1 A wait 1 stop 1 wait 11 hear A100 wait 4 hear -"},
        {"a clip ends the hold", "play 1 A wait 4 stop 1 wait 1 play 1 B wait 5 hear B100"},
        {"a missing clip is silence",
         "play 1 A wait 4 ask 2 B stop 9 wait 12 hear - stop 2 wait 4 hear A100"},
        {"asked twice it never breaks", "play 1 A wait 4 play 2 A hear A100 stop 1 wait 20 hear A100"},
        {"a third cuts off the oldest", "play 1 A wait 4 play 1 B wait 2 play 1 C hear B50,C0"},
        {"no priority, no part", "play -1 A wait 4 hear -"},
    };
    for (const auto& [name, story] : stories) {
        SCOPED_TRACE(name);
        Follow(story);
    }
}

}  // namespace
}  // namespace halcyon
