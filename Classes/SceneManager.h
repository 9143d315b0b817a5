#pragma once
#include "SceneStackInfo.h"
#include <functional>
#include <optional>

class SceneWick;

// Builds the screens, and remembers where the player was. "Back" leads to the previous screen, the home button to the
// board or room where the player was last. From the screens of the global menu, the player returns to the screen on
// which they opened the menu. Each screen's .cpp file registers a Builder:
//
//     static SceneManager::Builder shop(SceneType::Shop, {.parameters = 1}, [](const SceneStackInfo& entry) { ... });
//
// The Traits tell how the navigation treats the screen.
class SceneManager {
public:
    static bool always() { return true; }  // for Traits::canReturn
    static bool never() { return false; }  // for Traits::canReturn

    static SceneManager* getInstance();
    static void destroy();  // called when the game restarts from the logo

    // ---- Building ----
    struct Traits {
        std::size_t parameters = 0;  // how many parameters the screen's SceneStackInfo needs
        bool isHome = false;         // opening it clears the back stack
        // Whether the player can come back to this screen from a screen of the global menu. Always so for home screens.
        bool returnsFromMenu = false;
        bool mayWait = false;          // a more urgent screen, such as a login bonus, can be shown first
        bool isLarge = false;          // building it takes so long that a loading picture is shown
        bool (*canReturn)() = always;  // whether "back" can lead to this screen now
    };
    struct Builder {
        Builder(SceneType type, const Traits& traits, std::function<engine::Scene*(const SceneStackInfo&)> build);
    };
    static const Traits& traitsOf(SceneType type);
    // If the entry has too few parameters, clears the back stack, and builds the logo screen, which restarts the game.
    engine::Scene* getScene(const SceneStackInfo& entry);
    bool isMenuOpen() const { return _isMenuOpen; }  // whether the screen that getScene() builds has to open its menu

    // ---- The back stack ----
    const SceneStackInfo& getCurrentSceneStackInfo() const { return _current; }  // the screen that is shown
    void setCurrentSceneStackInfo(const SceneStackInfo& entry) { _current = entry; }
    // `isMenuOpen`: whether "back" also opens the screen's menu again.
    void pushCurrentSceneStackInfo(bool isMenuOpen);
    // Skips screens to which the player cannot return now. If the stack is empty, returns the home screen.
    SceneStackInfo popSceneStackInfo();
    // The screen that was open before the current one, or None.
    SceneType getPrevSceneType() const { return _stack.empty() ? SceneType::None : _stack.back().type; }
    void removeAllSceneStack() { _stack.clear(); }  // makes "back" lead to the home screen
    void showSceneStackInfoLog() const {}           // does nothing; developers can set a breakpoint here

    // ---- Home, and the global menu ----
    bool isInHome() const { return traitsOf(_current.type).isHome; }
    SceneStackInfo getHomeSceneStackInfo() const;        // where the player was last, or the board
    SceneStackInfo getGlobalMenuSceneStackInfo() const;  // to which the global menu returns
    // If the entry is a home screen, remembers it, and makes "back" forget all earlier screens.
    void setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(const SceneStackInfo& entry);
    // Call this when the player moves to a screen. Remembers it, with its back stack, if the menu can return there.
    void setGlobalMenuSceneStackInfoIfNeeded(const SceneStackInfo& entry);
    void synchronizeSceneStackFromBackup() { _stack = _stackBelowMenu; }  // forgets screens opened from the menu

    // During the tutorial, the tutorial's title.
    static SceneStackInfo getTitleSceneStackInfo();
    // The introduction story on the first visit, later the slot machine if a game is in progress, else the lobby.
    SceneStackInfo getSceneStackInfoInMoveToCasino(TransitionPW::Type transition);
    // The screen to show before the board, if any: a story that is only available on a few days, or the roulette if the
    // party has no destination. Also makes the story's screen play that story.
    std::optional<SceneStackInfo> prepareSceneBeforeBoard() const;

private:
    SceneStackInfo _current{SceneType::None}, _home;
    std::vector<SceneStackInfo> _stack;           // "back" leads to the last element
    SceneStackInfo _screenBelowMenu;              // the last screen to which the global menu can return
    std::vector<SceneStackInfo> _stackBelowMenu;  // the back stack as it was on that screen
    bool _isMenuOpen = false;
};

inline SceneManager* scenes() { return SceneManager::getInstance(); }
