#include "engine/engine.h"
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

// A layout with a title and nine rows.
std::string popup() {
    std::string text = R"(
        <layout size="640 1136">
          <panel name="window" at="320 568" anchor="0.5 0.5" size="560 900" color="#fffaf0" touch="yes">
            <text name="title" at="280 850" font="32" color="#4f3b4e" text="どのお部屋にしますか？"/>)";
    for (int i = 0; i < 9; ++i) {
        std::string y = std::to_string(760 - 80 * i);
        text += "<panel name='row' at='20 " + y + "' size='520 70' color='#fdeecf'>" +
                "<button name='btn' at='450 35' size='100 60' touch='yes'/>" +
                "<text name='name' at='200 35' area='300 0' font='24' color='#4f3b4e' text='ピンクのお部屋'/></panel>";
    }
    return text + R"(</panel>
          <animation name="in"><move node="window" scale="0:0 12:1.1 18:1"/></animation>
        </layout>)";
}

// The popup has 30 nodes, and its file has been read before.
void buildPopup(benchmark::State& state) {
    writeFile(writablePath() + "popup.csb", popup());
    setSearchPaths({writablePath()});
    if (!loadLayout("popup.csb")) return state.SkipWithError("no layout");
    for (auto _ : state) {
        benchmark::DoNotOptimize(loadLayout("popup.csb"));
        drainReleasePool();
    }
}
BENCHMARK(buildPopup)->Unit(benchmark::kMicrosecond);

}  // namespace
