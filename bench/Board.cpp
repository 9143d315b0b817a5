#include "engine/engine.h"
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int side = 90;  // tiles

// A board of the largest size, with layers for ground, roads and houses.
std::shared_ptr<const TileMap> largeMap() {
    TileMap map;
    map.width = map.height = side;
    map.tileSize = {100, 60};
    map.tileSets = {{"ground", "ground.png", 1, 7, 7, {100, 60}, {}},
                    {"road", "road.png", 8, 11, 11, {400, 240}, {-50, 60}},
                    {"house", "house.png", 19, 10, 10, {200, 200}, {}}};
    auto layer = [](const char* name, auto gidAt) {
        TileLayer layer{name, side, side, {}, {}, {}};
        for (int i = 0; i < side * side; ++i)
            layer.gids.push_back(static_cast<std::uint32_t>(gidAt(i % side, i / side)));
        return layer;
    };
    map.layers = {layer("ground", [](int x, int y) { return 1 + (x + y) % 7; }),
                  layer("road", [](int x, int y) { return x % 4 || y % 4 ? 0 : 8 + (x / 4 + y / 4) % 11; }),
                  layer("house", [](int x, int y) { return x % 4 == 2 || y % 4 == 2 ? 19 + (x * y) % 10 : 0; })};
    return std::make_shared<const TileMap>(std::move(map));
}

// Twelve swinging parts, like a character's layout.
Node* walkingFigure(const SpriteFrame& part) {
    auto* figure = make<Node>();
    for (int i = 0; i < 12; ++i) {
        auto* limb = make<Sprite>(part);
        limb->setPosition({0, 10.f * static_cast<float>(i)});
        limb->run(repeatForever(sequence({rotateTo(0.4f, 20), rotateTo(0.4f, -20)})));
        figure->addChild(limb);
    }
    figure->run(repeatForever(sequence({moveBy(2, {200, 120}), moveBy(2, {-200, -120})})));
    return figure;
}

}  // namespace

// Measures all but the time that GL needs.
static void BoardWithSixFigures(benchmark::State& state) {
    const std::pair<const char*, Size> pictures[] = {
        {"ground.png", {700, 60}}, {"road.png", {4400, 240}}, {"house.png", {2000, 200}}, {"figures.png", {512, 512}}};
    for (auto& [name, size] : pictures) addPicture(name, make<Texture>(size));
    auto map = largeMap();
    auto* scene = make<Scene>();
    auto* board = make<Node>();
    board->setSize(map->size());
    board->setAnchor({0.5f, 0.5f});
    board->setPosition({320, 568});
    board->setScale(static_cast<float>(state.range(0)) / 100);
    scene->addChild(board);
    for (std::size_t i = 0; i < map->layers.size(); ++i)
        board->addChild(make<TileLayerNode>(map, map->layers[i], map->tileSets[i]));
    std::vector<Node*> figures;
    SpriteFrame part = frameOf(loadPicture("figures.png").texture, {0, 0, 64, 64});
    for (int i = 0; i < 6; ++i) {
        figures.push_back(walkingFigure(part));
        figures.back()->setPosition(map->tilePosition(side / 2 + i, side / 2));
        board->addChild(figures.back());
    }
    replaceScene(scene);
    step(0);

    Canvas canvas;
    for (auto _ : state) {
        step(1 / 60.f);
        for (Node* figure : figures) figure->setZ(100000 - static_cast<int>(figure->position().y));
        canvas.beginDrawing({0, 0, 640, 1136});
        scene->visit(canvas, {}, {});
    }
    state.counters["draw calls"] = canvas.drawCalls();
}
// The board's scale on the screen in per cent: the largest and the smallest.
BENCHMARK(BoardWithSixFigures)->Arg(100)->Arg(50)->Unit(benchmark::kMicrosecond);
