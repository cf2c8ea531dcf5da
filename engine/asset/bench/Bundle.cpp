/*
 * Measures reading a whole encrypted bundle, opening one, and looking up dependencies in a large
 * manifest. The fixture writes the bundle to a temporary file before each run and deletes it
 * afterwards; BareMemcpy copies the same bytes in memory as a yardstick for the others.
 */
#include "engine/asset/Bundle.h"

#include <benchmark/benchmark.h>
#include <filesystem>
#include <unistd.h>

#include "engine/asset/BundleFile.h"
#include "engine/asset/BundleManifest.h"
#include "engine/asset/BundleWriter.h"
#include "engine/asset/PackJson.h"
#include "engine/core/Json.h"
#include "engine/platform/Files.h"

namespace halcyon {
namespace {

constexpr const char* kKey = "abcdefghijklmnop";

/// 64 MB in assets of 64 KB, in the system's file cache.
class BundleBench : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        BundleWriter writer;
        for (int i = 0; i < 1024; ++i) {
            std::string bytes(64 << 10, '\0');
            for (std::size_t k = 0; k < bytes.size(); ++k)
                bytes[k] = char(k * 2654435761u >> 13);
            writer.Add({"Folder/Asset" + std::to_string(i) + ".bytes", ".bytes", std::move(bytes), {}});
        }
        m_Bytes = writer.Write(kKey);
        Files::Write(m_File, m_Bytes);
    }
    void TearDown(benchmark::State&) override { Files::Delete(m_File); }

protected:
    // The process id keeps runs at the same time from sharing a file.
    const std::string m_File =
        std::filesystem::temp_directory_path() / ("halcyon-bench-" + std::to_string(getpid()));
    std::string m_Bytes;
};

/// Bar: 1 GB/s with everything in it read.
BENCHMARK_F(BundleBench, OpenAndReadAll)(benchmark::State& state) {
    for (auto _ : state) {
        const auto file = BundleFile::Open(m_File, 0, kKey);
        for (const BundleFile::Entry& entry : file->GetEntries())
            benchmark::DoNotOptimize(file->Read(entry).data());
    }
    state.SetBytesProcessed(std::int64_t(state.iterations() * m_Bytes.size()));
}

// Bundle::Open takes its key from SetKey, not as an argument. The rate counts the whole file
// although the loop loads no asset.
BENCHMARK_F(BundleBench, Open)(benchmark::State& state) {
    Bundle::SetKey(kKey);
    for (auto _ : state)
        Bundle::Open(m_File)->Unload();
    state.SetBytesProcessed(std::int64_t(state.iterations() * m_Bytes.size()));
}

BENCHMARK_F(BundleBench, BareMemcpy)(benchmark::State& state) {
    // Each substr allocates and copies 64 KB, the size of one asset.
    for (auto _ : state)
        for (std::size_t i = 0; i < m_Bytes.size(); i += 64 << 10)
            benchmark::DoNotOptimize(m_Bytes.substr(i, 64 << 10).data());
    state.SetBytesProcessed(std::int64_t(state.iterations() * m_Bytes.size()));
}

/// Among 10,000 bundles; it happens for every asset that is loaded.
void FindWhatABundleNeeds(benchmark::State& state) {
    Json bundles = Json::EmptyList(), manifest;
    std::vector<std::string> names;
    for (int i = 0; i < 10'000; ++i) {
        names.push_back("a_ui_icon_item" + std::to_string(i) + ".bundle");
        Json entry, needs = Json::EmptyList();
        // Every bundle needs item 0, the first one itself included.
        needs.Add(names.front());
        entry["name"] = names.back();
        entry["dependencies"] = std::move(needs);
        bundles.Add(std::move(entry));
    }
    manifest["class"] = "BundleManifest";
    manifest["bundles"] = std::move(bundles);
    BundleWriter writer;
    writer.Add({"Manifest.asset", ".asset", PackJson(manifest), {}});
    const auto bundle = Make<Bundle>(BundleFile::FromBytes(writer.Write(), {}), "manifest");
    const auto loaded = bundle->Load<BundleManifest>("Manifest.asset");
    std::size_t next = 0;
    // 7919 shares no factor with 10,000, so the steps 7919, 5838, 3757 and so on visit all names
    // before one repeats, in an order that jumps around the list.
    for (auto _ : state)
        benchmark::DoNotOptimize(loaded->GetAllDependencies(names[(next += 7919) % names.size()]).data());
    bundle->Unload();
}
BENCHMARK(FindWhatABundleNeeds);

}  // namespace
}  // namespace halcyon
