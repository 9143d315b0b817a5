#include "bench/TimeOf.h"
#include "engine/draw/Renderer.h"
#include "engine/engine.h"
#include <benchmark/benchmark.h>

using namespace engine;

// 2,000 sprites from 20 sheets, which all move and turn.
static Scene* showMovingSprites() {
    auto* scene = make<Scene>();
    for (int sheet = 0; sheet < 20; ++sheet) {
        Texture* texture = Texture::fromPixels(64, 64, std::vector<std::uint8_t>(64 * 64 * 4, 255));
        for (int i = 0; i < 100; ++i) {
            auto* sprite = make<Sprite>(frameOf(texture, {i % 4 * 16.f, i / 4 % 4 * 16.f, 16, 16}));
            sprite->setPosition({20.f + i * 6, 20.f + sheet * 50});
            sprite->run(repeatForever(sequence({moveBy(1, {0, 40}), moveBy(1, {0, -40})})));
            sprite->run(repeatForever(rotateBy(2, 360)));
            scene->addChild(sprite);
        }
    }
    replaceScene(scene);
    step(0);
    return scene;
}

// Without the time that GL needs: the sprites are only recorded on a canvas.
static void frameOfMovingSprites(benchmark::State& state) {
    Scene* scene = showMovingSprites();
    Canvas canvas;
    int drawCalls = 0;
    for (auto _ : state) {
        step(1 / 60.f);
        canvas.beginDrawing({0, 0, 640, 1136});
        scene->visit(canvas, {}, {});
        drawCalls = canvas.drawCalls();
    }
    state.counters["drawCalls"] = drawCalls;
}
BENCHMARK(frameOfMovingSprites)->Unit(benchmark::kMicrosecond);

// Counts the time of the whole process, as a software renderer uses threads of its own.
static void drawnFrameOfMovingSprites(benchmark::State& state) {
    showMovingSprites();
    for (auto _ : state) {
        step(1 / 60.f);
        drawView();
    }
    state.counters["drawCalls"] = drawCalls();
}
BENCHMARK(drawnFrameOfMovingSprites)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(300);

// Compares a frame in which nothing moves with one that draws the same screen again.
static void stillFrame(benchmark::State& state) {
    showMovingSprites();
    drawView();
    double still = 0, drawn = 0;
    for (auto _ : state) {
        still += timeOf(drawView);
        redrawView();
        drawn += timeOf(drawView);
    }
    state.counters["ofADrawnFrame"] = still / drawn;
}
BENCHMARK(stillFrame)->Unit(benchmark::kMicrosecond);

// Measures the first frame of a screen whose 20 large pictures were loaded half a second before. They are decoded
// either in the background during this time, or only when the frame is drawn.
static void firstFrameOfAScreen(benchmark::State& state) {
    Scene* sprites = showMovingSprites();
    auto* paper = make<RenderTarget>(Size{640, 400});
    paper->draw(sprites);
    paper->save("paper.png");
    step(0);
    const Bytes picture = readFile(writablePath() + "paper.png").value();
    auto firstFrame = [&picture](bool decodesInBackground) {
        // Only drawn frames decode pictures in the background.
        setFrameDrawer(decodesInBackground ? [] {} : std::function<void()>());
        auto* scene = make<Scene>();
        for (int i = 0; i < 20; ++i) {
            auto* sprite = make<Sprite>(frameOf(Texture::fromBytes(picture)));
            sprite->setPosition({320, 568});
            scene->addChild(sprite);
        }
        replaceScene(scene);
        for (int frame = 0; frame < 30; ++frame) step(1 / 60.f);
        setFrameDrawer({});
        return timeOf(drawView);
    };
    double early = 0, late = 0;
    for (auto _ : state) {
        early += firstFrame(/*decodesInBackground=*/true);
        late += firstFrame(/*decodesInBackground=*/false);
    }
    state.counters["ofALateOne"] = early / late;
}
BENCHMARK(firstFrameOfAScreen)->Unit(benchmark::kMillisecond)->Iterations(10);
