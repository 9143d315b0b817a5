#include "Scene/Game/DebugMenuScene.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Element/DebugMenu/DebugPages.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "SceneManager.h"
#include "Service/Game/DebugService.h"
#include "Service/Server/ResourceDownloadService.h"
#include "engine/platform/Application.h"

using namespace engine;

static Scene* build(const SceneStackInfo&) {
    if (debugAllowed()) return make<DebugMenuScene>();
    return scenes()->getScene(SceneStackInfo(SceneType::Logo));
}

static const SceneManager::Builder debugMenu(SceneType::DebugMenu, {.canReturn = SceneManager::never}, build);

static std::string caption() {
    static const std::map<std::string, std::string> environments = {{"dev/", "DEV"}, {"stg/", "STG"}, {"prd/", "PRD"}};
    const auto environment = environments.find(ResourceDownloadService::getEnv());
    const std::string resources = environment == environments.end() ? "不明" : environment->second;
    return "Ver." + player().app_ver + "/release/master:PRD/res:" + resources;
}

bool DebugMenuScene::init() {
    debug().clearDebugInfo();
    return SceneWick::init();
}

void DebugMenuScene::initUI() {
    SceneWick::initUI();
    auto* menu = make<DebugMenu>(Size{640, 1136});
    menu->onTapClose = [this] { moveToBackScene(); };
    menu->onMove = [this](const SceneStackInfo& entry) { moveToNextSceneWithSceneStackInfo(entry); };
    menu->onRestartGame = [this] { moveToLogoScene(); };
    menu->setHeaderCaption(caption(), {255, 0, 0});
    addChild(menu, 1);
    DebugPages::setTopMenu(*menu);
}

void DebugMenuScene::onEnter() {
    SceneWick::onEnter();
    NativeExt::AdNativeBridge::stopAdstirBanner();
    setShowingStatistics(false);
}

void DebugMenuScene::onExit() {
    SceneWick::onExit();
    NativeExt::AdNativeBridge::startAdstirBanner();
    if (DebugService::isEnabled(DebugService::Switch::Fps)) setShowingStatistics(true);
}
