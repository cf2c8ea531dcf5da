/*
 * Steps an actor's face through time to see which emote it shows and when blinking may resume.
 */
#include "game/play/kinds/RoleEntity.h"
#include "game/play/presentation/headup/EmotionComponent.h"
#include "game/play/tests/DisplayTest.h"

namespace halcyon::test {
namespace {

class Emotions : public PlayTest {};

TEST_F(Emotions, BlinkingWaitsForTheEndOfAnEmote) {
    constexpr int kBlink = 1, kHurt = 2;  // every 3 s for 0.2 s; from a quarter on, for 1.5 s
    EmotionComponent& face = *Spawn<RoleEntity>(2).Get<EmotionComponent>();
    const auto after = [&](int tenths) {
        // Slightly more than a tenth, so that 30 frames make 3.003 s and rounding cannot leave a
        // limit unreached.
        Frames(tenths, 0.1001);
        return face.GetEmoteId();
    };
    EXPECT_EQ(after(29), 0);
    EXPECT_EQ(after(1), kBlink);
    EXPECT_EQ(after(2), 0);

    face.CheckPlayHurtEmotion(0.24f);
    EXPECT_EQ(after(1), 0);
    face.CheckPlayHurtEmotion(0.26f);
    EXPECT_EQ(after(14), kHurt);
    EXPECT_EQ(after(1), 0);
    // Had the blink timer run on during the hurt emote, its 3 s would be over by now.
    EXPECT_EQ(after(28), 0);

    face.playEmotion(std::array{1.0f, 2.5f, 1.0f});
    EXPECT_EQ(after(19), kHurt);
    face.playEmotion(52002, 0, 0);
    EXPECT_EQ(after(50), 52002);
    face.stopEmotion();
    face.playEmotion(std::array{1.0f, 2.0f});
    EXPECT_EQ(after(1), 0);
}

}  // namespace

}  // namespace halcyon::test
