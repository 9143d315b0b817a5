#pragma once
#include "engine/io/ResourcePack.h"
#include <chrono>
#include <vector>

// The resource packs: art, layouts, boards and sounds that the game downloads after its installation. All are checked
// when the service starts; a run then updates the outdated ones in turn, and reports by three events:
//   GameEvent::updateDownloadProgression  per cent of the whole run
//   GameEvent::finishedUpdate
//   GameEvent::failedUpdate               the game has to restart
class ResourceDownloadService : public engine::Ref {
public:
    bool init() override;

    bool shouldUpdate() const { return countDuePacks() > 0; }
    std::size_t getDownloadSize() const;  // in bytes; 0 until the server has told of all packs
    // The packs are older than the master data demands, and yet their server has told of nothing newer.
    bool isOwningOldResource() const;
    bool isFirstDownload() const;  // or that of a pack which came with an update of the app
    bool hasAnyPack() const;
    bool shouldStartVideo() const;  // a film plays during a new player's first download

    void startUpdate();
    void renewResources();   // fetches what is newer, and everything if the cache is to be cleared
    void reloadResources();  // fetches everything again
    // Does so at the next start, unless no pack has the file, which only a newer app has.
    void reloadToFind(const std::string& missing);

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
    void retryLater(Pack& pack);
    void finishPack(const Pack& pack, Pack::Event event);
    float getProgression(float percent) const;
    void fail();

    std::vector<engine::RefPtr<Pack>> _packs;
    struct Run {
        bool takesUnchecked = false, isBusy = false;
        int finishedPacks = 0;
        double seconds = 0;
        std::chrono::steady_clock::time_point packStart = {};
    } _run;
    int _failures = 0;
    bool _isInManualCacheClear = false;
};
