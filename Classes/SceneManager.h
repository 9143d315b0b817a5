#pragma once
#include "SceneStackInfo.h"
#include <functional>
#include <optional>

class SceneWick;

// Keeps track of the navigation: the current screen, the back stack, the home screen, and the screen to which the
// global menu returns. It also builds the screens. For this, each screen's .cpp file registers a Builder:
//
//     static SceneManager::Builder shop(SceneType::Shop, {.parameters = 1}, [](const SceneStackInfo& entry) { ... });
//
// The Traits are what the navigation has to know of the screen.
class SceneManager {
public:
    static bool always() { return true; }
    static bool never() { return false; }

    static SceneManager* getInstance();
    static void destroy();  // called when the game restarts from the logo

    // ---- Building ----
    struct Traits {
        std::size_t parameters = 0;    // how many parameters its SceneStackInfo needs
        bool isHome = false;           // entering it clears the back stack
        bool returnsFromMenu = false;  // the global menu can return to it; to a home it always can
        bool mayWait = false;          // a more urgent screen, such as a login bonus, may be shown first
        bool isLarge = false;          // takes so long to build that a picture is shown meanwhile
        bool (*canReturn)() = always;  // whether "back" can lead to it now
    };
    struct Builder {
        Builder(SceneType type, const Traits& traits, std::function<engine::Scene*(const SceneStackInfo&)> build);
    };
    static const Traits& traitsOf(SceneType type);  // what the navigation has to know of the screen
    // If the entry has too few parameters, this clears the back stack, and builds the logo instead.
    engine::Scene* getScene(const SceneStackInfo& entry);  // builds the screen
    bool isMenuOpen() const { return _isMenuOpen; }        // whether the screen built last should open its menu

    // ---- The back stack ----
    const SceneStackInfo& getCurrentSceneStackInfo() const { return _current; }
    void setCurrentSceneStackInfo(const SceneStackInfo& entry) { _current = entry; }
    void pushCurrentSceneStackInfo(bool isMenuOpen);  // "back" will lead to this screen
    // Skips screens that cannot be returned to. Returns the home screen when the stack is empty.
    SceneStackInfo popSceneStackInfo();  // where "back" leads now
    SceneType getPrevSceneType() const { return _stack.empty() ? SceneType::None : _stack.back().type; }
    void removeAllSceneStack() { _stack.clear(); }  // "back" then leads to the home screen
    void showSceneStackInfoLog() const {}           // does nothing; a place for a debugger's breakpoint

    // ---- Home, and the global menu ----
    bool isInHome() const { return traitsOf(_current.type).isHome; }
    SceneStackInfo getHomeSceneStackInfo() const;        // the board, if the last home screen cannot be returned to
    SceneStackInfo getGlobalMenuSceneStackInfo() const;  // the screen to which the global menu returns
    void setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(const SceneStackInfo& entry);  // if it is a home screen
    void setGlobalMenuSceneStackInfoIfNeeded(const SceneStackInfo& entry);  // if the menu can return to it
    // Drops the entries of the screens that were opened from the global menu.
    void synchronizeSceneStackFromBackup() { _stack = _backup; }  // forgets the screens of the menu

    // The title screen, or the tutorial's title while the main tutorial is unfinished.
    static SceneStackInfo getTitleSceneStackInfo();
    // Where the casino button leads: the introduction story on the first visit, later the slot machine if a game is in
    // progress, else the lobby.
    SceneStackInfo getSceneStackInfoInMoveToCasino(TransitionPW::Type transition);
    // The screen that has to be shown before the board, if any: a limited story, which this also prepares, or the
    // roulette when there is no destination.
    std::optional<SceneStackInfo> prepareSceneBeforeBoard() const;  // nullopt: the board can be shown

private:
    SceneStackInfo _current{SceneType::None}, _home, _globalMenu;
    std::vector<SceneStackInfo> _stack;
    std::vector<SceneStackInfo> _backup;  // _stack as it was on the _globalMenu screen
    bool _isMenuOpen = false;
};

inline SceneManager* scenes() { return SceneManager::getInstance(); }
