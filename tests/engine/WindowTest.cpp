#include "engine/platform/Window.h"
#include "engine/engine.h"
#include "tests/Run.h"
#include <SDL.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Feeds a hidden window the window system's events.
class WindowTest : public testing::Test {
protected:
    struct Game : Application {
        bool launched() override { return true; }
        std::vector<std::string> backButtons() override { return {"//close"}; }
    };

    WindowTest() : scene(make<Scene>()) {
        replaceScene(scene);
        drawView();  // opens the window
        run(0.02);
    }

    template <class T> T* show(const std::string& name, Rect area) {
        auto* widget = make<T>();
        widget->setAnchor({0, 0});
        widget->setSize({area.width, area.height});
        widget->setPosition({area.x, area.y});
        widget->setTouchEnabled(true);
        scene->addChild(widget, 0, name);
        return widget;
    }
    static void send(SDL_Event event) {
        SDL_PushEvent(&event);
        EXPECT_TRUE(processWindowEvents());
        run(0.02);
    }
    // Windows measure y from the top, the engine from the bottom.
    static void mouse(SDL_EventType type, Vec2 at) {
        SDL_Event event{.type = type};
        const int x = static_cast<int>(at.x), y = static_cast<int>(viewSize().height - at.y);
        if (type == SDL_MOUSEMOTION) {
            event.motion.state = SDL_BUTTON_LMASK;
            event.motion.x = x;
            event.motion.y = y;
        } else {
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = x;
            event.button.y = y;
        }
        send(event);
    }
    static SDL_Event finger(SDL_EventType type, Vec2 at) {
        SDL_Event event{.type = type};
        event.tfinger.x = at.x / viewSize().width;
        event.tfinger.y = 1 - at.y / viewSize().height;
        return event;
    }
    static void click(Vec2 at) {
        mouse(SDL_MOUSEBUTTONDOWN, at);
        mouse(SDL_MOUSEBUTTONUP, at);
    }
    static void press(SDL_Keycode key) {
        SDL_Event event{.type = SDL_KEYDOWN};
        event.key.keysym.sym = key;
        send(event);
    }
    // Some systems have SDL2 only as a layer above SDL3, with patch numbers from 50. There, a program's SDL_TEXTINPUT
    // event would crash, so the text field gets the text directly.
    static void type(const char* text) {
        SDL_version version;
        SDL_GetVersion(&version);
        const bool isSdl3 = version.patch >= 50;
        if (isSdl3) return TextField::type(text);
        SDL_Event event{.type = SDL_TEXTINPUT};
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        send(event);
    }
    static SDL_Event windowEvent(SDL_WindowEventID how) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = static_cast<Uint8>(how);
        return event;
    }
    static void changeWindow(SDL_WindowEventID how) { send(windowEvent(how)); }

    Game game;
    RefPtr<Scene> scene;
};

}  // namespace

TEST_F(WindowTest, AClickCountsAlsoWhenSdlReportsOnlyItsRelease) {
    int clicks = 0;
    show<Panel>("button", {0, 0, 100, 100})->setTouchFunction([&](Widget*, TouchPhase phase) {
        clicks += phase == TouchPhase::Ended;
    });
    click({50, 50});
    click({200, 50});
    EXPECT_EQ(clicks, 1);

    mouse(SDL_MOUSEBUTTONDOWN, {50, 50});
    changeWindow(SDL_WINDOWEVENT_MINIMIZED);
    const unsigned frame = frameNumber();
    mouse(SDL_MOUSEBUTTONUP, {50, 50});
    EXPECT_EQ(frameNumber(), frame) << "the game is paused";
    changeWindow(SDL_WINDOWEVENT_RESTORED);
    EXPECT_EQ(clicks, 1);
    // SDL did not notice that the button was released while the window was minimized. So it takes the button for still
    // pressed, and reports only the release of the new click.
    mouse(SDL_MOUSEBUTTONUP, {50, 50});
    EXPECT_EQ(clicks, 2);
}

// SDL reports an interrupted touch as lifted, before or after the window is minimized.
TEST_F(WindowTest, ATouchThatAPhoneCallInterruptsTapsNothing) {
    int taps = 0;
    show<Panel>("button", {0, 0, 100, 100})->setTouchFunction([&](Widget*, TouchPhase phase) {
        taps += phase == TouchPhase::Ended;
    });
    SDL_Event lifted = finger(SDL_FINGERUP, {50, 50}), call = windowEvent(SDL_WINDOWEVENT_MINIMIZED);
    for (auto [first, second] : {std::pair{lifted, call}, {call, lifted}}) {
        send(finger(SDL_FINGERDOWN, {50, 50}));
        SDL_PushEvent(&first);
        send(second);
        changeWindow(SDL_WINDOWEVENT_RESTORED);
        EXPECT_EQ(taps, 0);
    }
    send(finger(SDL_FINGERDOWN, {50, 50}));
    send(lifted);
    EXPECT_EQ(taps, 1);
}

// When a touch turns into a gesture of the phone, such as a swipe back from the edge, SDL reports that the finger was
// lifted. The activity has posted cancelTouches() before.
TEST_F(WindowTest, ATouchThatAndroidCancelsTapsNothing) {
    int taps = 0;
    show<Panel>("button", {0, 0, 100, 100})->setTouchFunction([&](Widget*, TouchPhase phase) {
        taps += phase == TouchPhase::Ended;
    });
    for (bool isReportedLater : {false, true}) {
        send(finger(SDL_FINGERDOWN, {20, 50}));
        send(finger(SDL_FINGERMOTION, {40, 50}));
        post(cancelTouches);
        if (isReportedLater) run(0.02);
        send(finger(SDL_FINGERUP, {40, 50}));
    }
    EXPECT_EQ(taps, 0);
}

TEST_F(WindowTest, TheMouseWheelScrollsAndADragWithCtrlPinches) {
    auto* list = show<ListView>("list", {0, 636, 640, 500});  // under the mouse
    for (int row = 0; row < 20; ++row) {
        auto* panel = make<Panel>();
        panel->setSize({640, 100});
        list->append(panel);
    }
    run(0.1);
    const Vec2 before = list->item(0)->toWorld().apply(Vec2{});
    SDL_Event wheel{.type = SDL_MOUSEWHEEL};
    wheel.wheel.y = -1;
    wheel.wheel.preciseY = -1;
    send(wheel);
    for (int frame = 0; frame < 60 && processWindowEvents(); ++frame) run(0.02);
    EXPECT_GT(list->item(0)->toWorld().apply(Vec2{}).y, before.y + 50);

    std::map<int, Vec2> fingers;
    auto touches = std::make_unique<TouchListener>();
    touches->began = [&](Touch& touch) {
        fingers[touch.id()] = touch.location();
        return true;
    };
    touches->moved = [&](Touch& touch) { fingers[touch.id()] = touch.location(); };
    auto* board = make<Node>();
    board->setTouchListener(std::move(touches));
    scene->addChild(board);
    SDL_SetModState(KMOD_CTRL);
    mouse(SDL_MOUSEBUTTONDOWN, {300, 300});
    SDL_SetModState(KMOD_NONE);
    mouse(SDL_MOUSEMOTION, {200, 200});
    EXPECT_EQ(fingers, (std::map<int, Vec2>{{0, {200, 200}}, {1, {440, 936}}}));
    mouse(SDL_MOUSEBUTTONUP, {200, 200});
}

TEST_F(WindowTest, TheScreenMayGoOffFiveMinutesAfterTheLastTouch) {
    constexpr double fiveMinutes = 300;
    click({50, 50});
    shiftDeviceTime(fiveMinutes - 10);
    processWindowEvents();
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    shiftDeviceTime(20);
    processWindowEvents();
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    keepScreenOn();  // as during a download
    processWindowEvents();
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
}

TEST_F(WindowTest, TheGameWaitsWithoutUsingTheProcessorInTheBackground) {
    changeWindow(SDL_WINDOWEVENT_MINIMIZED);
    const auto now = [] { return std::chrono::steady_clock::now(); };
    const auto begun = now();
    processWindowEvents();
    EXPECT_GT(now() - begun, std::chrono::milliseconds(500));
    changeWindow(SDL_WINDOWEVENT_RESTORED);
}

// While another app is in front, Android may delete all that the graphics chip holds for the game.
TEST_F(WindowTest, AllIsDrawnAgainAfterTheGraphicsContextWasLost) {
    for (const char* file : {"file.png", "deleted.png"})
        make<RenderTarget>(Size{50, 700}, Color{255, 0, 0})->save(file);
    run(0.02);
    writeFile(writablePath() + "swap.vert", std::string(R"(
attribute vec2 a_position;
uniform mat3 u_camera;
void main() { gl_Position = vec4((u_camera * vec3(a_position, 1.0)).xy, 0.0, 1.0); })"));
    writeFile(writablePath() + "swap.frag", std::string("void main() { gl_FragColor = vec4(0.0, 1.0, 1.0, 1.0); }"));
    setSearchPaths({writablePath()});
    const ScopedThumbnailLoading thumbnails;
    const SpriteFrame pixels = frameOf(Texture::fromPixels(1, 1, {0, 255, 0, 255}));
    RefPtr<RenderTarget> drawing = make<RenderTarget>(Size{50, 50}, Color{0, 0, 255});
    auto* shaded = make<Sprite>("file.png");
    shaded->setMaterial(make<Material>("swap.vert", "swap.frag"));
    float x = 0;
    for (Node* node : std::initializer_list<Node*>{
             make<Sprite>("file.png"), make<Sprite>("deleted.png"), make<Sprite>(drawing->frame()), shaded,
             make<Text>("text", 40.f), make<Cube>(50.f, std::array{pixels, pixels, pixels, pixels, pixels, pixels})}) {
        node->setPosition({x += 90, 100});
        scene->addChild(node);
    }
    const auto drawScene = [&] {
        auto* picture = make<RenderTarget>(viewSize());
        picture->draw(scene);
        return picture->pixels();
    };
    const auto before = drawScene();
    removeFile(writablePath() + "deleted.png");

    for (int loss = 0; loss < 2; ++loss) {
        // As SDL does on Android when the player returns.
        changeWindow(SDL_WINDOWEVENT_MINIMIZED);
        SDL_Window* window = SDL_GL_GetCurrentWindow();
        SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
        ASSERT_TRUE(SDL_GL_CreateContext(window));
        send({.type = SDL_RENDER_DEVICE_RESET});
        changeWindow(SDL_WINDOWEVENT_RESTORED);
        EXPECT_TRUE(drawScene() == before);
    }
    drawing->draw(shaded);
    EXPECT_TRUE(drawScene() != before) << "the render target can be drawn on again";
}

// Pictures that come from no file are read back from the graphics chip when the player leaves the game. A chip that has
// failed returns nothing, so texts and plain colours need a copy.
TEST_F(WindowTest, TextsAndPlainColoursComeBackAfterTheGraphicsChipHasFailed) {
    auto* text = make<Text>("text", 40.f);
    text->setPosition({100, 100});
    scene->addChild(text);
    show<Panel>("panel", {200, 100, 50, 50})->setBackground({255, 0, 0});
    const auto drawScene = [&] {
        auto* picture = make<RenderTarget>(viewSize());
        picture->draw(scene);
        return picture->pixels();
    };
    const auto before = drawScene();
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    const SDL_GLContext failed = SDL_GL_GetCurrentContext();
    SDL_GL_MakeCurrent(window, nullptr);  // from now on, GL does nothing
    changeWindow(SDL_WINDOWEVENT_MINIMIZED);
    SDL_GL_DeleteContext(failed);
    ASSERT_TRUE(SDL_GL_CreateContext(window));
    send({.type = SDL_RENDER_DEVICE_RESET});
    changeWindow(SDL_WINDOWEVENT_RESTORED);
    EXPECT_TRUE(drawScene() == before);
}

TEST_F(WindowTest, UnusedPicturesAreDroppedWhenThePhoneLacksMemoryOrShowsAnotherApp) {
    make<RenderTarget>(Size{10, 10})->save("seen_once.png");
    run(0.02);
    setSearchPaths({writablePath()});
    for (const SDL_Event& event : {SDL_Event{.type = SDL_APP_LOWMEMORY}, windowEvent(SDL_WINDOWEVENT_MINIMIZED)}) {
        int timesInMemory = 0;
        const auto check = whileAlive(loadPicture("seen_once.png").texture.get(), [&] { ++timesInMemory; });
        run(0.02);
        check();
        EXPECT_EQ(timesInMemory, 1);
        send(event);
        check();
        EXPECT_EQ(timesInMemory, 1) << "the picture was dropped";
    }
    changeWindow(SDL_WINDOWEVENT_RESTORED);
}

TEST_F(WindowTest, TheKeyboardTypesTextAndItsBackKeysCloseTheFrontPopup) {
    auto* name = show<TextField>("name", {0, 0, 300, 60});
    click({100, 30});
    type("たび");
    SDL_StopTextInput();  // as an Android phone's back button does
    click({100, 30});
    EXPECT_TRUE(SDL_IsTextInputActive());
    type("a");
    press(SDLK_BACKSPACE);
    press(SDLK_RETURN);
    type("b");
    EXPECT_EQ(name->text(), "たび");

    int closings = 0;
    show<Panel>("close", {0, 100, 100, 100})->setTouchFunction([&](Widget*, TouchPhase phase) {
        closings += phase == TouchPhase::Ended;
    });
    press(SDLK_ESCAPE);
    press(SDLK_AC_BACK);  // a phone's back button
    EXPECT_EQ(closings, 2);
}
