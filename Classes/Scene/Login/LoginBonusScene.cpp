#include "Scene/Login/LoginBonusScene.h"
#include "Csb/LoginBonusScene/CSExtraLoginBonusScene.h"
#include "Csb/LoginBonusScene/CSLoginBonusScene.h"
#include "GameManager.h"
#include "SceneManager.h"
#include "Service/Game/CommonService.h"
#include "Service/Login/LoginBonusService.h"

using namespace engine;

static const SceneManager::Builder loginBonus(SceneType::LoginBonus, {},
                                              [](const SceneStackInfo&) { return make<LoginBonusScene>(); });

// Shows the calendar with today's login bonus. If the player has this bonus already, the screen stays empty, and
// onEnterTransitionDidFinish() moves on.
void LoginBonusScene::initUI() {
    SceneWick::initUI();
    if (!game()->getLoginBonusSvc()->canGetBonus()) return;
    _calendar = make<CSLoginBonusScene>();
    _calendar->onTapNext = [this] {
        // The extra bonuses have to wait until the player has seen the calendar: canShowExtraLoginBonus() only allows
        // them when this is null. The calendar itself stays on the screen.
        _calendar = nullptr;
        showExtraBonusIfNeeded();
    };
    addChild(_calendar);
}

void LoginBonusScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    common()->sendLogsInLoginBonusScene();
    if (!_calendar) showExtraBonusIfNeeded();
}

void LoginBonusScene::showExtraBonusIfNeeded() {
    CSExtraLoginBonusScene* bonuses = showExtraLoginBonus();
    if (bonuses)
        bonuses->onFinish = [this] { moveToNextScene(); };
    else
        moveToNextScene();
}

void LoginBonusScene::moveToNextScene() {
    moveToNextSceneWithSceneStackInfo(
        scenes()->prepareSceneBeforeBoard().value_or(SceneStackInfo(SceneType::Sugoroku)));
}
