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

CSTitleScene::CSTitleScene(const std::string& prefix) : BaseCsb(prefix + "TOP_scene.csb"), _prefix(prefix) {}

bool CSTitleScene::init() {
    BaseCsb::init();
    _picture = make<SimpleCsb>(_prefix + "TOP_img.csb");
    need(getCsb(), "TOP_img_node")->addChild(_picture);
    need<Widget>(_picture->getCsb(), "Panel_1_0")->setTouchEnabled(false);  // else it would cover the buttons
    _start = make<SimpleCsb>(_prefix + "TOP_start.csb", need(getCsb(), "node_TOP_start"));
    addChild(_start);
    need<Text>(getCsb(), "btn_node/Text_01")->setText("ID:" + game()->getSID());

    for (BaseCsb* part : {static_cast<BaseCsb*>(this), static_cast<BaseCsb*>(_picture), static_cast<BaseCsb*>(_start)})
        part->gotoStartFrameAndPause("in");
    return true;
}

// ---- The opening ----

void CSTitleScene::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    auto listener = std::make_unique<TouchListener>();
    listener->began = [this](Touch&) {
        if (!_isShown && canSkipOpening()) forceToShow();
        return false;  // not interested in the rest of the touch
    };
    setTouchListener(std::move(listener));
}

// The opening: first comes the picture, then the rest of the screen, and last the start button.
void CSTitleScene::show() {
    _picture->playAnimation("in", false, [this] { showPanel(); });
}

void CSTitleScene::showPanel() {
    _picture->playAnimation("mov", true);
    _openingSound = sounds()->playEffect(Sound::opening);
    playAnimation("in", false, [this] { showStart(); });
}

void CSTitleScene::showStart() {
    _start->playAnimation("in", false, [this] { finishOpening(); });
}

void CSTitleScene::forceToShow() {
    if (_openingSound != 0) sounds()->stopEffect(_openingSound);
    _picture->playAnimation("mov", true);
    gotoEndFrameAndPause("in");
    finishOpening();
}

void CSTitleScene::finishOpening() {
    _isShown = true;
    _start->playAnimation("wiat", true);  // this is how the layout spells it
    addBtnEvent();
}

// ---- Buttons ----

void CSTitleScene::addBtnEvent() {
    addButton("//btn_start", [this] { start(); });
    addButton("//btn_prologue", [this] { notify(onTapPlayOP); });
    addButton("//btn_date", [this] { notify(onTapDataMigration); });
    addButton("//btn_config", [this] { notify(onTapSetting); });
    addButton("//btn_cache", [this] { confirmCacheClear(); });
}

void CSTitleScene::start() {
    if (!onTapStart) return;
    if (collaboration()->isInCollaborationTerm())
        collaboration()->playCollaboTitleVoice();
    else
        ZutaUtils::Sound::playVoiceRandom({"06_11", "02_01", "02_15", "02_08", "02_04", "07_01"});
    notify(onTapStart);
}

void CSTitleScene::confirmCacheClear() {
    auto* alert = make<CSPopupAlert>(CSPopupAlert::BtnType::YesNo, game()->getWordParam().cache_clear_confirm);
    alert->onTapOkBtn = [this] {
        auto* packs = game()->getResourceDownloadSvc();
        packs->setIsInManualCacheClear(true);
        packs->reloadResources();
        notify(onStartCacheClear);
    };
    addChild(alert);
    alert->show();
}
