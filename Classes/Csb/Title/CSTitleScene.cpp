#include "Csb/Title/CSTitleScene.h"
#include "Csb/Common/Game/CSPopupAlert.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameManager.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Server/ResourceDownloadService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/ZutaUtils.h"
#include "engine/ui/Text.h"

using namespace engine;

CSTitleScene::CSTitleScene(const std::string& layoutPrefix)
    : BaseCsb(layoutPrefix + "TOP_scene.csb"), _prefix(layoutPrefix) {}

// The title screen consists of three layouts: the screen itself, its picture, and the start button. Until show() plays
// the opening, all three stay at the beginning of their animations.
bool CSTitleScene::init() {
    BaseCsb::init();
    _picture = make<SimpleCsb>(_prefix + "TOP_img.csb");
    need(getCsb(), "TOP_img_node")->addChild(_picture);
    // Lets taps on the picture reach the listener that skips the opening.
    need<Widget>(_picture->getCsb(), "Panel_1_0")->setTouchEnabled(false);
    // The screen's layout already draws the start button, in "node_TOP_start". `_startButton` adds no second one: it
    // only plays the button's animations on this node.
    _startButton = make<SimpleCsb>(_prefix + "TOP_start.csb", need(getCsb(), "node_TOP_start"));
    addChild(_startButton);
    need<Text>(getCsb(), "btn_node/Text_01")->setText("ID:" + game()->getSID());
    gotoStartFrameAndPause("in");
    _picture->gotoStartFrameAndPause("in");
    _startButton->gotoStartFrameAndPause("in");
    return true;
}

// ---- The opening ----

void CSTitleScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    auto listener = std::make_unique<TouchListener>();
    listener->began = [this](Touch&) {
        const bool isInOpening = !_isShown;
        if (isInOpening && canSkipOpening()) forceToShow();
        return false;  // lets the buttons get the touch, too
    };
    setTouchListener(std::move(listener));
}

void CSTitleScene::show() {
    _picture->playAnimation("in", [this] { showRestOfScreen(); });
}

void CSTitleScene::showRestOfScreen() {
    _picture->loopAnimation("mov");
    _openingSound = sounds()->playEffect(Sound::opening);
    playAnimation("in", [this] { showStartButton(); });
}

void CSTitleScene::showStartButton() {
    _startButton->playAnimation("in", [this] { endOpening(); });
}

void CSTitleScene::forceToShow() {
    if (_openingSound != 0) sounds()->stopEffect(_openingSound);
    _picture->loopAnimation("mov");
    gotoEndFrameAndPause("in");
    endOpening();
}

void CSTitleScene::endOpening() {
    _isShown = true;
    _startButton->loopAnimation("wiat");  // the layout misspells "wait"
    addBtnEvent();
}

// ---- Buttons ----

void CSTitleScene::addBtnEvent() {
    addButton("//btn_start", [this] { onTapStartButton(); });
    addButton("//btn_prologue", [this] { notify(onTapPlayOP); });
    addButton("//btn_date", [this] { notify(onTapDataMigration); });
    addButton("//btn_config", [this] { notify(onTapSetting); });
    addButton("//btn_cache", [this] { askToClearCache(); });
}

void CSTitleScene::onTapStartButton() {
    if (collaboration()->isInCollaborationTerm())
        collaboration()->playCollaboTitleVoice();
    else
        ZutaUtils::Sound::playVoiceRandom({"06_11", "02_01", "02_15", "02_08", "02_04", "07_01"});  // a greeting
    notify(onTapStart);
}

void CSTitleScene::askToClearCache() {
    auto* alert = make<CSPopupAlert>(CSPopupAlert::BtnType::YesNo, game()->getWordParam().cache_clear_confirm);
    alert->onTapOkBtn = [this] { clearCache(); };
    addChild(alert);
    alert->show();
}

void CSTitleScene::clearCache() {
    auto* packs = game()->getResourceDownloadSvc();
    packs->setIsInManualCacheClear(true);  // else the game would leave this screen after the download
    packs->reloadResources();
    notify(onStartCacheClear);
}
