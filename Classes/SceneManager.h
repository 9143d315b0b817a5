#pragma once
#include "SceneStackInfo.h"
#include <functional>
#include <optional>

class SceneWick;

// Keeps track of navigation: the current screen, the back stack, the home screen, and the screen that the global menu
// returns to. It also builds the screens, by a Builder that each screen's .cpp file registers:
//
//     static SceneManager::Builder shop(SceneType::Shop, 1, [](const SceneStackInfo& entry) { return ...; });
class SceneManager {
public:
    static SceneManager* getInstance();
    static void destroy();  // called when the game restarts from the logo

    // ---- Building ----
    struct Builder {
        Builder(SceneType type, std::size_t parameters, std::function<engine::Scene*(const SceneStackInfo&)> build);
    };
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
    static bool isHome(SceneType type);
    bool isInHome() const { return isHome(_current.type); }
    const SceneStackInfo& getHomeSceneStackInfo() const { return _home; }
    SceneStackInfo getGlobalMenuSceneStackInfo() const;
    void setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(const SceneStackInfo& entry);
    void setGlobalMenuSceneStackInfoIfNeeded(const SceneStackInfo& entry);
    void synchronizeSceneStackFromBackup() { _stack = _backup; }

    // Whether something more urgent, such as a login bonus, may interrupt a move to this screen.
    static bool shouldInterruptInMoveScene(SceneType type);
    // The title screen, or the tutorial's title while the main tutorial is unfinished.
    static SceneStackInfo getTitleSceneStackInfo();
    // Where the casino button leads: the introduction story on the first visit, later the slot machine if a game is in
    // progress, else the lobby.
    SceneStackInfo getSceneStackInfoInMoveToCasino(TransitionPW::Type transition);
    // What comes before the board, if anything does: an unseen limited story, which counts as seen then, or the wheel
    // while there is no destination.
    std::optional<SceneStackInfo> getSceneStackInfoBeforeBoard() const;

private:
    bool canReturnTo(SceneType type) const;

    SceneStackInfo _current{SceneType::None}, _home, _globalMenu;
    std::vector<SceneStackInfo> _stack, _backup;
    bool _isMenuOpen = false;
};

inline SceneManager* scenes() { return SceneManager::getInstance(); }
