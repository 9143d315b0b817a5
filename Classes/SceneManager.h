#pragma once
#include "SceneStackInfo.h"
#include <functional>
#include <optional>

class SceneWick;

// Builds the screens, and remembers where the player was. "Back" leads to the previous screen, the home button to the
// last board or room, and a screen of the global menu back to where the menu was opened. Each screen's .cpp file
// registers a Builder:
//
//     static SceneManager::Builder shop(SceneType::Shop, {.parameters = 1}, [](const SceneStackInfo& entry) { ... });
//
// The Traits tell how the navigation treats the screen.
class SceneManager {
public:
    // ---- For Traits::canReturn ----
    static bool always() { return true; }
    static bool never() { return false; }

    static SceneManager* getInstance();
    static void destroy();  // called when the game restarts from the logo

    // ---- Building ----
    struct Traits {
        std::size_t parameters = 0;  // how many parameters the screen's SceneStackInfo needs
        bool isHome = false;         // opening it clears the back stack
        // Whether screens of the global menu lead back to this one. Always so for home screens.
        bool returnsFromMenu = false;
        bool mayWait = false;          // a more urgent screen, such as a login bonus, can be shown first
        bool isLarge = false;          // a loading picture is shown while it is built
        bool (*canReturn)() = always;  // whether "back" can lead to this screen now
    };
    struct Builder {
        Builder(SceneType type, const Traits& traits, std::function<engine::Scene*(const SceneStackInfo&)> build);
    };
    static const Traits& traitsOf(SceneType type);
    // With too few parameters, builds the logo screen, which restarts the game.
    engine::Scene* getScene(const SceneStackInfo& entry);
    bool isMenuOpen() const { return _isMenuOpen; }  // whether the screen that getScene() builds opens its menu

    // ---- The back stack ----
    const SceneStackInfo& getCurrentSceneStackInfo() const { return _current; }
    void setCurrentSceneStackInfo(const SceneStackInfo& entry) { _current = entry; }
    // `isMenuOpen`: whether "back" also opens the screen's menu again.
    void pushCurrentSceneStackInfo(bool isMenuOpen);
    // Skips screens to which the player cannot return now. If the stack is empty, returns the home screen.
    SceneStackInfo popSceneStackInfo();
    SceneType getPrevSceneType() const { return _stack.empty() ? SceneType::None : _stack.back().type; }
    void removeAllSceneStack() { _stack.clear(); }  // makes "back" lead to the home screen
    void showSceneStackInfoLog() const {}           // does nothing; developers can set a breakpoint here

    // ---- Home, and the global menu ----
    bool isInHome() const { return traitsOf(_current.type).isHome; }
    SceneStackInfo getHomeSceneStackInfo() const;        // where the player was last, or the board
    SceneStackInfo getGlobalMenuSceneStackInfo() const;  // to which the global menu returns
    // Does nothing unless the entry is a home screen.
    void setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(const SceneStackInfo& entry);
    // Call this when the player moves to a screen. Remembers it, with its back stack, if the menu can return there.
    void setGlobalMenuSceneStackInfoIfNeeded(const SceneStackInfo& entry);
    void synchronizeSceneStackFromBackup() { _stack = _stackBelowMenu; }  // forgets screens opened from the menu

    // The tutorial has its own title screen.
    static SceneStackInfo getTitleSceneStackInfo();
    // The introduction story on the first visit, later the slot machine if a game is in progress, else the lobby.
    SceneStackInfo getSceneStackInfoInMoveToCasino(TransitionPW::Type transition);
    // The screen to show before the board: a story that is only told on a few days, or the roulette if the party has no
    // destination. Usually nullopt.
    std::optional<SceneStackInfo> prepareSceneBeforeBoard() const;

private:
    SceneStackInfo _current{SceneType::None}, _home;
    std::vector<SceneStackInfo> _stack;           // "back" leads to the last one
    SceneStackInfo _screenBelowMenu;              // the last screen to which the global menu can return
    std::vector<SceneStackInfo> _stackBelowMenu;  // the back stack as it was on that screen
    bool _isMenuOpen = false;
};

inline SceneManager* scenes() { return SceneManager::getInstance(); }
