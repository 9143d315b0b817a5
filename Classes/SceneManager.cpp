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

struct Recipe {
    SceneManager::Traits traits;
    std::function<engine::Scene*(const SceneStackInfo&)> build;
};

// Filled by the static Builders in the screens' files, before the game starts.
std::map<SceneType, Recipe>& recipes() {
    static std::map<SceneType, Recipe> recipes;
    return recipes;
}

// The entry for coming back to a screen: with the menu closed and, for the room, without an item to place.
SceneStackInfo forReturning(SceneStackInfo entry) {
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
    recipes()[type] = {traits, std::move(build)};
}

const SceneManager::Traits& SceneManager::traitsOf(SceneType type) {
    static const Traits none;
    auto recipe = recipes().find(type);
    return recipe == recipes().end() ? none : recipe->second.traits;
}

engine::Scene* SceneManager::getScene(const SceneStackInfo& entry) {
    _isMenuOpen = entry.isMenuOpen;
    auto recipe = recipes().find(entry.type);
    if (recipe != recipes().end() && entry.parameters.size() >= recipe->second.traits.parameters)
        return recipe->second.build(entry);
    removeAllSceneStack();
    return recipes().at(Logo).build({});
}

// ---- The back stack ----

void SceneManager::pushCurrentSceneStackInfo(bool isMenuOpen) {
    if (_current.type == None) return;
    _current.isMenuOpen = isMenuOpen;
    _stack.push_back(_current);
}

SceneStackInfo SceneManager::popSceneStackInfo() {
    while (!_stack.empty() && !traitsOf(_stack.back().type).canReturn()) _stack.pop_back();
    if (_stack.empty()) return _current = getHomeSceneStackInfo();
    _current = _stack.back();
    _stack.pop_back();
    return _current;
}

// ---- Home, and the global menu ----

void SceneManager::setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(const SceneStackInfo& entry) {
    if (!traitsOf(entry.type).isHome) return;
    removeAllSceneStack();
    _current = _home = forReturning(entry);
}

void SceneManager::setGlobalMenuSceneStackInfoIfNeeded(const SceneStackInfo& entry) {
    const Traits& traits = traitsOf(entry.type);
    if (!traits.isHome && !traits.returnsFromMenu) return;
    _current = _globalMenu = forReturning(entry);
    _backup = _stack;
}

SceneStackInfo SceneManager::getHomeSceneStackInfo() const {
    return traitsOf(_home.type).canReturn() ? _home : SceneStackInfo(Sugoroku);
}

SceneStackInfo SceneManager::getGlobalMenuSceneStackInfo() const {
    return traitsOf(_globalMenu.type).canReturn() ? _globalMenu : getHomeSceneStackInfo();
}

SceneStackInfo SceneManager::getTitleSceneStackInfo() {
    return SceneStackInfo(common()->isMainTutorialFinished() ? Title : TutorialTitle);
}

std::optional<SceneStackInfo> SceneManager::getSceneStackInfoBeforeBoard() const {
    if (stories()->prepareLimitedStory()) return SceneStackInfo(Story);
    if (sugoroku()->isDecidedDestId()) return SceneStackInfo(Roulette);
    return {};
}

SceneStackInfo SceneManager::getSceneStackInfoInMoveToCasino(TransitionPW::Type transition) {
    casino()->resetCasinoStatusIfNeeded();
    if (casino()->hasPlayedCasino()) return SceneStackInfo(casino()->isSlotHoldingOn() ? Slot : Casino, transition);
    constexpr int introduction = 1;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Casino, StorySceneOrigin::ParamType::StoryId,
                                       introduction, Casino);
    return SceneStackInfo(Story, transition);
}
