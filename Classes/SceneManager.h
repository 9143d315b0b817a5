#pragma once
#include "SceneStackInfo.h"
#include <functional>
#include <optional>

class SceneWick;

// Builds the screens, and knows to which screen each button for navigation leads: "back" (by the back stack), the
// button to the home screen (the board or the room where the player was last), and the global menu. Each screen's .cpp
// file registers a Builder:
//
//     static SceneManager::Builder shop(SceneType::Shop, {.parameters = 1}, [](const SceneStackInfo& entry) { ... });
//
// The Traits are what the navigation has to know of the screen.
class SceneManager {
public:
    static bool always() { return true; }  // a value for Traits::canReturn
    static bool never() { return false; }  // a value for Traits::canReturn

    static SceneManager* getInstance();
    static void destroy();  // called when the game restarts from the logo

    // ---- Building ----
    struct Traits {
        std::size_t parameters = 0;  // how many parameters the screen's SceneStackInfo needs
        bool isHome = false;  // whether the screen is a home screen: when it opens, "back" forgets all earlier screens
        // Whether the global menu can return to this screen; the menu can always return to a home screen.
        bool returnsFromMenu = false;
        bool mayWait = false;  // whether a more urgent screen, such as a login bonus, can be shown before this one
        bool isLarge = false;  // whether building the screen takes so long that a loading picture is shown
        bool (*canReturn)() = always;  // whether "back" can lead to this screen now
    };
    // A static Builder in a screen's .cpp file registers how to build that screen.
    struct Builder {
        Builder(SceneType type, const Traits& traits, std::function<engine::Scene*(const SceneStackInfo&)> build);
    };
    static const Traits& traitsOf(SceneType type);  // returns what the navigation has to know of the screen
    // If the entry has too few parameters, forgets all earlier screens, and builds the logo instead.
    engine::Scene* getScene(const SceneStackInfo& entry);  // builds the screen that the entry names
    bool isMenuOpen() const { return _isMenuOpen; }        // whether the new screen opens its menu

    // ---- The back stack ----
    const SceneStackInfo& getCurrentSceneStackInfo() const { return _current; }       // the screen that is shown
    void setCurrentSceneStackInfo(const SceneStackInfo& entry) { _current = entry; }  // notes which screen is shown
    void pushCurrentSceneStackInfo(bool isMenuOpen);  // makes "back" lead to the current screen, with its menu or not
    // Leaves out screens to which the player cannot return. Returns the home screen when the stack is empty.
    SceneStackInfo popSceneStackInfo();  // removes the last screen from the back stack, and returns it
    // Returns the screen that was open before the current one, or None.
    SceneType getPrevSceneType() const { return _stack.empty() ? SceneType::None : _stack.back().type; }
    void removeAllSceneStack() { _stack.clear(); }  // makes "back" lead to the home screen
    void showSceneStackInfoLog() const {}           // does nothing; developers can set a breakpoint here

    // ---- Home, and the global menu ----
    // Returns whether the current screen is a home screen.
    bool isInHome() const { return traitsOf(_current.type).isHome; }
    SceneStackInfo getHomeSceneStackInfo() const;  // returns the home screen where the player was last, or the board
    SceneStackInfo getGlobalMenuSceneStackInfo() const;  // returns the screen to which the global menu returns
    // If the entry is a home screen, remembers it as the last home screen, and makes "back" forget all earlier screens.
    void setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(const SceneStackInfo& entry);
    // Call this when the player moves to a screen. If the global menu can return to that screen, remembers the screen.
    void setGlobalMenuSceneStackInfoIfNeeded(const SceneStackInfo& entry);
    void synchronizeSceneStackFromBackup() { _stack = _stackBelowMenu; }  // forgets screens opened from the menu

    // Returns the title screen; during the tutorial, the tutorial's title.
    static SceneStackInfo getTitleSceneStackInfo();
    // Returns the screen to which the casino button leads: the introduction story on the first visit, later the slot
    // machine if a game is in progress, else the lobby.
    SceneStackInfo getSceneStackInfoInMoveToCasino(TransitionPW::Type transition);
    // This is either a limited story, which this function also prepares, or the roulette when the party has no
    // destination.
    std::optional<SceneStackInfo> prepareSceneBeforeBoard() const;  // returns the screen to show before the board

private:
    SceneStackInfo _current{SceneType::None}, _home;
    std::vector<SceneStackInfo> _stack;           // the screens to which "back" leads, the next one last
    SceneStackInfo _screenBelowMenu;              // the last screen to which the global menu can return
    std::vector<SceneStackInfo> _stackBelowMenu;  // the back stack as it was on that screen
    bool _isMenuOpen = false;
};

inline SceneManager* scenes() { return SceneManager::getInstance(); }
