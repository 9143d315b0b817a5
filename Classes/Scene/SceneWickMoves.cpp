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

void SceneWick::startOver(const SceneStackInfo& entry) {
    _isMoving = true;  // so that nothing on this screen can start another move
    replaceScene(make<TransitionPW>(TransitionPW::Type::White, scenes()->getScene(entry)));
}

void SceneWick::moveToLogoScene() { startOver(SceneStackInfo(SceneType::Logo)); }

void SceneWick::moveToTitleScene() {
    const SceneStackInfo title = SceneManager::getTitleSceneStackInfo();
    SceneManager::destroy();  // the title leads back to no earlier screen
    scenes()->setCurrentSceneStackInfo(title);
    startOver(title);
}

void SceneWick::moveToNextSceneWithSceneStackInfo(const SceneStackInfo& entry, bool menuOpen) {
    tryMove([=] {
        scenes()->pushCurrentSceneStackInfo(menuOpen);
        return entry;
    });
}

// The event's opening story, which then leads to `target`; `target` itself if the player has seen the story.
static SceneStackInfo firstStoryOr(const SceneStackInfo& target, int eventId) {
    const bool hasStory = events()->prepareFirstStory(eventId, target.type);
    return hasStory ? SceneStackInfo(SceneType::Story) : target;
}

void SceneWick::moveToEventBoard(bool menuOpen) {
    tryMove([menuOpen] {
        scenes()->pushCurrentSceneStackInfo(menuOpen);
        const SceneStackInfo board(SceneType::EventSugoroku, TransitionPW::Type::Cut);
        return firstStoryOr(board, events()->getOpenEventId());
    });
}

void SceneWick::moveToEventInfo(int eventId, TransitionPW::Type transition) {
    if (eventId == 0) return;
    tryMove([=] {
        scenes()->pushCurrentSceneStackInfo(false);
        return firstStoryOr(EventInfoScene::at(eventId, transition), eventId);
    });
}

void SceneWick::moveToBackScene() {
    tryMove([] { return scenes()->popSceneStackInfo(); });
}

void SceneWick::moveBack(std::function<SceneStackInfo(const SceneStackInfo&)> chooseTarget) {
    tryMove([chooseTarget = std::move(chooseTarget)] { return chooseTarget(scenes()->popSceneStackInfo()); });
}

void SceneWick::moveToHomeScene() { moveScene(scenes()->getHomeSceneStackInfo()); }

void SceneWick::moveToGlobalMenuScene() {
    tryMove([] {
        scenes()->synchronizeSceneStackFromBackup();
        return scenes()->getGlobalMenuSceneStackInfo();
    });
}

void SceneWick::moveScene(const SceneStackInfo& entry) {
    tryMove([entry] { return entry; });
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

// `chooseTarget` changes the back stack, so it must only be called when the move really happens.
void SceneWick::tryMove(std::function<SceneStackInfo()> chooseTarget) {
    if (_isMoving) return;
    common()->checkMaintainanceStatus();  // in the background: the answer is for the next move
    if (isMaintenanceVisible() || common()->getShouldShowMaintainanceUI()) {
        _refusedMove = std::move(chooseTarget);
        return setMaintenanceVisible(true);
    }

    storeScrollPosition();
    const SceneStackInfo target = chooseTarget();
    scenes()->setCurrentSceneStackInfo(target);
    scenes()->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(target);
    scenes()->setGlobalMenuSceneStackInfoIfNeeded(target);
    onExecSceneTransition();

    const bool mayOthersComeFirst = SceneManager::traitsOf(target.type).mayWait;
    if (mayOthersComeFirst) {
        if (interruptMoveIfNeeded()) return;
        if (CSExtraLoginBonusScene* bonuses = showExtraLoginBonus()) {
            bonuses->onFinish = [this, target] { startMoving(target); };
            return;
        }
    }
    startMoving(target);
}

void SceneWick::startMoving(const SceneStackInfo& entry, bool startsOver) {
    if (_isMoving) return;
    _isMoving = true;
    LoadingScene::moveTo(entry, startsOver);
}

// Restarts the game or opens the day's login bonus instead, if one of them is due. Returns whether it was.
bool SceneWick::interruptMoveIfNeeded() {
    if (common()->isOnline() && startOverIfDue()) return true;
    if (!game()->getLoginBonusSvc()->canGetBonus()) return false;
    startOver(SceneStackInfo(SceneType::LoginBonus));
    return true;
}

// Restarts the game, or shows an alert that does, after a day and for new data. Returns false if there is no need.
bool SceneWick::startOverIfDue() {
    const std::string& reloadPrompt = game()->getWordParam().resource_download_prompt;
    if (common()->shouldStartOver()) {
        startOverIfOnline();
        return true;
    }
    common()->checkMasterVersionIfDue(game()->getCommonParam().master_load_interval);  // the answer is for a later move
    if (common()->getShouldUpdateMasterData()) {
        showAlertAndStartOverIfOnline(reloadPrompt);
        return true;
    }
    if (showCollaboPopup()) return true;
    if (!stories()->getLimitedStoryInfo()) return false;
    showAlertAndStartOverIfOnline(reloadPrompt);
    return true;
}

// ---- Extra login bonuses ----

bool SceneWick::canShowExtraLoginBonus() const { return common()->isMainTutorialFinished(); }

CSExtraLoginBonusScene* SceneWick::showExtraLoginBonus() {
    if (!canShowExtraLoginBonus()) return nullptr;
    auto bonuses = game()->getLoginBonusSvc()->getExtraLoginBonusList();
    if (bonuses.empty()) return nullptr;
    auto* cards = make<CSExtraLoginBonusScene>(std::move(bonuses));
    addChild(cards, topmost);
    cards->show();
    return cards;
}

bool SceneWick::isCovered() const {
    return std::ranges::any_of(_wrapNode->children(), [](auto& child) {
        bool isWindow = dynamic_cast<BasePopup*>(child.get()) || dynamic_cast<CSExtraLoginBonusScene*>(child.get());
        return isWindow && child->isVisible() && !child->isIgnoringTouches();
    });
}

// Shows the new extra login bonuses. When the player has seen them, a white curtain hides how they are removed.
void SceneWick::onResume() {
    auto* cards = showExtraLoginBonus();
    if (!cards) return;
    cards->onFinish = [this, cards] {
        auto* curtain = make<CSCurtain>(CSCurtain::Type::White);
        addChild(curtain, topmost);
        curtain->playInOutAnimation([cards] { cards->removeFromParent(); });
    };
}

// ---- Notices that start the game over ----

void SceneWick::startOverIfOnline() {
    common()->setStartOverDue();
    startMoving(scenes()->getCurrentSceneStackInfo(), true);
}

void SceneWick::showAlertAndStartOverIfOnline(const std::string& message) {
    queueAlert(CSPopupAlert::BtnType::Ok, message)->onTapOkBtn = [this] { startOverIfOnline(); };
}

// The text to show if a collaboration has begun or ended since the game started. It is returned only once.
static std::optional<std::string> takeCollaborationNotice() {
    CollaborationService* collaborations = collaboration();
    const bool hasBegun = collaborations->canShowCollaboStartPopup();
    const bool hasEnded = !hasBegun && collaborations->canShowCollaboEndPopup();
    if (!hasBegun && !hasEnded) return {};
    collaborations->setIsPlayInCollaboTerm(hasBegun);
    return hasBegun ? collaborations->getCollaboStartPrompt() : collaborations->getCollaboEndPrompt();
}

bool SceneWick::showCollaboPopup() {
    const std::optional<std::string> notice = takeCollaborationNotice();
    if (notice) showAlertAndStartOverIfOnline(*notice);
    return notice.has_value();
}

bool SceneWick::showCollaboPopupAfterTutorial() {
    const std::optional<std::string> notice = takeCollaborationNotice();
    if (notice) showAlertAndMoveToTitleScene(*notice);
    return notice.has_value();
}

void SceneWick::updateMasterData(std::function<void()> upToDate) {
    auto answer = [this, upToDate = std::move(upToDate)] {
        if (common()->getShouldUpdateMasterData())
            showAlertAndStartOverIfOnline(game()->getWordParam().resource_download_prompt);
        else if (upToDate)
            upToDate();
    };
    common()->checkMasterVersionIfDue(0, whileAlive(this, answer));
}
