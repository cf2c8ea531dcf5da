/*
 * Checks that a device wrapped by MakeUnwatched holds passes back until their result is needed.
 * Each case plays a few frames as short step strings, then compares what the inner recording
 * device was given, before and after the screen is read.
 */
#include <gtest/gtest.h>

#include "engine/core/Text.h"
#include "engine/render/RecordingDevice.h"
#include "engine/render/UnwatchedDevice.h"

namespace halcyon {

/// A step such as "ab" wipes picture a and draws b there. S is the screen.
TEST(UnwatchedDevice, PaintsOnlyWhatSomebodyLooksAt) {
    struct Case {
        const char* what;
        std::vector<std::string> frames;
        const char* painted;      // each with the number of its frame
        const char* paintedThen;  // once somebody has looked at the screen
    };
    const Case cases[] = {
        {"shown on the screen", {"a Sa", "a Sa", "a Sa"}, "", "a3 S3"},
        {"painted once", {"a Sa", "Sa", "Sa", "Sa"}, "a1", "a1 S4"},
        {"part of one that stays", {"a ba Sb", "a Sb", "a Sb", "a Sb"}, "a1 b1", "a1 b1 a4 S4"},
        {"painted when it has been shown", {"Sa a", "Sa a", "Sa a"}, "", "a2 S3 a3"},
        {"wiped twice", {"a ba a Sb", "S", "S"}, "a1 b1 a1", "a1 b1 a1 S3"},
    };
    for (const Case& test : cases) {
        // The wrapper takes ownership, so the reference is kept to look inside; it is valid as
        // long as the wrapper lives.
        auto recording = std::make_unique<RecordingDevice>();
        const RecordingDevice& painted = *recording;
        const std::unique_ptr<GpuDevice> device = MakeUnwatched(std::move(recording));
        const auto makePicture = [&] { return device->MakeTexture({.width = 1, .height = 1}, nullptr); };
        const std::map<char, GpuTexture> pictures{{'a', makePicture()}, {'b', makePicture()}};
        std::map<char, GpuTarget> targets{{'S', GpuTarget::Screen}};
        for (const auto& [name, picture] : pictures)
            targets[name] = device->MakeTarget(picture, 0);
        const GpuBuffer buffer = device->MakeBuffer();
        // A pass is named by its target and its width. The loop below uses the frame's number as
        // the width, so "a3" is picture a painted in frame 3.
        const auto getPainted = [&] {
            std::vector<std::string> names;
            for (const RecordingDevice::Pass& pass : painted.Passes())
                for (const auto& [name, target] : targets)
                    if (target == pass.info.target) names.push_back(name + std::to_string(pass.info.width));
            return Text::Join(names, " ");
        };

        int frame = 0;
        for (const std::string& steps : test.frames) {
            device->BeginFrame();
            // The byte carries the frame's number, which shows later how far the held-back writes
            // have got.
            device->WriteBuffer(buffer, std::array{std::byte(++frame)});
            for (const std::string_view step : Text::Split(steps, " ")) {
                device->BeginPass({targets[step[0]], frame, 1, true, true});
                if (step.size() > 1) device->Draw({.textures = {pictures.at(step[1])}});
            }
        }
        EXPECT_EQ(getPainted(), test.painted) << test.what;
        // Orders of the last two frames may wait but older ones must have gone through: after 3
        // frames the buffer holds 1.
        EXPECT_EQ(painted.Content(buffer)[0], std::byte(frame - 2)) << "orders pile up";
        // Reading the screen forces out what it depends on. In the first case that is a3 and S3;
        // frames 1 and 2 are never painted.
        device->Read(GpuTarget::Screen, {0, 0, 1, 1});
        EXPECT_EQ(getPainted(), test.paintedThen) << test.what;
    }
}

}  // namespace halcyon
