#include "SceneManager.h"
#include "GameManager.h"
#include "Scene/Room/RoomScene.h"
#include "Scene/SceneWick.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/CommonService.h"
#include "Service/Story/StoryInvokeService.h"
#include <map>
#include <memory>

using enum SceneType;

namespace {

std::unique_ptr<SceneManager> sceneManager;

struct Screen {
    SceneManager::Traits traits;
    std::function<engine::Scene*(const SceneStackInfo&)> build;
};

// Filled before the game starts, by a static Builder in each screen's file.
std::map<SceneType, Screen>& registeredScreens() {
    static std::map<SceneType, Screen> screens;
    return screens;
}

// Returns how a screen opens when the player comes back to it. A room may have been opened to place a certain item, but
// then opens without it.
SceneStackInfo toReturnEntry(SceneStackInfo entry) {
    if (entry.type == Room) entry = RoomScene::at(RoomScene::StartType::Ordinary);
    entry.isMenuOpen = false;
    return entry;
}

}  // namespace

SceneManager* SceneManager::getInstance() {
    if (!sceneManager) sceneManager = std::make_unique<SceneManager>();
    return sceneManager.get();
}

void SceneManager::destroy() { sceneManager = nullptr; }

// ---- Building ----

SceneManager::Builder::Builder(SceneType type, const Traits& traits,
                               std::function<engine::Scene*(const SceneStackInfo&)> build) {
    registeredScreens()[type] = {traits, std::move(build)};
}

const SceneManager::Traits& SceneManager::traitsOf(SceneType type) {
    static const Traits defaults;
    const auto screen = registeredScreens().find(type);
    return screen == registeredScreens().end() ? defaults : screen->second.traits;
}

engine::Scene* SceneManager::getScene(const SceneStackInfo& entry) {
    _isMenuOpen = entry.isMenuOpen;  // the new screen reads this
    const auto screen = registeredScreens().find(entry.type);
    const bool isRegistered = screen != registeredScreens().end();
    const bool hasAllParameters = isRegistered && entry.parameters.size() >= screen->second.traits.parameters;
    if (hasAllParameters) return screen->second.build(entry);
    // The entry is invalid, which is an error in the game. Without a screen to show, the game restarts.
    removeAllSceneStack();
    return registeredScreens().at(Logo).build({});
}

// ---- The back stack ----

void SceneManager::pushCurrentSceneStackInfo(bool isMenuOpen) {
    if (_current.type == None) return;
    _current.isMenuOpen = isMenuOpen;
    _stack.push_back(_current);
}

// The player goes back. Screens that are over, such as a quiz or a past event, are skipped.
SceneStackInfo SceneManager::popSceneStackInfo() {
    while (!_stack.empty() && !traitsOf(_stack.back().type).canReturn()) _stack.pop_back();
    if (_stack.empty()) {
        _current = getHomeSceneStackInfo();
    } else {
        _current = _stack.back();
        _stack.pop_back();
    }
    return _current;
}

// ---- Home, and the global menu ----

void SceneManager::setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(const SceneStackInfo& entry) {
    if (!traitsOf(entry.type).isHome) return;
    removeAllSceneStack();
    _home = toReturnEntry(entry);
    _current = _home;
}

// From the screens of the global menu, such as the shop, the player returns to where they opened the menu: to a board
// or a room, for example. So this is called whenever the player moves to a screen. It copies the screen and its back
// stack, before the menu's screens change both.
void SceneManager::setGlobalMenuSceneStackInfoIfNeeded(const SceneStackInfo& entry) {
    const Traits& traits = traitsOf(entry.type);
    const bool canReturnFromMenu = traits.isHome || traits.returnsFromMenu;
    if (!canReturnFromMenu) return;
    _current = toReturnEntry(entry);  // the same screen, but a room without the item that the player has come to place
    _screenBelowMenu = _current;      // where the menu's screens lead back
    _stackBelowMenu = _stack;         // where "back" leads from there
}

SceneStackInfo SceneManager::getHomeSceneStackInfo() const {
    return traitsOf(_home.type).canReturn() ? _home : SceneStackInfo(Sugoroku);
}

SceneStackInfo SceneManager::getGlobalMenuSceneStackInfo() const {
    return traitsOf(_screenBelowMenu.type).canReturn() ? _screenBelowMenu : getHomeSceneStackInfo();
}

SceneStackInfo SceneManager::getTitleSceneStackInfo() {
    return SceneStackInfo(common()->isMainTutorialFinished() ? Title : TutorialTitle);
}

std::optional<SceneStackInfo> SceneManager::prepareSceneBeforeBoard() const {
    if (stories()->prepareTimeLimitedStory()) return SceneStackInfo(Story);
    if (sugoroku()->isDecidedDestId()) return SceneStackInfo(Roulette);
    return {};
}

// Called when the player goes to the casino. Prepares it, or the story that introduces it, and returns the screen.
SceneStackInfo SceneManager::getSceneStackInfoInMoveToCasino(TransitionPW::Type transition) {
    casino()->resetCasinoStatusIfNeeded();  // deletes games from an earlier opening of the casino
    if (casino()->hasPlayedCasino()) {
        const bool isInGame = casino()->isSlotHoldingOn();  // the player has games left at the slot machine
        return SceneStackInfo(isInGame ? Slot : Casino, transition);
    }
    // On the first visit, the story's screen plays the introduction, and then leads to the casino.
    constexpr int introductionStory = 1;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Casino, StorySceneOrigin::ParamType::StoryId,
                                       introductionStory, Casino);
    return SceneStackInfo(Story, transition);
}
