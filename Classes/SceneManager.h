#pragma once
#include "SceneStackInfo.h"
#include <functional>

class SceneWick;

// Knows the way: which screen the player is on, which ones lead back, which one is home, and where the global menu
// returns to. It also builds the screens; each one's own file says how:
//   static SceneManager::Builder shop(SceneType::Shop, 1, [](const SceneStackInfo& entry) { return
//   make<ShopScene>(...); });
class SceneManager {
public:
    static SceneManager* getInstance();
    static void destroy();  // the game starts again from the logo

    // ---- Building ----
    struct Builder {
        Builder(SceneType type, std::size_t parameters, std::function<engine::Scene*(const SceneStackInfo&)> build);
    };
    // An entry without the parameters that its screen needs leads to the logo, with nothing left to go back to.
    engine::Scene* getScene(const SceneStackInfo& entry);
    bool isMenuOpen() const { return _isMenuOpen; }  // for the screen that was built last

    // ---- The way back ----
    const SceneStackInfo& getCurrentSceneStackInfo() const { return _current; }
    void setCurrentSceneStackInfo(const SceneStackInfo& entry) { _current = entry; }
    void pushCurrentSceneStackInfo(bool isMenuOpen);
    // Passes over screens that cannot be returned to; home when nothing is left.
    SceneStackInfo popSceneStackInfo();
    SceneType getPrevSceneType() const { return _stack.empty() ? SceneType::None : _stack.back().type; }
    void removeAllSceneStack() { _stack.clear(); }

    // ---- Home, and the global menu ----
    static bool isHome(SceneType type);
    bool isInHome() const { return isHome(_current.type); }
    const SceneStackInfo& getHomeSceneStackInfo() const { return _home; }
    SceneStackInfo getGlobalMenuSceneStackInfo() const;
    void setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(const SceneStackInfo& entry);
    void setGlobalMenuSceneStackInfoIfNeeded(const SceneStackInfo& entry);
    void synchronizeSceneStackFromBackup() { _stack = _backup; }

    // Whether something more urgent, such as a login bonus, may come before that screen.
    static bool shouldInterruptInMoveScene(SceneType type);
    // The title; as long as the tutorial is not finished, the one that goes on with it.
    static SceneStackInfo getTitleSceneStackInfo();
    // The slot machine that is being played, the casino, or first of all its introduction.
    SceneStackInfo getSceneStackInfoInMoveToCasino(TransitionPW::Type transition);

private:
    bool canReturnTo(SceneType type) const;

    SceneStackInfo _current{SceneType::None}, _home, _globalMenu;
    std::vector<SceneStackInfo> _stack, _backup;
    bool _isMenuOpen = false;
};

inline SceneManager* scenes() { return SceneManager::getInstance(); }
