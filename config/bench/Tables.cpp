/*
 * Measures how fast the skillMainShow table finds a row, reads one row, reads its index and reads
 * everything. Files builds the table once as text and has TableWriter turn it into index and data
 * bytes; Open makes these available to the table class. The benchmarks whose names end in Only
 * parse the same bytes with protobuf alone, which shows how much of a time is the table's own
 * work. Setup stays outside the timed loops.
 */
#include <benchmark/benchmark.h>

#include "config/Config.pb.h"
#include "config/catalogue/BattleTables.h"
#include "config/tests/OpenTables.h"
#include "engine/core/bench/Allocations.h"

// A table of 50,000 rows with 21 columns. Each reading stands beside a bare parse of the same bytes.
namespace halcyon {
namespace {

constexpr int kRowCount = 50000;

const TableWriter& Files() {
    static const TableWriter files = [] {
        std::string titles, types;
        // Titles and types come from the row class itself, so the header follows its columns.
        // Lists and other types that are not int, float or bool are declared as string.
        for (const Column& column : CVO::ColumnsOf(SkillMainShowCVO::StaticType())) {
            titles += (titles.empty() ? "" : "\t") + column.title;
            types += std::string(types.empty() ? "" : "\t") + (column.type == typeid(int)     ? "int"
                                                               : column.type == typeid(float) ? "float"
                                                               : column.type == typeid(bool)  ? "bool"
                                                                                              : "string");
        }
        std::string text = titles + "\n" + types + "\n";
        // Row i has the key 7 * i, so row 100 has the key 700. The 21 values stand in the order of
        // the columns; a new column in SkillMainShowCVO needs a value here as well.
        for (int i = 0; i < kRowCount; ++i)
            text += Text::From(i) + "\t" + Text::From(i * 7) +
                    "\t150\tattack\tsing_loop\t1.25\t200\tSpark|SparkRing\ttrue\tfalse\tidle_lower\t-1\t-1\t-"
                    "1\t-1\t0.2|3|1\t"
                    "Spark_long_sound_name\tSpark_hit\t-1\t-1\t-1\n";
        return TableWriter(text);
    }();
    return files;
}

const test::OpenTables& Open() {
    // Never deleted, so no destructor runs at exit.
    static const auto& open = *new test::OpenTables("skillMainShow", Files());
    return open;
}

/// Bar: 30 ns, no allocation.
void FindReadRow(benchmark::State& state) {
    Open();
    SkillMainShowCTable table;
    // Reads the keys 0 to 6993 beforehand, so that the loop meets only rows that were already read
    // once.
    for (int i = 0; i < 1000; ++i)
        table.getByID(i * 7);
    int key = 0;
    // Counted from after the warm-up. The result is the sum over all iterations, so a single
    // allocation shows.
    const std::uint64_t before = CountAllocations();
    for (auto _ : state) {
        benchmark::DoNotOptimize(table.getByID(key * 7));
        if (++key == 1000) key = 0;
    }
    state.counters["allocations"] = double(CountAllocations() - before);
}
BENCHMARK(FindReadRow);

/// Bar: 3 µs.
void ReadRow(benchmark::State& state) {
    Open();
    auto table = Make<SkillMainShowCTable>();
    int position = 0;
    // Whatever the table does on first use happens here, outside the timing.
    table->getItemAt(position);
    for (auto _ : state) {
        // Each read must meet a row that this table has not read yet. After the last one a fresh
        // table takes over with the clock stopped; that iteration reads nothing while timed, which
        // is one in 50,000.
        if (++position == kRowCount) {
            state.PauseTiming();
            table = Make<SkillMainShowCTable>();
            table->getItemAt(position = 0);
            state.ResumeTiming();
            continue;
        }
        benchmark::DoNotOptimize(table->getItemAt(position));
    }
}
BENCHMARK(ReadRow);

void ParseRowOnly(benchmark::State& state) {
    // Takes one row out of the data and serializes it again, so that the loop parses only the
    // bytes of that row.
    const std::string row = [] {
        com::brindle::halcyon::api::config::ConfigData data;
        data.ParseFromString(Files().data);
        return data.config_row(100).SerializeAsString();
    }();
    for (auto _ : state) {
        com::brindle::halcyon::api::config::ConfigRow parsed;
        parsed.ParseFromString(row);
        benchmark::DoNotOptimize(parsed);
    }
}
BENCHMARK(ParseRowOnly);

/// Bar: 20 ms.
void ReadIndex(benchmark::State& state) {
    Open();
    // A new table each time, since one that has its index would have less to do.
    for (auto _ : state)
        SkillMainShowCTable().Init();
}
BENCHMARK(ReadIndex)->Unit(benchmark::kMillisecond);

/// Bar: 150 ms.
void ReadAll(benchmark::State& state) {
    Open();
    for (auto _ : state)
        SkillMainShowCTable().loadAll();
}
BENCHMARK(ReadAll)->Unit(benchmark::kMillisecond);

// The message is made inside the loop, so its construction and destruction are timed too.
template <class Message>
void ParseOnly(benchmark::State& state, const std::string& bytes) {
    for (auto _ : state) {
        Message message;
        message.ParseFromString(bytes);
        benchmark::DoNotOptimize(message);
    }
}
void ParseIndexOnly(benchmark::State& state) {
    ParseOnly<com::brindle::halcyon::api::config::ConfigTable>(state, Files().index);
}
void ParseAllOnly(benchmark::State& state) {
    ParseOnly<com::brindle::halcyon::api::config::ConfigData>(state, Files().data);
}
BENCHMARK(ParseIndexOnly)->Unit(benchmark::kMillisecond);
BENCHMARK(ParseAllOnly)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace halcyon
