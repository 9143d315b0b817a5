#pragma once
#include "engine/io/ResourcePack.h"
#include <chrono>
#include <vector>

// The resource packs: art, layouts, boards and sounds that the game fetches after its installation. All are checked
// when the service starts; a run then updates those that need it, one after the other, and tells of it by three events:
//   EVENT_CUSTOM_UPDATE_DOWNLOAD_PROGRESSION  a Value, per cent of the whole run
//   EVENT_CUSTOM_FINISHED_UPDATE
//   EVENT_CUSTOM_FAILED_UPDATE                the game has to start over
class ResourceDownloadService : public engine::Ref {
public:
    bool init() override;

    bool shouldUpdate() const { return countDuePacks() > 0; }
    // The packs are older than the master data demands, and yet their server has nothing newer.
    bool isOwningOldResource() const;
    bool isFirstDownload() const;
    bool shouldStartVideo() const;  // the first download of a new player has a film to shorten it

    void startUpdate();
    void reloadResources();           // fetches everything again
    static void reloadAtNextStart();  // a file that should be here is missing

    // The player asked for the reload, and stays on the title screen after it.
    bool getIsInManualCacheClear() const { return _isInManualCacheClear; }
    void setIsInManualCacheClear(bool isManual) { _isInManualCacheClear = isManual; }

    static std::string getEnv() { return "prd/"; }
    static std::string getUnzippedStoragePath();
    static std::string getStoragePath(const std::string& manifest);

private:
    using Pack = engine::ResourcePack;

    void openPacks();
    bool shouldUpdate(const Pack& pack) const;
    int countDuePacks() const;
    void onPackEvent(Pack& pack, Pack::Event event, float percent);
    void finishPack(const Pack& pack, Pack::Event event);
    float getProgression(float percent) const;
    void fail();

    std::vector<engine::RefPtr<Pack>> _packs;
    struct Run {
        bool isReloading = false, isBusy = false;
        int finishedPacks = 0;
        double seconds = 0;
        std::chrono::steady_clock::time_point packStart = {};
    } _run;
    int _failures = 0;
    bool _isInManualCacheClear = false;
};
