/*
 * Turns short texts into an open bundle held in memory, and runs frames until something is done.
 * PackTestFile makes one asset, PackTestFiles writes several as the bytes of a bundle, and
 * OpenTestFiles opens those. ContentTest unloads what is still open after a test.
 */
#pragma once

#include <gtest/gtest.h>
#include <thread>

#include "engine/app/FrameLoop.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Background.h"
#include "engine/asset/BundleFile.h"
#include "engine/asset/BundleWriter.h"
#include "engine/asset/PackJson.h"
#include "engine/asset/PackedAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/object/Nothing.h"
#include "engine/scene/World.h"

namespace halcyon {

/// Content made of texts: {"UI/Menu.prefab", R"({"name": "Menu"})"}.
struct TestFile {
    std::string path, text;
};

inline BundleWriter::Asset PackTestFile(const TestFile& file) {
    // Without a dot rfind answers npos, which min turns into the path's size: the extension is
    // then empty.
    const std::string extension = file.path.substr(std::min(file.path.rfind('.'), file.path.size()));
    const AssetKind* kind = AssetKind::Find(extension);
    // Texts of a kind that holds data are parsed as JSON and packed; others go in as they are.
    return {file.path, extension, kind && kind->isData ? PackJson(Json::Parse(file.text)) : file.text, {}};
}

inline std::string PackTestFiles(const std::vector<TestFile>& files, std::string_view key = {}) {
    BundleWriter writer("assets/content/");
    for (const TestFile& file : files)
        writer.Add(PackTestFile(file));
    return writer.Write(key);
}

inline Ptr<Bundle> OpenTestFiles(const std::vector<TestFile>& files) {
    return Make<Bundle>(BundleFile::FromBytes(PackTestFiles(files), {}), "test");
}

/// Runs frames; the workers keep up with them, however busy the machine is.
template <class IsDone>
void RunUntil(const IsDone& isDone) {
    // After 60 seconds it gives up without failing, so the test has to check the outcome itself.
    for (const Stopwatch watch; !isDone() && watch.Seconds() < 60;) {
        WaitForWorkers();
        FrameLoop::RunFrame(0.01);
        std::this_thread::yield();
    }
}

/// Closes what a test has opened.
class ContentTest : public testing::Test {
protected:
    void TearDown() override {
        while (!Bundle::AllOpen().empty())
            Bundle::AllOpen().back()->Unload(true);
        World::Clear();
    }
};

}  // namespace halcyon
