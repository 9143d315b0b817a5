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

// Nothing that the old screen still does may lead elsewhere.
void SceneWick::startOver(const SceneStackInfo& entry) {
    _isMoving = true;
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

static SceneStackInfo throughFirstStory(int eventId, const SceneStackInfo& entry) {
    return events()->prepareFirstStory(eventId, entry.type) ? SceneStackInfo(SceneType::Story) : entry;
}

void SceneWick::moveToEventBoard(bool menuOpen) {
    tryMove([menuOpen] {
        scenes()->pushCurrentSceneStackInfo(menuOpen);
        return throughFirstStory(events()->getOpenEventId(),
                                 SceneStackInfo(SceneType::EventSugoroku, TransitionPW::Type::Cut));
    });
}

void SceneWick::moveToEventInfo(int eventId, TransitionPW::Type transition) {
    if (eventId == 0) return;
    tryMove([=] {
        scenes()->pushCurrentSceneStackInfo(false);
        return throughFirstStory(eventId, EventInfoScene::at(eventId, transition));
    });
}

void SceneWick::moveToBackScene() { moveBack(std::identity()); }

void SceneWick::moveBack(std::function<SceneStackInfo(const SceneStackInfo&)> instead) {
    tryMove([instead = std::move(instead)] { return instead(scenes()->popSceneStackInfo()); });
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

// `chooseWay` changes the back stack, so it is called only when the move really happens.
void SceneWick::tryMove(std::function<SceneStackInfo()> chooseWay) {
    if (_isMoving) return;
    common()->checkMaintainanceStatus();
    if (isMaintenanceVisible() || common()->getShouldShowMaintainanceUI()) {
        _refusedMove = std::move(chooseWay);
        return setMaintenanceVisible(true);
    }

    if (_list) {
        SceneStackInfo here = scenes()->getCurrentSceneStackInfo();
        here.scrolled = _list->percent();
        scenes()->setCurrentSceneStackInfo(here);
    }
    SceneStackInfo entry = chooseWay();
    scenes()->setCurrentSceneStackInfo(entry);
    scenes()->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(entry);
    scenes()->setGlobalMenuSceneStackInfoIfNeeded(entry);
    onExecSceneTransition();
    if (SceneManager::traitsOf(entry.type).mayWait) {
        if (interruptMove()) return;
        if (auto* bonuses = showExtraLoginBonus()) {
            bonuses->onFinish = [this, entry] { startMoving(entry); };
            return;
        }
    }
    startMoving(entry);
}

void SceneWick::startMoving(const SceneStackInfo& entry, bool startsOver) {
    if (std::exchange(_isMoving, true)) return;
    LoadingScene::moveTo(entry, startsOver);
}

// Starts what is more urgent than the move, if anything is.
bool SceneWick::interruptMove() {
    if (common()->isOnline() && startOverIfDue()) return true;
    if (!game()->getLoginBonusSvc()->canGetBonus()) return false;
    startOver(SceneStackInfo(SceneType::LoginBonus));
    return true;
}

bool SceneWick::startOverIfDue() {
    const std::string& reloadPrompt = game()->getWordParam().resource_download_prompt;
    if (common()->shouldStartOver()) {
        startOverIfOnline();
        return true;
    }
    common()->checkMasterVersionIfDue(game()->getCommonParam().master_load_interval);  // for a later move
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

// Shows new extra login bonuses, and removes them behind a white wipe.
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

template <class Show> static bool tellOfCollaboration(Show show) {
    auto* collaborations = collaboration();
    bool begins = collaborations->canShowCollaboStartPopup();
    if (!begins && !collaborations->canShowCollaboEndPopup()) return false;
    collaborations->setIsPlayInCollaboTerm(begins);
    show(begins ? collaborations->getCollaboStartPrompt() : collaborations->getCollaboEndPrompt());
    return true;
}

bool SceneWick::showCollaboPopup() {
    return tellOfCollaboration([this](const std::string& prompt) { showAlertAndStartOverIfOnline(prompt); });
}

bool SceneWick::showCollaboPopupAfterTutorial() {
    return tellOfCollaboration([this](const std::string& prompt) { showAlertAndMoveToTitleScene(prompt); });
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
