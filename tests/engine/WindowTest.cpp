#include "engine/platform/Window.h"
#include "engine/engine.h"
#include "tests/Run.h"
#include <SDL.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// What the window system tells reaches the game.
class WindowTest : public testing::Test {
protected:
    struct Game : Application {
        bool launched() override { return true; }
        std::vector<std::string> backButtons() override { return {"//close"}; }
    };

    WindowTest() : scene(make<Scene>()) {
        replaceScene(scene);
        drawView();  // opens the hidden window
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
    static void tell(SDL_Event event) {
        SDL_PushEvent(&event);
        EXPECT_TRUE(processWindowEvents());
        run(0.02);
    }
    // The window measures y from the top.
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
        tell(event);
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
        tell(event);
    }
    // Where SDL3 plays SDL2, which its version tells, text from a program would crash: there it goes past the window.
    static void type(const char* text) {
        SDL_version system;
        SDL_GetVersion(&system);
        if (system.patch >= 50) return TextField::type(text);
        SDL_Event event{.type = SDL_TEXTINPUT};
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        tell(event);
    }
    static SDL_Event windowEvent(SDL_WindowEventID how) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = static_cast<Uint8>(how);
        return event;
    }
    static void change(SDL_WindowEventID how) { tell(windowEvent(how)); }

    Game game;
    RefPtr<Scene> scene;
};

}  // namespace

TEST_F(WindowTest, TheMouseClicksAlsoAfterItWasLetGoElsewhere) {
    int clicks = 0;
    show<Panel>("button", {0, 0, 100, 100})->onTouch([&](Widget*, TouchPhase phase) {
        clicks += phase == TouchPhase::Ended;
    });
    click({50, 50});
    click({200, 50});
    EXPECT_EQ(clicks, 1);

    mouse(SDL_MOUSEBUTTONDOWN, {50, 50});
    change(SDL_WINDOWEVENT_MINIMIZED);
    const unsigned frame = frameNumber();
    mouse(SDL_MOUSEBUTTONUP, {50, 50});
    EXPECT_EQ(frameNumber(), frame) << "the game rests";
    change(SDL_WINDOWEVENT_RESTORED);
    EXPECT_EQ(clicks, 1);
    mouse(SDL_MOUSEBUTTONUP, {50, 50});  // SDL has taken the press for the one before
    EXPECT_EQ(clicks, 2);
}

// SDL tells of a finger that lifts also when the phone has taken the touch away.
TEST_F(WindowTest, AFingerThatAPhoneCallInterruptsTapsNothing) {
    int taps = 0;
    show<Panel>("button", {0, 0, 100, 100})->onTouch([&](Widget*, TouchPhase phase) {
        taps += phase == TouchPhase::Ended;
    });
    SDL_Event lifted = finger(SDL_FINGERUP, {50, 50}), call = windowEvent(SDL_WINDOWEVENT_MINIMIZED);
    for (auto [first, second] : {std::pair{lifted, call}, {call, lifted}}) {
        tell(finger(SDL_FINGERDOWN, {50, 50}));
        SDL_PushEvent(&first);
        tell(second);
        change(SDL_WINDOWEVENT_RESTORED);
        EXPECT_EQ(taps, 0);
    }
    tell(finger(SDL_FINGERDOWN, {50, 50}));
    tell(lifted);
    EXPECT_EQ(taps, 1);
}

TEST_F(WindowTest, TheWheelScrollsAndTwoFingersPinch) {
    auto* list = show<ListView>("list", {0, 636, 640, 500});  // the mouse rests in the upper left corner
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
    tell(wheel);
    for (int frame = 0; frame < 60 && processWindowEvents(); ++frame) run(0.02);
    EXPECT_GT(list->item(0)->toWorld().apply(Vec2{}).y, before.y + 50);

    std::map<int, Vec2> fingers;
    auto touches = std::make_unique<TouchListener>();
    touches->began = [&](Touch& touch) { return fingers[touch.id()] = touch.location(), true; };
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

TEST_F(WindowTest, TheScreenMayGoOffWhenNobodyTouchesIt) {
    constexpr double patience = 300;
    click({50, 50});
    shiftDeviceTime(patience - 10);
    processWindowEvents();
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    shiftDeviceTime(20);
    processWindowEvents();
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    keepScreenOn();  // such as a download does
    processWindowEvents();
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
}

TEST_F(WindowTest, TheGameSleepsInTheBackground) {
    change(SDL_WINDOWEVENT_MINIMIZED);
    const auto now = [] { return std::chrono::steady_clock::now(); };
    const auto begun = now();
    processWindowEvents();
    EXPECT_GT(now() - begun, std::chrono::milliseconds(500));
    change(SDL_WINDOWEVENT_RESTORED);
}

TEST_F(WindowTest, AllIsSeenAgainAfterThePhoneTookTheGraphicsAway) {
    for (const char* file : {"file.png", "deleted.png"})
        make<RenderTarget>(Size{50, 700}, Color{255, 0, 0})->save(file);
    run(0.02);
    writeFile(writablePath() + "swap.vert", std::string(R"(
attribute vec2 a_position;
uniform mat3 u_camera;
void main() { gl_Position = vec4((u_camera * vec3(a_position, 1.0)).xy, 0.0, 1.0); })"));
    writeFile(writablePath() + "swap.frag", std::string("void main() { gl_FragColor = vec4(0.0, 1.0, 1.0, 1.0); }"));
    setSearchPaths({writablePath()});
    const PicturesForList small;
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
    const auto look = [&] {
        auto* picture = make<RenderTarget>(viewSize());
        picture->draw(scene);
        return picture->pixels();
    };
    const auto before = look();
    removeFile(writablePath() + "deleted.png");

    for (int loss = 0; loss < 2; ++loss) {
        // As SDL does on Android, when another app was in front.
        change(SDL_WINDOWEVENT_MINIMIZED);
        SDL_Window* window = SDL_GL_GetCurrentWindow();
        SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
        ASSERT_TRUE(SDL_GL_CreateContext(window));
        tell({.type = SDL_RENDER_DEVICE_RESET});
        change(SDL_WINDOWEVENT_RESTORED);
        EXPECT_TRUE(look() == before);
    }
    drawing->draw(shaded);
    EXPECT_TRUE(look() != before) << "it can be drawn on again";
}

TEST_F(WindowTest, APhoneThatLacksMemoryGetsWhatNobodyShows) {
    make<RenderTarget>(Size{10, 10})->save("seen_once.png");
    run(0.02);
    setSearchPaths({writablePath()});
    int alive = 0;
    const auto count = whileAlive(loadPicture("seen_once.png").texture.get(), [&alive] { ++alive; });
    run(0.02);
    count();
    EXPECT_EQ(alive, 1);
    tell({.type = SDL_APP_LOWMEMORY});
    count();
    EXPECT_EQ(alive, 1);
}

TEST_F(WindowTest, TheKeyboardTypesAndLeadsBack) {
    auto* name = show<TextField>("name", {0, 0, 300, 60});
    click({100, 30});
    type("たび");
    SDL_StopTextInput();  // as the back button of an Android phone puts its keyboard away
    click({100, 30});
    EXPECT_TRUE(SDL_IsTextInputActive());
    type("a");
    press(SDLK_BACKSPACE);
    press(SDLK_RETURN);
    type("b");
    EXPECT_EQ(name->text(), "たび");

    int closings = 0;
    show<Panel>("close", {0, 100, 100, 100})->onTouch([&](Widget*, TouchPhase phase) {
        closings += phase == TouchPhase::Ended;
    });
    press(SDLK_ESCAPE);
    press(SDLK_AC_BACK);  // a phone's
    EXPECT_EQ(closings, 2);
}
