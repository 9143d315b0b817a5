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
    std::string file = manifest.substr(manifest.rfind('/') + 1);
    bool isLayout = manifest.find("/csb/") != std::string::npos;
    return getUnzippedStoragePath() + (isLayout ? "csb/" : "") + file.substr(0, file.find('.')) + "/";
}

bool ResourceDownloadService::init() {
    openPacks();
    for (auto& pack : _packs) pack->check();
    return true;
}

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

static bool isNew(const ResourcePack& pack) { return pack.version() == "0"; }

// A new player has to wait for a pack whose check is still running, as on a slow connection.
bool ResourceDownloadService::shouldUpdate(const Pack& pack) const {
    using enum Pack::State;
    switch (pack.state()) {
    case NeedsUpdate: return true;
    case Checking: return _run.takesUnchecked || isNew(pack);
    case Unchecked: return _run.takesUnchecked;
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
        if (pack->state() == Pack::State::Checking) return 0;
        bytes += pack->missingBytes();
    }
    return bytes;
}

bool ResourceDownloadService::isOwningOldResource() const {
    std::int64_t wanted = game()->getCommonParam().master_resource_ver;
    return wanted != 0 && std::atol(player().resource_ver.c_str()) < wanted && !shouldUpdate();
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

// ---- A run ----

void ResourceDownloadService::startUpdate() {
    if (_run.isBusy) return;
    auto next = std::find_if(_packs.begin(), _packs.end(), [this](auto& pack) { return shouldUpdate(*pack); });
    if (next == _packs.end()) return;
    _run.isBusy = true;
    _run.packStart = std::chrono::steady_clock::now();
    (*next)->update();
}

void ResourceDownloadService::renewResources() {
    if (player().should_clear_cache) return reloadResources();
    openPacks();  // asks for all manifests again: a cache may have sent outdated ones
    _run.takesUnchecked = true;
    startUpdate();
}

void ResourceDownloadService::reloadResources() {
    player().should_clear_cache = false;
    _run = {.takesUnchecked = true};
    _packs.clear();
    if (folderExists(getUnzippedStoragePath())) removeFolder(getUnzippedStoragePath());
    openPacks();
    startUpdate();
}

void ResourceDownloadService::onPackEvent(Pack& pack, Pack::Event event, float percent) {
    using enum Pack::Event;
    constexpr int patience = 4;  // failures in a row until the run is given up
    switch (event) {
    case FileUpdated:
        _failures = 0;  // on a train, the line breaks again and again
        return dispatchEvent(GameEvent::updateDownloadProgression, getProgression(percent));
    case AlreadyUpToDate:
    case Finished: return finishPack(pack, event);
    case ManifestDownloadFailed:
    case ManifestUnreadable:
        // Without an answer the game begins with what it has, unless it has to have something newer.
        if (!_run.takesUnchecked) return finishPack(pack, event);
        [[fallthrough]];
    case Failed:
        if (++_failures <= patience) return retryLater(pack);
        _failures = 0;
        return fail();
    default: return fail();
    }
}

// Backs off exponentially, with jitter: many players may be retrying after the same outage.
void ResourceDownloadService::retryLater(Pack& pack) {
    const float shortest = 0.25f * static_cast<float>(1 << _failures);
    scheduleOnce(&pack, "retry", getRandomReal(shortest, 2 * shortest), [&pack] { pack.update(); });
}

// Each pack counts as an equal share, whatever its size.
float ResourceDownloadService::getProgression(float percent) const {
    int packs = _run.finishedPacks + 1 + countDuePacks();
    return (static_cast<float>(_run.finishedPacks) * 100 + percent) / static_cast<float>(packs);
}

void ResourceDownloadService::finishPack(const Pack& pack, Pack::Event event) {
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - _run.packStart).count();
    logInfo("%sのDL時間: %.3fsec", pack.packageUrl().c_str(), seconds);
    _run.seconds += seconds;
    _run.isBusy = false;
    ++_run.finishedPacks;
    if (shouldUpdate()) return startUpdate();

    logInfo("総DL時間: %.3fsec", _run.seconds);
    std::string& known = player().resource_ver;
    if (event == Pack::Event::Finished ||
        (event == Pack::Event::AlreadyUpToDate && (_run.takesUnchecked || known > pack.version())))
        known = pack.version();
    game()->savePlayerData();  // a game that is killed now must not fetch everything again
    _run = {};
    dispatchEvent(GameEvent::finishedUpdate);
}

// The service stays busy, since a failure restarts the game with a new service.
void ResourceDownloadService::fail() { dispatchEvent(GameEvent::failedUpdate, shouldStartVideo()); }

void ResourceDownloadService::reloadToFind(const std::string& missing) {
    if (std::ranges::none_of(_packs, [&missing](auto& pack) { return pack->holds(missing); })) return;
    player().should_clear_cache = true;
    game()->savePlayerData();
}
