#pragma once
#include "SceneStackInfo.h"
#include <functional>
#include <optional>

class SceneWick;

// Keeps track of navigation: the current screen, the back stack, the home screen, and the screen that the global menu
// returns to. It also builds the screens, by a Builder that each screen's .cpp file registers:
//
//     static SceneManager::Builder shop(SceneType::Shop, {.parameters = 1}, [](const SceneStackInfo& entry) { ... });
//
// What the others must know of a screen stands there too, in its Traits.
class SceneManager {
public:
    static bool always() { return true; }
    static bool never() { return false; }

    static SceneManager* getInstance();
    static void destroy();  // called when the game restarts from the logo

    // ---- Building ----
    struct Traits {
        std::size_t parameters = 0;    // that an entry must have
        bool isHome = false;           // the back stack begins anew here
        bool returnsFromMenu = false;  // the global menu's screens lead back to it, as they do to a home
        bool mayWait = false;          // something more urgent, such as a login bonus, may come before it
        bool isLarge = false;          // takes so long to build that a picture bridges the time
        bool (*canReturn)() = always;  // whether "back" may lead to it now
    };
    struct Builder {
        Builder(SceneType type, const Traits& traits, std::function<engine::Scene*(const SceneStackInfo&)> build);
    };
    static const Traits& traitsOf(SceneType type);
    // Builds the screen. An entry with fewer parameters than its Builder requires gives the logo and clears the stack.
    engine::Scene* getScene(const SceneStackInfo& entry);
    bool isMenuOpen() const { return _isMenuOpen; }  // whether the screen built last should open its menu

    // ---- The back stack ----
    const SceneStackInfo& getCurrentSceneStackInfo() const { return _current; }
    void setCurrentSceneStackInfo(const SceneStackInfo& entry) { _current = entry; }
    void pushCurrentSceneStackInfo(bool isMenuOpen);
    // Skips screens that cannot be returned to. Returns the home screen when the stack is empty.
    SceneStackInfo popSceneStackInfo();
    SceneType getPrevSceneType() const { return _stack.empty() ? SceneType::None : _stack.back().type; }
    void removeAllSceneStack() { _stack.clear(); }
    void showSceneStackInfoLog() const {}  // a place to stop a debugger at

    // ---- Home, and the global menu ----
    bool isInHome() const { return traitsOf(_current.type).isHome; }
    SceneStackInfo getHomeSceneStackInfo() const;  // the land, when the last home cannot be returned to
    SceneStackInfo getGlobalMenuSceneStackInfo() const;
    void setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(const SceneStackInfo& entry);
    void setGlobalMenuSceneStackInfoIfNeeded(const SceneStackInfo& entry);
    void synchronizeSceneStackFromBackup() { _stack = _backup; }

    // The title screen, or the tutorial's title while the main tutorial is unfinished.
    static SceneStackInfo getTitleSceneStackInfo();
    // Where the casino button leads: the introduction story on the first visit, later the slot machine if a game is in
    // progress, else the lobby.
    SceneStackInfo getSceneStackInfoInMoveToCasino(TransitionPW::Type transition);
    // What comes before the board, if anything does: an unseen limited story, which is set as the next one, or the
    // wheel while there is no destination.
    std::optional<SceneStackInfo> getSceneStackInfoBeforeBoard() const;

private:
    SceneStackInfo _current{SceneType::None}, _home, _globalMenu;
    std::vector<SceneStackInfo> _stack, _backup;
    bool _isMenuOpen = false;
};

inline SceneManager* scenes() { return SceneManager::getInstance(); }
