#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/engine.h"
#include <filesystem>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;

namespace engine {
void PrintTo(const Color& c, std::ostream* out) {
    *out << '(' << int{c.r} << ' ' << int{c.g} << ' ' << int{c.b} << ' ' << int{c.a} << ')';
}
}  // namespace engine

namespace {

constexpr Color red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, yellow{255, 255, 0}, white, black{0, 0, 0},
    transparent{0, 0, 0, 0};

// 10 x 10 pixels of each colour, the top row first.
Texture* blocks(std::vector<std::vector<Color>> rows) {
    std::vector<std::uint8_t> pixels;
    for (std::size_t y = 0; y < rows.size() * 10; ++y)
        for (std::size_t x = 0; x < rows[0].size() * 10; ++x) {
            Color c = rows[y / 10][x / 10];
            pixels.insert(pixels.end(), {c.r, c.g, c.b, c.a});
        }
    return Texture::fromPixels(static_cast<int>(rows[0].size()) * 10, static_cast<int>(rows.size()) * 10, pixels);
}

class DrawTest : public testing::Test {
protected:
    DrawTest() {
        setSearchPaths({folder});
        setLogListener([this](LogLevel level, const std::string& line) {
            if (level != LogLevel::Info) warnings.push_back(line);
        });
    }
    ~DrawTest() override { setLogListener({}); }

    // The colours in the middle of each block of 10 x 10 pixels, the top row first.
    std::vector<std::vector<Color>> colorsOf(RenderTarget* target) {
        std::vector<std::uint8_t> pixels = target->pixels();
        std::vector<std::vector<Color>> rows;
        int width = static_cast<int>(target->size().width), height = static_cast<int>(target->size().height);
        for (int y = 5; y < height; y += 10) {
            rows.emplace_back();
            for (int x = 5; x < width; x += 10) {
                const std::uint8_t* p = &pixels[4 * (y * width + x)];
                rows.back().push_back({p[0], p[1], p[2], p[3]});
            }
        }
        return rows;
    }
    std::vector<std::vector<Color>> colorsOf(Node* node, Size size, Color background = transparent) {
        auto* target = make<RenderTarget>(size, background);
        target->draw(node, node->toParent());
        return colorsOf(target);
    }

    const std::string folder = writablePath();
    std::vector<std::string> warnings;
};

using Rows = std::vector<std::vector<Color>>;

}  // namespace

TEST_F(DrawTest, APictureLooksTheSameWhenItIsTrimmedOrRotatedInItsSpriteSheet) {
    const Rows picture = {
        {transparent, transparent, transparent}, {red, green, transparent}, {blue, yellow, transparent}};
    SpriteFrame whole = frameOf(blocks(picture));
    SpriteFrame trimmed = frameOf(blocks({{white, red, green}, {white, blue, yellow}}), {10, 0, 20, 20});
    SpriteFrame turned = frameOf(blocks({{blue, red}, {yellow, green}, {white, white}}), {0, 0, 20, 20});
    turned.rotated = true;
    for (SpriteFrame* frame : {&trimmed, &turned}) frame->size = {30, 30};

    for (const SpriteFrame& frame : {whole, trimmed, turned}) {
        auto* sprite = make<Sprite>(frame);
        sprite->setPosition({15, 15});
        EXPECT_EQ(colorsOf(sprite, {30, 30}), picture);
        sprite->setFlippedX(true);
        EXPECT_EQ(
            colorsOf(sprite, {30, 30}),
            (Rows{{transparent, transparent, transparent}, {transparent, green, red}, {transparent, yellow, blue}}));
        sprite->setFlippedX(false);
        sprite->setRotation(90);
        EXPECT_EQ(
            colorsOf(sprite, {30, 30}),
            (Rows{{blue, red, transparent}, {yellow, green, transparent}, {transparent, transparent, transparent}}));
    }
}

TEST_F(DrawTest, APanelStretchesItsPictureBetweenTheCorners) {
    addPicture("window.png", blocks({{red, white, green}, {white, black, white}, {blue, white, yellow}}));
    auto* panel = make<Panel>();
    panel->setBackgroundPicture("window.png");
    panel->setCornerSize(10);
    panel->setSize({50, 40});
    EXPECT_EQ(colorsOf(panel, {50, 40}), (Rows{{red, white, white, white, green},
                                               {white, black, black, black, white},
                                               {white, black, black, black, white},
                                               {blue, white, white, white, yellow}}));
    panel->setSize({20, 20});
    EXPECT_EQ(colorsOf(panel, {20, 20}), (Rows{{red, green}, {blue, yellow}}));
}

TEST_F(DrawTest, ATranslucentPictureBlendsAlikeBeforeAndAfterItWasSaved) {
    auto* sprite = make<Sprite>(frameOf(blocks({{{255, 128, 0, 128}}})));
    sprite->setAnchor({0, 0});
    sprite->setScale(2);
    EXPECT_EQ(colorsOf(sprite, {10, 10}, white), (Rows{{{255, 191, 127}}}));

    RefPtr<RenderTarget> target = make<RenderTarget>(Size{10, 10});
    target->draw(sprite);
    bool saved = false;
    target->save("soft.png", [&](bool ok, const std::string& path) { saved = ok && path == folder + "soft.png"; });
    step(0);
    EXPECT_TRUE(saved);
    auto* loaded = make<Sprite>("soft.png");
    loaded->setPosition({5, 5});
    EXPECT_EQ(colorsOf(loaded, {10, 10}, white), (Rows{{{255, 191, 127}}}));
    EXPECT_EQ(colorsOf(target), (Rows{{{255, 128, 0, 128}}}));
}

TEST_F(DrawTest, APictureLooksTheSameWhenItWasDecodedBeforeItIsShown) {
    make<RenderTarget>(Size{10, 10}, Color{255, 128, 0, 128})->save("soft.png");
    step(0);
    setFrameDrawer(drawView);
    for (int frames : {0, 1, 5}) {
        auto* sprite = make<Sprite>(frameOf(Texture::fromBytes(readFile("soft.png").value())));
        sprite->setPosition({5, 5});
        RefPtr<Sprite> shown = sprite;
        for (int frame = 0; frame < frames; ++frame) step(0);
        EXPECT_EQ(colorsOf(sprite, {10, 10}, white), (Rows{{{255, 191, 127}}})) << frames;
    }
    setFrameDrawer({});
}

TEST_F(DrawTest, AStillSceneIsDrawnOnlyWhenItsLookChanges) {
    auto* scene = make<Scene>();
    auto* sprite = make<Sprite>(frameOf(blocks({{red}})));
    scene->addChild(sprite);
    replaceScene(scene);
    step(0);
    auto* material = make<Material>("", "");
    auto* drawing = make<RenderTarget>(Size{10, 10});
    scene->addChild(make<Sprite>(drawing->frame()));
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"another scene", [] {}},
        {"a move", [&] { sprite->setX(20); }},
        {"a colour", [&] { sprite->setColor(green); }},
        {"another picture", [&] { sprite->setFrame(frameOf(blocks({{red}}))); }},
        {"a film", [&] { sprite->frame().texture->setPixels(std::vector<std::uint8_t>(400, 9)); }},
        {"a drawing", [&] { drawing->draw(sprite); }},
        {"a material", [&] { material->set("way", 1); }},
        {"an uncovered window", redrawView},
    };
    for (auto& [name, change] : changes) {
        change();
        drawView();
        EXPECT_GT(drawCalls(), 0) << name;
        drawView();
        EXPECT_EQ(drawCalls(), 0) << name;
    }
}

TEST_F(DrawTest, AMissingOrBrokenPictureIsLoggedOnceAndTheOldOneStays) {
    std::string huge = "\x89PNG\r\n\x1a\n....IHDR" + std::string("\x7f\xff\xff\xff\x7f\xff\xff\xff", 8);
    writeFile(folder + "huge.png", huge);
    writeFile(folder + "text.png", std::string("no picture"));
    auto* sprite = make<Sprite>(frameOf(blocks({{red}})));
    for (int i = 0; i < 2; ++i)
        for (const char* name : {"missing.png", "huge.png", "text.png"}) {
            EXPECT_FALSE(sprite->setPicture(name));
            EXPECT_EQ(make<Sprite>(name), nullptr);
        }
    EXPECT_THAT(warnings, testing::ElementsAre(testing::HasSubstr("missing.png"), testing::HasSubstr("huge.png"),
                                               testing::HasSubstr("text.png")));
    EXPECT_EQ(sprite->size(), (Size{10, 10}));

    // Half of the file is missing. The picture's size can still be read, so the damage only shows when the picture is
    // drawn.
    make<RenderTarget>(Size{10, 10}, red)->save("half.png");
    step(0);
    writeFile(folder + "half.png", readText("half.png")->substr(0, 60));
    warnings.clear();
    for (int i = 0; i < 2; ++i) EXPECT_EQ(colorsOf(make<Sprite>("half.png"), {10, 10}, green), (Rows{{green}}));
    EXPECT_THAT(warnings, testing::ElementsAre(testing::HasSubstr("half.png")));
}

// Some cameras write long notes into a photo, such as a colour profile, before its size.
TEST_F(DrawTest, APhotoMayBeginWithLongNotes) {
    const Size size{10, 10};
    Bytes photo = encodeJpeg(size, Pixels(400, 255));
    Bytes notes(60'000);
    std::ranges::copy(Bytes{0xff, 0xe1, 0xea, 0x5e}, notes.begin());  // the marker, and 59998 for the bytes after it
    constexpr int endOfFileMarker = 2;
    photo.insert(photo.begin() + endOfFileMarker, notes.begin(), notes.end());
    writeFile(writablePath() + "photo.jpg", photo);
    auto* sprite = make<Sprite>("photo.jpg");
    ASSERT_TRUE(sprite);
    sprite->setAnchor({0, 0});
    EXPECT_EQ(colorsOf(sprite, size), Rows{{Color(255, 255, 255)}});
}

TEST_F(DrawTest, FramesOfASpriteSheetAreLoadedAgainAfterTheirPictureWasDropped) {
    RefPtr<RenderTarget> target = make<RenderTarget>(Size{40, 10}, green);
    target->save("sheet.png");
    step(0);
    writeFile(folder + "sheet.plist", std::string(R"(<plist><dict>
        <key>frames</key><dict><key>map/1.png</key><dict>
            <key>frame</key><string>{{10,0},{10,20}}</string>
            <key>offset</key><string>{1,-2}</string>
            <key>rotated</key><true/>
            <key>sourceSize</key><string>{30,40}</string>
        </dict></dict>
        <key>metadata</key><dict><key>textureFileName</key><string>sheet.png</string></dict>
    </dict></plist>)"));
    loadSpriteSheet("sheet.plist");
    Texture* first = loadPicture("map/1.png").texture;
    SpriteFrame frame = loadPicture("map/1.png");
    EXPECT_EQ(frame.texture, first);
    EXPECT_EQ(frame.area, (Rect{10, 0, 20, 10}));
    EXPECT_EQ(frame.trimmedLeftBottom, (Vec2{11, 8}));
    EXPECT_EQ(frame.size, (Size{30, 40}));

    std::filesystem::remove(folder + "sheet.png");
    step(0);
    dropUnusedPictures();
    EXPECT_TRUE(findFrame("map/1.png")) << "still in use";
    frame = {};
    dropUnusedPictures();
    EXPECT_FALSE(findFrame("map/1.png")) << "was dropped, and its file is gone";
    target->save("sheet.png");
    step(0);
    EXPECT_TRUE(findFrame("map/1.png"));

    frame = findFrame("map/1.png");
    std::filesystem::create_directory(folder + "pack");
    for (const char* file : {"sheet.plist", "sheet.png"}) std::filesystem::copy(folder + file, folder + "pack/" + file);
    setSearchPaths({folder + "pack/", folder});
    loadSpriteSheet("sheet.plist");
    EXPECT_NE(findFrame("map/1.png").texture, frame.texture) << "a pack that was just downloaded has a newer sheet";
}

TEST_F(DrawTest, UnusedPicturesStayForTheNextScreenWhileThereIsRoom) {
    make<RenderTarget>(Size{10, 10}, red)->save("reward.png");
    step(0);
    loadPicture("reward.png");
    for (const char* name : {"oldest", "old", "new"}) {
        addPicture(name, make<Texture>(Size{2048, 1024}));
        step(0);
        dropUnusedPictures();
    }
    addPicture("newest", make<Texture>(Size{2048, 2048}));
    step(0);
    dropUnusedPictures();
    EXPECT_FALSE(loadPicture("oldest"));
    for (const char* name : {"old", "new", "newest"}) EXPECT_TRUE(loadPicture(name)) << name;

    EXPECT_EQ(loadPicture("reward.png").size, (Size{10, 10}));
    make<RenderTarget>(Size{20, 20}, red)->save("reward.png");
    step(0);
    dropUnusedPictures();
    EXPECT_EQ(loadPicture("reward.png").size, (Size{20, 20})) << "it was written anew";
}

TEST_F(DrawTest, PicturesThatAreLoadedOneAfterTheOtherDoNotFillTheMemory) {
    const Size large{2048, 1024};  // 8 MB
    make<RenderTarget>(large, red)->save("card.png");
    step(0);
    int alive = 0;
    std::vector<std::function<void()>> counts;  // each adds 1 to `alive` while its picture is in memory
    for (int i = 0; i < 12; ++i) {
        const std::string name = "card" + std::to_string(i) + ".png";
        std::filesystem::copy(folder + "card.png", folder + name);
        counts.push_back(whileAlive(loadPicture(name).texture.get(), [&alive] { ++alive; }));
        step(0);
    }
    for (auto& count : counts) count();
    EXPECT_THAT(alive, testing::AllOf(testing::Gt(0), testing::Le(8)));
}

TEST_F(DrawTest, ALargePictureIsLoadedSmallerInAListAndWholeElsewhere) {
    const Size large{1280, 640};
    auto* painting = make<RenderTarget>(large, red);
    painting->draw(make<ColorLayer>(blue, Size{640, 640}));
    painting->save("painting.png");
    step(0);
    const auto show = [&](Size resolution) {
        auto* sprite = make<Sprite>("painting.png");
        EXPECT_EQ(sprite->size(), large);
        EXPECT_EQ(sprite->frame().texture->resolution(), resolution);
        sprite->setPosition({10, 5});
        sprite->setScale(1 / 64.f);
        return colorsOf(sprite, {20, 10});
    };
    const std::vector<std::vector<Color>> halves{{blue, red}};
    {
        const ScopedThumbnailLoading thumbnails;
        EXPECT_EQ(show({320, 160}), halves);
    }
    EXPECT_EQ(show(large), halves);
}

TEST_F(DrawTest, APictureWithTwoPixelsAPointIsLoadedSmallerWhereTheScreenHasFewer) {
    const Size pixels{20, 20}, points{10, 10};
    Pixels stripes;
    for (int pair = 0; pair < 200; ++pair) stripes.insert(stripes.end(), {255, 0, 0, 255, 0, 0, 255, 255});
    Bytes file = encodePng(pixels, stripes);
    // Our own chunk in a PNG: the picture is 10 x 10 points large.
    const std::string sizeInPoints("\0\0\0\x08ptSz\0\0\0\x0a\0\0\0\x0a\0\0\0\0", 20);
    constexpr int endOfHeader = 33;
    file.insert(file.begin() + endOfHeader, sizeInPoints.begin(), sizeInPoints.end());
    // Only a game with a window has a frame drawer. Without one, pictures are always loaded at full resolution.
    setFrameDrawer([] {});
    const Size phone = viewSize();
    Texture* coarse = Texture::fromBytes(file);
    setViewSize(phone * 0.5f);  // with half as many points, each has two pixels
    Texture* fine = Texture::fromBytes(file);
    setViewSize(phone);
    setFrameDrawer({});
    EXPECT_EQ(fine->resolution(), pixels);
    EXPECT_EQ(coarse->resolution(), points);
    for (Texture* picture : {fine, coarse}) EXPECT_EQ(picture->size(), points);
    auto* sprite = make<Sprite>(frameOf(coarse));
    sprite->setAnchor({0, 0});
    EXPECT_EQ(colorsOf(sprite, points), Rows{{Color(128, 0, 128)}});
}

TEST_F(DrawTest, APanelClipsAlsoWhenItIsRotatedOrInAnother) {
    auto* outer = make<Panel>();
    outer->setClipping(true);
    outer->setSize({42, 42});  // as a diamond, 60 points wide
    outer->setAnchor({0.5f, 0.5f});
    outer->setPosition({25, 25});
    outer->setRotation(45);
    auto* inner = make<Panel>();
    inner->setClipping(true);
    inner->setSize({60, 60});
    inner->setPosition(outer->fromWorld({20, 0}));
    inner->setRotation(-45);  // level again; its left edge is at x = 20
    outer->addChild(inner);
    auto fill = [](Node* node, Color color) {
        auto* layer = make<ColorLayer>(color, Size{200, 200});
        layer->setPosition({-100, -100});
        node->addChild(layer);
    };
    fill(inner, red);
    fill(outer, Color{0, 0, 255, 0});
    auto* root = make<Node>();
    root->addChild(outer);
    auto* after = make<ColorLayer>(green, Size{10, 10});
    root->addChild(after);

    const Color o = transparent, r = red, g = green;
    EXPECT_EQ(colorsOf(root, {50, 50}),
              (Rows{{o, o, r, o, o}, {o, o, r, r, o}, {o, o, r, r, r}, {o, o, r, r, o}, {g, o, r, o, o}}));
}

TEST_F(DrawTest, TurnedEdgesAreSmooth) {
    auto* layer = make<ColorLayer>(white, Size{400, 50});
    layer->setPosition({-100, 0});
    layer->setRotation(-1);
    RefPtr<RenderTarget> target = make<RenderTarget>(Size{200, 100}, black);
    target->draw(layer, layer->toParent());
    auto pixels = target->pixels();
    // Along a rough edge, the grey would jump by 255.
    int largestStep = 0;
    for (int x = 1; x < 200; ++x)
        for (int y = 0; y < 60; ++y)
            largestStep = std::max(largestStep, std::abs(pixels[4 * (y * 200 + x)] - pixels[4 * (y * 200 + x - 1)]));
    EXPECT_LT(largestStep, 40);
}

TEST_F(DrawTest, OnlyVisibleSpritesAreDrawnAndNeighboursOfOneTextureShareADrawCall) {
    SpriteFrame one = frameOf(blocks({{red, green}})), other = frameOf(blocks({{blue}}));
    auto* scene = make<Node>();
    auto add = [&](const SpriteFrame& frame, Vec2 position) {
        auto* sprite = make<Sprite>(frame);
        sprite->setPosition(position);
        scene->addChild(sprite);
    };
    auto drawCalls = [&] {
        Canvas canvas({0, 0, 100, 100});
        scene->visit(canvas, {}, {});
        return canvas.drawCalls();
    };
    add(one, {50, 50});
    add(frameOf(one.texture, {10, 0, 10, 10}), {20, 20});
    EXPECT_EQ(drawCalls(), 1);
    add(other, {105, 50});  // just outside: the canvas ends at 100
    add(other, {50, -300});
    EXPECT_EQ(drawCalls(), 1);
    add(other, {104, 50});
    add(one, {50, 50});
    EXPECT_EQ(drawCalls(), 3);
}

TEST_F(DrawTest, NothingIsDrawnBehindAnOpaquePictureThatFillsTheScreen) {
    const Size screen{20, 20};
    make<RenderTarget>(screen, blue)->save("opaque.png");
    make<RenderTarget>(screen, Color{0, 0, 255, 254})->save("sheer.png");
    step(0);
    struct Case {
        const char* what;
        int drawCalls;
        void (*change)(Sprite* picture, Panel* window);
    };
    for (auto [what, drawCalls, change] : std::initializer_list<Case>{
             {"an opaque one", 1, [](Sprite*, Panel*) {}},
             {"a larger one", 1, [](Sprite* picture, Panel*) { picture->setScale(3); }},
             {"a sheer one", 2, [](Sprite* picture, Panel*) { picture->setPicture("sheer.png"); }},
             {"one that fades in", 2, [](Sprite* picture, Panel*) { picture->setOpacity(254); }},
             {"one that comes in from the side", 2, [](Sprite* picture, Panel*) { picture->setX(11); }},
             {"one that turns", 2, [](Sprite* picture, Panel*) { picture->setRotation(45); }},
             {"one with a shader", 2, [](Sprite* picture, Panel*) { picture->setMaterial(make<Material>("", "")); }},
             {"one in a window", 2, [](Sprite*, Panel* window) { window->setSize({10, 20}); }},
         }) {
        auto* window = make<Panel>();
        window->setSize(screen);
        window->setClipping(true);
        auto* picture = make<Sprite>("opaque.png");
        picture->setPosition({10, 10});
        change(picture, window);
        window->addChild(picture);
        auto* scene = make<Node>();
        scene->addChild(make<ColorLayer>(red, screen));
        scene->addChild(window);
        colorsOf(scene, screen);  // only after it was drawn, a texture is known to be opaque
        Canvas canvas({0, 0, 20, 20});
        scene->visit(canvas, {}, {});
        EXPECT_EQ(canvas.drawCalls(), drawCalls) << what;
    }
}

TEST_F(DrawTest, AMaterialDrawsWithItsShaderOrAsUsualWhenTheShaderIsBroken) {
    writeFile(folder + "plain.vert", std::string(R"(
        attribute vec2 a_position;
        attribute vec2 a_texCoord;
        uniform mat3 u_camera;
        varying vec2 v_texCoord;
        void main() {
            gl_Position = vec4((u_camera * vec3(a_position, 1.0)).xy, 0.0, 1.0);
            v_texCoord = a_texCoord;
        })"));
    // Each pixel gets the tinted colour of the pixel `way` * `steps` to the right.
    writeFile(folder + "shift.frag", std::string(R"(
        precision mediump float;
        uniform sampler2D u_texture;
        uniform vec2 u_texel;
        uniform vec4 tint;
        uniform float way;
        uniform int steps;
        varying highp vec2 v_texCoord;
        void main() { gl_FragColor = tint * texture2D(u_texture, v_texCoord + u_texel * way * float(steps)); })"));
    writeFile(folder + "broken.frag", std::string("void main() { gl_FragColor = nonsense; }"));

    auto* node = make<Node>();
    for (int i = 0; i < 2; ++i) {
        auto* sprite = make<Sprite>(frameOf(blocks({{white, red}})));
        sprite->setPosition({10, 5.f + 10 * i});
        node->addChild(sprite);
    }
    auto* material = make<Material>("plain.vert", "shift.frag");
    material->set("tint", std::array<float, 4>{1, 0, 1, 1});
    material->set("way", 5.f);
    material->set("steps", 2);
    node->children()[1]->setMaterial(material);
    EXPECT_EQ(colorsOf(node, {20, 20}), (Rows{{red, red}, {white, red}}));

    EXPECT_TRUE(warnings.empty());
    node->children()[1]->setMaterial(make<Material>("plain.vert", "broken.frag"));
    EXPECT_EQ(colorsOf(node, {20, 20}), (Rows{{white, red}, {white, red}}));
    EXPECT_THAT(warnings, testing::ElementsAre(testing::HasSubstr("broken.frag")));
}

TEST_F(DrawTest, RadialProgressFillsClockwiseFromTheTop) {
    auto* progress = make<RadialProgress>(frameOf(blocks({{red, green}, {blue, yellow}})));
    progress->setPosition({10, 10});
    const Color o = transparent;
    const std::pair<float, Rows> cases[] = {{-5, {{o, o}, {o, o}}},
                                            {25, {{o, green}, {o, o}}},
                                            {75, {{o, green}, {blue, yellow}}},
                                            {120, {{red, green}, {blue, yellow}}}};
    for (auto& [percent, picture] : cases) {
        progress->setPercent(percent);
        EXPECT_EQ(colorsOf(progress, {20, 20}), picture) << percent;
    }
}

TEST_F(DrawTest, SavingAPictureReportsSuccessAndFailure) {
    std::vector<bool> answers;
    auto answered = [&](bool ok, const std::string&) { answers.push_back(ok); };
    auto* target = make<RenderTarget>(Size{10, 10}, red);
    target->save("a.jpg", answered);
    target->save("a.jpg/b.png", answered);
    EXPECT_TRUE(answers.empty()) << "not before the next frame";
    step(0);
    EXPECT_EQ(answers, (std::vector{true, false}));
    EXPECT_EQ(loadPicture("a.jpg").size, (Size{10, 10}));
}
