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
    _title->onStartCacheClear = [this] { startDownload(); };  // of all packs again
    addChild(_title);
}

// From now on, no popup announces the collaboration.
static void enterCollaboration() {
    collaboration()->setIsPlayInCollaboTerm(true);
    collaboration()->cachePlayerCollaboInfo();
}

void TitleScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    _title->show();
    listen(GameEvent::updateDownloadProgression, [this](float percent) { showProgress(percent); });
    listen(GameEvent::finishedUpdate, [this] { onFinishedUpdate(); });
    listen(GameEvent::failedUpdate, [this] { onFailedUpdate(); });
    NativeExt::AdNativeBridge::stopAdstirBanner();  // onExit() shows it again
    if (collaboration()->isInCollaborationTerm()) enterCollaboration();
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
    _showsBannerOnExit = false;  // the next screen has no ad banner
    moveTo(SceneType::DataMigration);
}

// ---- Resource packs ----

// Called by the start button. The game only starts with complete and current resource packs. Otherwise, the player
// first has to agree to a download:
//
//     A file was missing during the game:                          all packs again
//     The packs are too old, but the server has named no others:   those that it names when it is asked again
//     The server has named newer packs, or some were never there:  only these
void TitleScene::checkResourcesVersion() {
    if (api()->getIsBanned()) return showAlertAndMoveToSettingScene();  // where players can write to the support
    const bool arePacksTooOld = packs()->isOwningOldResource();
    const bool arePacksIncomplete = player().should_clear_cache;  // a file was missing
    if (arePacksTooOld || arePacksIncomplete) {
        api()->requestGeneralActionLog(tamberlink::LogType::ResourcesOutdated);
        askForDownload([this] { renewPacks(); });
    } else if (packs()->shouldUpdate()) {
        askForDownload([this] { startDownload(); });
    } else {
        startGame();
    }
}

// If files are missing, downloads all packs again; otherwise, those with a newer version.
void TitleScene::renewPacks() {
    packs()->renewResources();
    showDownloading(/*onCovered=*/[] { packs()->startUpdate(); });
}

// Before the game starts, missing or outdated pictures and sounds have to be downloaded.
void TitleScene::askForDownload(std::function<void()> onConfirmed) {
    constexpr std::size_t megabyte = 1'000'000;
    std::string message = game()->getWordParam().start_resource_download;
    const std::size_t bytes = packs()->getDownloadSize();
    const bool isSizeKnown = bytes > 0;
    if (isSizeKnown) message += "\n（約" + std::to_string(bytes / megabyte + 1) + "MB）";
    auto* alert = setAlertVisible(CSPopupAlert::BtnType::Ok, message);
    if (!alert) return;  // another alert is open: the player has to tap the start button again
    alert->onTapOkBtn = std::move(onConfirmed);
}

// A progress bar covers the title. Then `onCovered` starts the download.
void TitleScene::showDownloading(std::function<void()> onCovered) {
    constexpr float everyMinute = 60;
    schedule(this, screenTimer, [](float) { keepScreenOn(); }, everyMinute);  // a sleeping phone stops the download
    _shownPercent = 0;
    _downloading = make<CSTitleDownloading>();
    addChild(_downloading);
    _downloading->playAnimation("in", [downloading = _downloading, onCovered = std::move(onCovered)] {
        downloading->loopAnimation("wait");
        onCovered();
    });
}

// Downloads the packs. The first download takes so long that new players see a film meanwhile.
void TitleScene::startDownload() {
    showDownloading(/*onCovered=*/[] { packs()->startUpdate(); });
    const bool isNewPlayer = packs()->shouldStartVideo();
    if (isNewPlayer) {
        auto showProgressOverFilm = [this] {
            if (_downloading) _downloading->setFilmPlaying(true);
        };
        playVideo(/*onPlaying=*/whileAlive(this, showProgressOverFilm));
    }
    letProgressGrow();  // slowly, even while no data arrives
}

// A large file on a slow line must not look stuck.
void TitleScene::letProgressGrow() {
    constexpr float interval = 10, maxPercent = 95;
    auto growByOne = [this](float) {
        if (_shownPercent < maxPercent) showProgress(_shownPercent + 1);
    };
    schedule(this, progressTimer, growByOne, interval);
}

void TitleScene::showProgress(float percent) {
    if (!_downloading || percent <= _shownPercent) return;
    _shownPercent = percent;
    _downloading->updateDownloadProgression(percent);
}

void TitleScene::onFinishedUpdate() {
    unschedule(this, progressTimer);
    unschedule(this, screenTimer);
    forgetLayouts();  // the new packs may have changed the layouts that are in memory
    hideDownloading([this] { goOnAfterDownload(); });
}

void TitleScene::goOnAfterDownload() {
    const bool hasOnlyReloaded = packs()->getIsInManualCacheClear();
    if (!hasOnlyReloaded) return startGame();
    packs()->setIsInManualCacheClear(false);
    setAlertVisible(CSPopupAlert::BtnType::Ok, game()->getWordParam().cache_clear_complete);
}

// New players see the opening film during their first download. It ends after the progress bar has disappeared.
void TitleScene::hideDownloading(std::function<void()> onHidden) {
    if (!_downloading) return onHidden();
    CSTitleDownloading* downloading = std::exchange(_downloading, nullptr);
    downloading->finishUnzipping();  // shows 100 %
    downloading->playAnimation("out", [this, downloading, onHidden = std::move(onHidden)] {
        downloading->removeFromParent();
        hideVideo(onHidden);
    });
}

void TitleScene::onFailedUpdate() {
    unschedule(this, progressTimer);
    unschedule(this, screenTimer);
    hideVideo([this] { showAlertAndMoveToLogoScene(game()->getWordParam().resource_download_error); });
}

// ---- The opening film ----

// A button on the title plays the opening film. New players also see it during their first download.
void TitleScene::playVideo(std::function<void()> onPlaying) {
    if (_video) return;
    _video = make<PWVideoPlayer>();
    _video->setEncryptVideoWithFile("velvetto_cut.mp4");
    // The video covers the whole screen, not only the design width.
    _video->setAnchor({0, 0});
    _video->setPosition({-getWrapNode()->position().x, 0});
    _video->onFinishVideo = [this] {
        std::exchange(_video, nullptr)->removeFromParent();
        if (_downloading) _downloading->setFilmPlaying(false);  // the progress bar, which the film has hidden, returns
    };
    addChild(_video);
    _video->showAndPlay(std::move(onPlaying));
}

void TitleScene::hideVideo(std::function<void()> onHidden) {
    if (_video)
        _video->hide(std::move(onHidden));
    else
        onHidden();
}

// ---- The first screen of the game ----

// What is heard most often then starts without a delay.
static void preLoadSE() {
    SoundManager* sound = sounds();
    for (const char* effect : {Sound::diceThrow, Sound::step, Sound::stamp, Sound::commentIn, Sound::lucky,
                               Sound::wheelTurning, Sound::fanfare, Sound::goalSquare, Sound::reward, Sound::machineIn,
                               Sound::machineTurn, Sound::ballRolls, Sound::ballOpens, Sound::prizeShown})
        sound->preloadEffect(effect);
    constexpr int noCollaboration = 0;  // with this id, the characters have their usual voices
    for (int id = 1; id <= idOf(CharaType::Sixth); ++id)
        sound->preloadVoice(collaboration()->getCurrCollaboCharaData(charaOf(id), noCollaboration).voice_dice_cuttin);
}

// With current resource packs, the game can start, unless the player has moved it to another phone.
void TitleScene::startGame() {
    game()->addSearchPath();  // again, as a download may have brought new folders
    const bool hasPlayerMoved = DataMigrationService::getInstance()->isMigraioneFinished();
    if (hasPlayerMoved) {
        setAlertVisible(CSPopupAlert::BtnType::Ok, game()->getWordParam().migration_finished_v2);
        return;
    }
    preLoadSE();
    moveNextScene();
}

// When the player has moved the game to another phone, most screens on this one show an alert at once. The title waits
// for a tap on its start button, as it also has the button for moving the game back.
void TitleScene::confirmDataMigrationProgress() {
    const bool hasPlayerMoved = DataMigrationService::getInstance()->isMigraioneFinished();
    if (!hasPlayerMoved) SceneWick::confirmDataMigrationProgress();
}

static bool isOnEventBoard() { return events()->isLatestEventMapOpen() && player().is_in_event_sugoroku; }

// Opens the first screen of the game. While a collaboration with another work runs, that is the collaboration's story,
// unless the player has seen it.
void TitleScene::moveNextScene() {
    CollaborationService* collaborations = collaboration();
    const bool isProgressLoaded = collaborations->getIsCachePlayerData();
    const bool isCollaborating = collaborations->isInCollaborationTerm() && isProgressLoaded;
    if (!isCollaborating) return moveNextSceneAfterCollaboMethod();  // to a login bonus, another story or the board

    // During a collaboration with another work, the party dresses up as the characters of that work. It does so even if
    // the player has already seen the collaboration's story.
    collaborations->addCollaboClothesAndChangeCharaClothes();
    const SceneType boardAfterStory = isOnEventBoard() ? SceneType::EventSugoroku : SceneType::Sugoroku;
    collaborations->moveToCollaboStoryIfNeed(
        boardAfterStory, /*onStory=*/[this] { moveTo(SceneType::Story); },
        /*onNoStory=*/[this] { moveNextSceneAfterCollaboMethod(); });
}

// Chooses the game's first screen when no story of a collaboration is due.
void TitleScene::moveNextSceneAfterCollaboMethod() {
    if (game()->getLoginBonusSvc()->canGetBonus()) return moveTo(SceneType::LoginBonus);
    const std::optional<SceneStackInfo> storyOrRoulette = scenes()->prepareSceneBeforeBoard();
    if (storyOrRoulette) return moveToNextSceneWithSceneStackInfo(*storyOrRoulette);
    if (isOnEventBoard())
        moveToEventBoard();
    else
        moveTo(SceneType::Sugoroku, TransitionPW::Type::Cut);
}
