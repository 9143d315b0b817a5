#include "Service/Server/ResourceDownloadService.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Story/TutorialService.h"
#include "Utils/MathUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/io/Files.h"
#include <algorithm>

using namespace engine;
using PWUtils::MathUtil::getRandomReal;

static constexpr const char* packNames[] = {
    "csb/android_share",
    "csb/collision",
    "csb/dice",
    "csb/velvetto_chara_real",
    "csb/velvetto_chara_SD",
    "csb/velvetto_chara_SD_sub",
    "csb/velvetto_gimmick",
    "csb/velvetto_gimmick_casino",
    "csb/velvetto_gimmick_event",
    "csb/velvetto_gimmick_gacha",
    "csb/velvetto_MapTip",
    "csb/velvetto_UI",
    "csb/velvetto_UI_dungeon",
    "csb/velvetto_UI_eventSP",
    "csb/velvetto_UI_slot",
    "csb/popup_ad",
    "csb/sprite_clothes",
    "csb/sprite_maptip",
    "event",
    "font",
    "material",
    "shader",
    "tmp",
    "tmx",
};

// ---- Paths ----

std::string ResourceDownloadService::getUnzippedStoragePath() { return writablePath() + "resources_v3/"; }

std::string ResourceDownloadService::getStoragePath(const std::string& manifest) {
    const std::string file = manifest.substr(manifest.rfind('/') + 1);
    const std::string name = file.substr(0, file.find('.'));
    const bool isLayout = manifest.find("/csb/") != std::string::npos;
    return getUnzippedStoragePath() + (isLayout ? "csb/" : "") + name + "/";
}

bool ResourceDownloadService::init() {
    openPacks();
    for (auto& pack : _packs) pack->checkForUpdate();
    return true;
}

// The packs have the game's pictures, layouts and sounds. This does not download them yet.
void ResourceDownloadService::openPacks() {
    _packs.clear();
    for (const char* name : packNames) {
        std::string manifest = "manifest/" + getEnv() + name + ".manifest";
        auto& pack = _packs.emplace_back(make<Pack>(manifest, getStoragePath(manifest)));
        pack->onEvent = [this, pack = pack.get()](Pack::Event event, float percent) {
            onPackEvent(*pack, event, percent);
        };
    }
}

// ---- Which packs need an update ----

// Whether the pack was never downloaded.
static bool isNew(const ResourcePack& pack) { return pack.version() == "0"; }

// Whether a pack of pictures or sounds has to be downloaded now. `_update.isRequired`: the game cannot go on with the
// packs that it has.
bool ResourceDownloadService::shouldUpdate(const Pack& pack) const {
    using enum Pack::State;
    switch (pack.state()) {
    case NeedsUpdate: return true;
    case Checking:  // the server has not answered yet, but a pack that was never downloaded is needed in any case
        return _update.isRequired || isNew(pack);
    case Unchecked:  // the server cannot be reached, so the game starts with what it has, even if a new pack is missing
        return _update.isRequired;
    default: return false;
    }
}

int ResourceDownloadService::countDuePacks() const {
    auto isDue = [this](auto& pack) { return shouldUpdate(*pack); };
    return static_cast<int>(std::count_if(_packs.begin(), _packs.end(), isDue));
}

std::size_t ResourceDownloadService::getDownloadSize() const {
    std::size_t bytes = 0;
    for (auto& pack : _packs) {
        if (pack->state() == Pack::State::Checking) return 0;  // the size is not known yet
        bytes += pack->bytesToDownload();
    }
    return bytes;
}

bool ResourceDownloadService::isOwningOldResource() const {
    const std::int64_t neededVersion = game()->getCommonParam().master_resource_ver;
    const bool isOld = neededVersion != 0 && std::atol(player().resource_ver.c_str()) < neededVersion;
    return isOld && !shouldUpdate();
}

bool ResourceDownloadService::isFirstDownload() const {
    return std::ranges::any_of(_packs, [](auto& pack) { return isNew(*pack); });
}

bool ResourceDownloadService::hasAnyPack() const {
    return !std::ranges::all_of(_packs, [](auto& pack) { return isNew(*pack); });
}

bool ResourceDownloadService::shouldStartVideo() const {
    return isFirstDownload() && player().tutorial_phase < TutorialPhase::Prologue;
}

// ---- An update ----

// Downloads the first outdated pack. Then onPackDone() calls this again for the next one.
void ResourceDownloadService::startUpdate() {
    if (_update.isBusy) return;
    const auto next = std::ranges::find_if(_packs, [this](auto& pack) { return shouldUpdate(*pack); });
    if (next == _packs.end()) return;
    _update.isBusy = true;
    _update.packStart = std::chrono::steady_clock::now();
    (*next)->downloadUpdate();
}

// The game cannot start with the pictures and sounds that it has: they are too old, or some are missing. So it
// downloads the newest ones or, if files are missing, all of them again.
void ResourceDownloadService::renewResources() {
    const bool areFilesMissing = player().should_clear_cache;  // set when the game has not found a file
    if (areFilesMissing) return reloadResources();
    // The files are too old, but the server has named no newer ones: a cache on the way may have sent an old answer.
    // Packs that are opened anew ask the server again.
    openPacks();
    _update.isRequired = true;
    startUpdate();
}

// All pictures and sounds are downloaded again, as some are missing, or as the player has asked for it.
void ResourceDownloadService::reloadResources() {
    player().should_clear_cache = false;
    _update = {.isRequired = true};
    _packs.clear();
    if (folderExists(getUnzippedStoragePath())) removeFolder(getUnzippedStoragePath());
    openPacks();  // lists the packs again, now as never downloaded
    startUpdate();
}

// Packs are updated one after the other. `percent`: how much of this one is there.
void ResourceDownloadService::onPackEvent(Pack& pack, Pack::Event event, float percent) {
    using enum Pack::Event;
    switch (event) {
    case FileUpdated:
        _failures = 0;  // only failures in a row count
        dispatchEvent(GameEvent::updateDownloadProgression, getProgression(percent));
        break;
    case AlreadyUpToDate:
    case Finished: onPackDone(pack, event); break;
    case ManifestDownloadFailed:
    case ManifestUnreadable:
        if (_update.isRequired)
            retryLater(pack);
        else
            onPackDone(pack, event);  // the game can go on with the pack's old version
        break;
    case Failed: retryLater(pack); break;
    default: fail();  // the app has no manifest for the pack, or a downloaded file cannot be unpacked
    }
}

// A download has failed. Tries again after a pause, which doubles with each failure in a row. After the fifth, the game
// gives up and has to restart.
void ResourceDownloadService::retryLater(Pack& pack) {
    constexpr int maxFailures = 4;
    ++_failures;
    if (_failures > maxFailures) {
        _failures = 0;
        fail();
        return;
    }
    // At random, else all players would return to a failed server at once.
    const float shortest = 0.25f * static_cast<float>(1 << _failures);  // half a second after the first failure
    scheduleOnce(&pack, "retry", getRandomReal(shortest, 2 * shortest), [&pack] { pack.downloadUpdate(); });
}

// `percent`: of the present pack. All packs count the same.
float ResourceDownloadService::getProgression(float percent) const {
    const int packCount = _update.finishedPacks + 1 + countDuePacks();
    return (static_cast<float>(_update.finishedPacks) * 100 + percent) / static_cast<float>(packCount);
}

// The save also has the version of the packs, which can be wrong even if the packs are up to date: too new, or so old
// that the game has required this update, and would require it again.
static bool mustStoreVersion(const ResourcePack& pack, ResourcePack::Event event, bool wasRequired) {
    if (event == ResourcePack::Event::Finished) return true;
    const bool isSavedTooNew = player().resource_ver > pack.version();
    return event == ResourcePack::Event::AlreadyUpToDate && (wasRequired || isSavedTooNew);
}

// The packs of pictures and sounds are updated one after the other. Called when this one is up to date, or when the
// game goes on with its old version, as the newest one cannot be found out.
void ResourceDownloadService::onPackDone(const Pack& pack, Pack::Event event) {
    const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - _update.packStart).count();
    logInfo("%sのDL時間: %.3fsec", pack.packageUrl().c_str(), seconds);
    _update.seconds += seconds;
    _update.isBusy = false;
    ++_update.finishedPacks;
    if (shouldUpdate())
        startUpdate();  // of the next outdated pack
    else
        finishUpdate(pack, event);  // all packs have the same version: it is read from this last one
}

void ResourceDownloadService::finishUpdate(const Pack& lastPack, Pack::Event event) {
    logInfo("総DL時間: %.3fsec", _update.seconds);
    if (mustStoreVersion(lastPack, event, _update.isRequired)) player().resource_ver = lastPack.version();
    game()->savePlayerData();  // else a killed game would download everything again
    _update = {};
    dispatchEvent(GameEvent::finishedUpdate);
}

// _update.isBusy stays true, so that no other update begins: after a failure, the game restarts with a new service.
void ResourceDownloadService::fail() { dispatchEvent(GameEvent::failedUpdate, shouldStartVideo()); }

void ResourceDownloadService::scheduleDownloadIfInPack(const std::string& missingFile) {
    const bool isPacked = std::ranges::any_of(_packs, [&](auto& pack) { return pack->hasFileEndingWith(missingFile); });
    if (!isPacked) return;
    player().should_clear_cache = true;
    game()->savePlayerData();
}
