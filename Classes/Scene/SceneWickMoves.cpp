// SceneWick: moving from one screen to the next.
#include "Csb/Common/Story/CSCurtain.h"
#include "Csb/LoginBonusScene/CSExtraLoginBonusScene.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "Module/UI/BasePopup.h"
#include "Scene/Event/EventInfoScene.h"
#include "Scene/LoadingScene.h"
#include "Scene/SceneWick.h"
#include "SceneManager.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Story/StoryInvokeService.h"
#include <algorithm>

using namespace engine;

void SceneWick::replaceThisScreen(const SceneStackInfo& entry) {
    _isMoving = true;
    replaceScene(make<TransitionPW>(TransitionPW::Type::White, scenes()->getScene(entry)));
}

void SceneWick::moveToLogoScene() { replaceThisScreen(SceneStackInfo(SceneType::Logo)); }

void SceneWick::moveToTitleScene() {
    const SceneStackInfo title = SceneManager::getTitleSceneStackInfo();
    SceneManager::destroy();  // forgets the earlier screens, as "back" leads nowhere from the title
    scenes()->setCurrentSceneStackInfo(title);
    replaceThisScreen(title);
}

void SceneWick::moveToNextSceneWithSceneStackInfo(const SceneStackInfo& entry, bool menuOpen) {
    moveUnlessInMaintenance([=] {
        scenes()->pushCurrentSceneStackInfo(menuOpen);
        return entry;
    });
}

// The story leads to `target` at its end.
static SceneStackInfo openingStoryOr(const SceneStackInfo& target, int eventId) {
    const bool hasUnseenStory = events()->prepareFirstStory(eventId, target.type);
    return hasUnseenStory ? SceneStackInfo(SceneType::Story) : target;
}

void SceneWick::moveToEventBoard(bool menuOpen) {
    moveUnlessInMaintenance([menuOpen] {
        scenes()->pushCurrentSceneStackInfo(menuOpen);
        const SceneStackInfo board(SceneType::EventSugoroku, TransitionPW::Type::Cut);
        return openingStoryOr(board, events()->getOpenEventId());
    });
}

void SceneWick::moveToEventInfo(int eventId, TransitionPW::Type transition) {
    if (eventId == 0) return;
    moveUnlessInMaintenance([=] {
        scenes()->pushCurrentSceneStackInfo(/*isMenuOpen=*/false);
        return openingStoryOr(EventInfoScene::at(eventId, transition), eventId);
    });
}

void SceneWick::moveToBackScene() {
    moveUnlessInMaintenance([] { return scenes()->popSceneStackInfo(); });
}

void SceneWick::moveBack(std::function<SceneStackInfo(const SceneStackInfo&)> chooseTarget) {
    moveUnlessInMaintenance(
        [chooseTarget = std::move(chooseTarget)] { return chooseTarget(scenes()->popSceneStackInfo()); });
}

void SceneWick::moveToHomeScene() { moveScene(scenes()->getHomeSceneStackInfo()); }

void SceneWick::moveToGlobalMenuScene() {
    moveUnlessInMaintenance([] {
        scenes()->synchronizeSceneStackFromBackup();
        return scenes()->getGlobalMenuSceneStackInfo();
    });
}

void SceneWick::moveScene(const SceneStackInfo& entry) {
    moveUnlessInMaintenance([entry] { return entry; });
}

void SceneWick::keepScrollPosition(ListView* list) {
    _list = list;
    list->arrange();
    list->jumpTo(scenes()->getCurrentSceneStackInfo().scrolled);
}

void SceneWick::storeScrollPosition() {
    if (!_list) return;
    SceneStackInfo here = scenes()->getCurrentSceneStackInfo();
    here.scrolled = _list->percent();
    scenes()->setCurrentSceneStackInfo(here);
}

// For "home", and for "back" on the screens of the global menu.
static void rememberScreen(const SceneStackInfo& entry) {
    scenes()->setCurrentSceneStackInfo(entry);
    scenes()->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(entry);
    scenes()->setGlobalMenuSceneStackInfoIfNeeded(entry);
}

// The player moves to the screen that `chooseTarget` returns. While the server is in maintenance, they have to wait,
// and move when it is over.
void SceneWick::moveUnlessInMaintenance(std::function<SceneStackInfo()> chooseTarget) {
    if (_isMoving) return;
    common()->checkMaintainanceStatus();  // asks the server in the background: the answer counts for the next move
    // The player sees the maintenance screen already, or the server's last answer was that it is in maintenance.
    const bool isInMaintenance = isMaintenanceVisible() || common()->getShouldShowMaintainanceUI();
    if (isInMaintenance) {
        _moveAfterMaintenance = std::move(chooseTarget);  // setMaintenanceVisible(false) will make this move
        return setMaintenanceVisible(true);
    }
    saveAndMove(chooseTarget);
}

void SceneWick::saveAndMove(const std::function<SceneStackInfo()>& chooseTarget) {
    storeScrollPosition();  // first, as chooseTarget() may copy it to the back stack
    const SceneStackInfo target = chooseTarget();
    rememberScreen(target);
    onExecSceneTransition();
    moveAfterLoginBonus(target);
}

// Before some screens, the player first has to see what is more urgent, such as a login bonus.
void SceneWick::moveAfterLoginBonus(const SceneStackInfo& target) {
    const bool canWait = SceneManager::traitsOf(target.type).mayWait;  // until the player has seen a login bonus
    if (!canWait) return startSceneChange(target);

    // A restart of the game, or the daily login bonus, replaces `target`.
    const bool isMovingElsewhere = moveToUrgentScreen();
    if (isMovingElsewhere) return;
    CSExtraLoginBonusScene* bonuses = showExtraLoginBonus();
    if (bonuses)
        bonuses->onFinish = [this, target] { startSceneChange(target); };
    else
        startSceneChange(target);
}

void SceneWick::startSceneChange(const SceneStackInfo& entry, bool restartsGame) {
    if (_isMoving) return;
    _isMoving = true;
    LoadingScene::moveTo(entry, restartsGame);
}

// True if a restart of the game or the daily login bonus comes before the screen that the player has chosen.
bool SceneWick::moveToUrgentScreen() {
    const bool canRestart = common()->isOnline();  // offline, the game could not start again
    if (canRestart) {
        const bool isRestarting = restartGameIfDue();
        if (isRestarting) return true;
    }
    if (!game()->getLoginBonusSvc()->canGetBonus()) return false;
    replaceThisScreen(SceneStackInfo(SceneType::LoginBonus));
    return true;
}

// Called when the player moves to another screen. The game restarts instead
//
//     when it has run for long, or an earlier restart has failed
//     when the server has new master data
//     when a collaboration has begun or ended
//     when there is a story that is only told on a few days, as the game tells it when it starts
//
// For all but the first reason, an alert tells the player before. True: the caller must not open the screen.
bool SceneWick::restartGameIfDue() {
    const bool isOverdue = common()->isRestartDue();
    if (isOverdue) {
        restartGameIfOnline();  // or, if the server does not answer, opens the screen that the player has chosen
        return true;
    }
    // Asks the server in the background. The next line still has the last answer, and this one counts at a later change
    // of screens.
    common()->checkMasterVersionIfDue(game()->getCommonParam().master_load_interval);
    const bool isMasterDataOutdated = common()->getShouldUpdateMasterData();
    if (isMasterDataOutdated) {
        showAlertAndRestartGame(game()->getWordParam().resource_download_prompt);
        return true;
    }
    const bool hasCollaborationChanged = showCollaboPopup();  // if so, an alert restarts the game
    if (hasCollaborationChanged) return true;
    const bool hasLimitedStory = stories()->getLimitedStoryInfo().has_value();  // false if the player has seen it
    if (hasLimitedStory) {
        showAlertAndRestartGame(game()->getWordParam().resource_download_prompt);  // "There is new data."
        return true;
    }
    return false;
}

// ---- Extra login bonuses ----

bool SceneWick::canShowExtraLoginBonus() const { return common()->isMainTutorialFinished(); }

// Beside the daily login bonus, there are extra ones, which each player gets only once.
CSExtraLoginBonusScene* SceneWick::showExtraLoginBonus() {
    if (!canShowExtraLoginBonus()) return nullptr;
    auto bonuses = game()->getLoginBonusSvc()->getExtraLoginBonusList();  // also puts them into the gift box
    if (bonuses.empty()) return nullptr;
    auto* cards = make<CSExtraLoginBonusScene>(std::move(bonuses));
    addChild(cards, topmost);
    cards->show();
    return cards;
}

bool SceneWick::isCovered() const {
    return std::ranges::any_of(_wrapNode->children(), [](auto& child) {
        const bool isWindow =
            dynamic_cast<BasePopup*>(child.get()) || dynamic_cast<CSExtraLoginBonusScene*>(child.get());
        const bool isClosing = child->isIgnoringTouches();
        return isWindow && child->isVisible() && !isClosing;
    });
}

// Called when the player comes back to the app: extra login bonuses may have begun meanwhile.
void SceneWick::onResume() {
    auto* cards = showExtraLoginBonus();
    if (!cards) return;
    cards->onFinish = [this, cards] {
        auto* curtain = make<CSCurtain>(CSCurtain::Type::White);
        addChild(curtain, topmost);
        curtain->playInOutAnimation([cards] { cards->removeFromParent(); });
    };
}

// ---- Notices that restart the game ----

// Without an answer from the server, the game restarts at a later change of screens.
void SceneWick::restartGameIfOnline() {
    common()->restartAtNextSceneChange();
    startSceneChange(scenes()->getCurrentSceneStackInfo(), /*restartsGame=*/true);
}

void SceneWick::showAlertAndRestartGame(const std::string& message) {
    queueAlert(CSPopupAlert::BtnType::Ok, message)->onTapOkBtn = [this] { restartGameIfOnline(); };
}

// One notice when a collaboration begins, and one when it ends.
static std::optional<std::string> takeCollaborationNotice() {
    CollaborationService* collaborations = collaboration();
    const bool hasBegun = collaborations->canShowCollaboStartPopup();
    const bool hasEnded = !hasBegun && collaborations->canShowCollaboEndPopup();
    if (!hasBegun && !hasEnded) return {};
    collaborations->setIsPlayInCollaboTerm(hasBegun);  // so that the next call returns nothing
    return hasBegun ? collaborations->getCollaboStartPrompt() : collaborations->getCollaboEndPrompt();
}

bool SceneWick::showCollaboPopup() {
    const std::optional<std::string> notice = takeCollaborationNotice();
    if (notice) showAlertAndRestartGame(*notice);
    return notice.has_value();
}

bool SceneWick::showCollaboPopupAfterTutorial() {
    const std::optional<std::string> notice = takeCollaborationNotice();
    if (notice) showAlertAndMoveToTitleScene(*notice);
    return notice.has_value();
}

// Called before the player pays coins: offers and prices must be the latest ones.
void SceneWick::updateMasterData(std::function<void()> onUpToDate) {
    auto onAnswer = [this, onUpToDate = std::move(onUpToDate)] { restartIfOutdated(onUpToDate); };
    common()->checkMasterVersionIfDue(/*minSeconds=*/0, whileAlive(this, onAnswer));
}

void SceneWick::restartIfOutdated(const std::function<void()>& onUpToDate) {
    const bool isOutdated = common()->getShouldUpdateMasterData();
    if (isOutdated)
        showAlertAndRestartGame(game()->getWordParam().resource_download_prompt);
    else
        notify(onUpToDate);
}
