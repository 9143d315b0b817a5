#include "Scene/Game/TitleScene.h"
#include "Csb/Title/CSCollaboTitleScene.h"
#include "Csb/Title/CSTitleDownloading.h"
#include "Csb/Title/CSTitleScene.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/PWVideoPlayer.h"
#include "Native/AdNativeBridge.h"
#include "SceneManager.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Event/EventService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ResourceDownloadService.h"
#include "Service/Server/ServerService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include "engine/platform/Application.h"
#include "engine/scene/Layout.h"

using namespace engine;

static const SceneManager::Builder title(SceneType::Title, {},
                                         [](const SceneStackInfo&) { return make<TitleScene>(); });

static ResourceDownloadService* packs() { return game()->getResourceDownloadSvc(); }

static constexpr const char *progressTimer = "update_dummy_percent", *screenTimer = "keep_screen_lit";

// ---- The view ----

void TitleScene::initUI() {
    SceneWick::initUI();
    _title = collaboration()->isInCollaborationTerm() ? make<CSCollaboTitleScene>() : make<CSTitleScene>();
    _title->onTapStart = [this] { checkResourcesVersion(); };
    _title->onTapSetting = [this] { moveTo(SceneType::Setting); };
    _title->onTapDataMigration = [this] { moveToDataMigration(); };
    _title->onTapPlayOP = [this] { playVideo(); };
    _title->onStartCacheClear = [this] { startDownload(); };
    addChild(_title);
}

void TitleScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    _title->show();
    listen(GameEvent::updateDownloadProgression, [this](float percent) { showProgression(percent); });
    listen(GameEvent::finishedUpdate, [this] { onFinishedUpdate(); });
    listen(GameEvent::failedUpdate, [this] { onFailedUpdate(); });
    NativeExt::AdNativeBridge::stopAdstirBanner();
    if (auto* collaborations = collaboration(); collaborations->isInCollaborationTerm()) {
        collaborations->setIsPlayInCollaboTerm(true);
        collaborations->cachePlayerCollaboInfo();
    }
}

void TitleScene::onExit() {
    SceneWick::onExit();
    if (_showsBannerOnExit) NativeExt::AdNativeBridge::startAdstirBanner();
}

// ---- Other screens ----

void TitleScene::moveTo(SceneType type, TransitionPW::Type transition) {
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(type, transition));
}

void TitleScene::moveToDataMigration() {
    if (game()->getCommonParam().is_datamigration_maintenance) {
        setAlertVisible(CSPopupAlert::BtnType::Ok, game()->getWordParam().datamigration_maintenance);
        return;
    }
    _showsBannerOnExit = false;
    moveTo(SceneType::DataMigration);
}

// ---- Resource packs ----

void TitleScene::checkResourcesVersion() {
    if (api()->getIsBanned()) return showAlertAndMoveToSettingScene();
    if (packs()->isOwningOldResource() || player().should_clear_cache) {
        api()->requestGeneralActionLog(tamberlink::LogType::ResourcesOutdated);
        return askForDownload([this] {
            packs()->renewResources();
            showDownloading();
        });
    }
    if (packs()->shouldUpdate()) return askForDownload([this] { startDownload(); });
    startGame();
}

void TitleScene::askForDownload(std::function<void()> confirmed) {
    constexpr std::size_t megabyte = 1'000'000;
    std::string message = game()->getWordParam().start_resource_download;
    if (const std::size_t bytes = packs()->getDownloadSize(); bytes > 0)
        message += "\n（約" + std::to_string(bytes / megabyte + 1) + "MB）";
    auto* alert = setAlertVisible(CSPopupAlert::BtnType::Ok, message);
    if (alert) alert->onTapOkBtn = std::move(confirmed);
}

void TitleScene::showDownloading() {
    constexpr float minute = 60;
    _shownPercent = 0;
    schedule(this, screenTimer, [](float) { keepScreenOn(); }, minute);  // a sleeping phone would stop the download
    _downloading = make<CSTitleDownloading>();
    addChild(_downloading);
    _downloading->playAnimation("in", false, [downloading = _downloading] {
        downloading->playAnimation("wait", true);
        packs()->startUpdate();
    });
}

void TitleScene::startDownload() {
    showDownloading();
    auto onPlaying = [this] {
        if (_downloading) _downloading->setBehindFilm(true);
    };
    if (packs()->shouldStartVideo()) playVideo(whileAlive(this, onPlaying));

    // The shown progress also grows by itself, so that a large file on a slow line does not look stuck.
    constexpr float interval = 10, maxPercent = 95;
    auto growByOne = [this](float) {
        if (_shownPercent < maxPercent) showProgression(_shownPercent + 1);
    };
    schedule(this, progressTimer, growByOne, interval);
}

void TitleScene::showProgression(float percent) {
    if (!_downloading || percent <= _shownPercent) return;
    _shownPercent = percent;
    _downloading->updateDownloadProgression(percent);
}

void TitleScene::onFinishedUpdate() {
    unschedule(this, progressTimer);
    unschedule(this, screenTimer);
    forgetLayouts();  // the new packs may have changed them
    endDownloading([this] {
        const bool wasCacheCleared = packs()->getIsInManualCacheClear();
        if (!wasCacheCleared) return startGame();
        packs()->setIsInManualCacheClear(false);
        setAlertVisible(CSPopupAlert::BtnType::Ok, game()->getWordParam().cache_clear_complete);
    });
}

void TitleScene::endDownloading(std::function<void()> ended) {
    auto* downloading = std::exchange(_downloading, nullptr);
    if (!downloading) return ended();
    downloading->finishUnzipping();
    downloading->playAnimation("out", false, [this, downloading, ended = std::move(ended)] {
        downloading->removeFromParent();
        endVideo(ended);
    });
}

void TitleScene::onFailedUpdate() {
    unschedule(this, progressTimer);
    unschedule(this, screenTimer);
    endVideo([this] { showAlertAndMoveToLogoScene(game()->getWordParam().resource_download_error); });
}

// ---- The opening film ----

void TitleScene::playVideo(std::function<void()> onPlaying) {
    if (_video) return;
    _video = make<PWVideoPlayer>();
    _video->setEncryptVideoWithFile("velvetto_cut.mp4");
    // The video covers the whole screen, not only the design width.
    _video->setAnchor({0, 0});
    _video->setPosition({-getWrapNode()->position().x, 0});
    _video->onFinishVideo = [this] {
        std::exchange(_video, nullptr)->removeFromParent();
        if (_downloading) _downloading->setBehindFilm(false);
    };
    addChild(_video);
    _video->showAndPlay(std::move(onPlaying));
}

void TitleScene::endVideo(std::function<void()> ended) {
    if (_video)
        _video->hide(std::move(ended));
    else
        ended();
}

// ---- The first screen of the game ----

void TitleScene::startGame() {
    game()->addSearchPath();
    if (DataMigrationService::getInstance()->isMigraioneFinished())
        setAlertVisible(CSPopupAlert::BtnType::Ok, game()->getWordParam().migration_finished_v2);
    else
        moveNextScene();
}

// When the player has moved to another device, SceneWick's alert leads to this screen, so it is not repeated here: the
// player may want to move back. Only the start button shows an alert again.
void TitleScene::confirmDataMigrationProgress() {
    if (!DataMigrationService::getInstance()->isMigraioneFinished()) SceneWick::confirmDataMigrationProgress();
}

static void preLoadSE() {
    auto* sound = sounds();
    for (const char* effect : {Sound::diceThrow, Sound::step, Sound::stamp, Sound::commentIn, Sound::lucky,
                               Sound::wheelTurning, Sound::fanfare, Sound::goalSquare, Sound::reward, Sound::machineIn,
                               Sound::machineTurn, Sound::ballRolls, Sound::ballOpens, Sound::prizeShown})
        sound->preloadEffect(effect);
    constexpr int noCollaboration = 0;
    for (int id = 1; id <= idOf(CharaType::Sixth); ++id)
        sound->preloadVoice(collaboration()->getCurrCollaboCharaData(charaOf(id), noCollaboration).voice_dice_cuttin);
}

static bool isOnEventBoard() { return events()->isLatestEventMapOpen() && player().is_in_event_sugoroku; }

void TitleScene::moveNextScene() {
    preLoadSE();
    CollaborationService* collaborations = collaboration();
    const bool hasCollaboration = collaborations->isInCollaborationTerm() && collaborations->getIsCachePlayerData();
    if (!hasCollaboration) return moveNextSceneAfterCollaboMethod();

    collaborations->addCollaboClothesAndChangeCharaClothes();
    const SceneType boardAfterStory = isOnEventBoard() ? SceneType::EventSugoroku : SceneType::Sugoroku;
    auto onStory = [this] { moveTo(SceneType::Story); };
    auto onNoStory = [this] { moveNextSceneAfterCollaboMethod(); };
    collaborations->moveToCollaboStoryIfNeed(boardAfterStory, onStory, onNoStory);
}

void TitleScene::moveNextSceneAfterCollaboMethod() {
    if (game()->getLoginBonusSvc()->canGetBonus()) return moveTo(SceneType::LoginBonus);
    const std::optional<SceneStackInfo> beforeBoard = scenes()->prepareSceneBeforeBoard();
    if (beforeBoard) return moveToNextSceneWithSceneStackInfo(*beforeBoard);
    isOnEventBoard() ? moveToEventBoard() : moveTo(SceneType::Sugoroku, TransitionPW::Type::Cut);
}
