#include "engine/engine.h"
#include <cstdlib>
#include <gtest/gtest.h>

using namespace engine;

static thread_local std::size_t allocations = 0;

[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    ++allocations;
    return std::malloc(size);
}
[[gnu::noinline]] void* operator new(std::size_t size) {
    if (void* memory = operator new(size, std::nothrow)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

TEST(AllocationTest, AFrameThatChangesNothingAllocatesNothing) {
    auto* scene = make<Scene>();
    auto* panel = make<Panel>();
    panel->setSize({300, 300});
    panel->setRotation(1);
    panel->setClipping(true);
    panel->setBackground(Color{});
    scene->addChild(panel);
    panel->addChild(make<Text>("text", 30));
    auto* list = make<ListView>();
    list->setSize({200, 200});
    scene->addChild(list);
    for (int i = 0; i < 50; ++i) list->append(make<Sprite>(frameOf(Texture::fromPixels(1, 1, {255, 255, 255, 255}))));
    auto* progress = make<RadialProgress>(frameOf(Texture::fromPixels(1, 1, {255, 255, 255, 255})));
    progress->setPercent(30);
    scene->addChild(progress);
    replaceScene(scene);

    Canvas canvas;
    auto frame = [&] {
        step(1 / 60.f);
        canvas.beginDrawing({0, 0, viewSize().width, viewSize().height});
        scene->visit(canvas, {}, {});
    };
    for (int i = 0; i < 3; ++i) frame();  // allocates buffers, which later frames reuse
    std::size_t before = allocations;
    frame();
    EXPECT_EQ(allocations, before);
    EXPECT_GT(canvas.drawCalls(), 3);
}
