#pragma once
#include "engine/io/ResourcePack.h"
#include <chrono>
#include <vector>

// The resource packs: pictures, layouts, boards and sounds that the game downloads after its installation. An update
// downloads the outdated packs one after the other, and sends three events:
//   GameEvent::updateDownloadProgression  how much of the whole update is done, in per cent
//   GameEvent::finishedUpdate
//   GameEvent::failedUpdate               the game has to restart
class ResourceDownloadService : public engine::Ref {
public:
    bool init() override;

    bool shouldUpdate() const { return countDuePacks() > 0; }
    // In bytes; 0 until the server has answered for all packs.
    std::size_t getDownloadSize() const;
    // The master data needs newer packs, but the game knows of no update.
    bool isOwningOldResource() const;
    bool isFirstDownload() const;  // whether at least one pack was never downloaded; an app update can add packs
    bool hasAnyPack() const;
    bool shouldStartVideo() const;  // a film during a new player's first download

    void startUpdate();
    void renewResources();   // asks the server again for newer versions, and downloads them
    void reloadResources();  // deletes all packs, and downloads them again
    // If the file belongs to a pack, all packs are downloaded again at the next start.
    void scheduleDownloadIfInPack(const std::string& missingFile);

    // Whether the player has had all packs deleted on the title screen, where the game then stays.
    bool getIsInManualCacheClear() const { return _isInManualCacheClear; }
    void setIsInManualCacheClear(bool isManual) { _isInManualCacheClear = isManual; }

    static std::string getEnv() { return "prd/"; }  // the folder of the released game on the server
    static std::string getUnzippedStoragePath();    // the folder of all packs
    static std::string getStoragePath(const std::string& manifest);

private:
    using Pack = engine::ResourcePack;

    void openPacks();
    bool shouldUpdate(const Pack& pack) const;
    int countDuePacks() const;
    void onPackEvent(Pack& pack, Pack::Event event, float percent);
    void retryLater(Pack& pack);
    void onPackDone(const Pack& pack, Pack::Event event);
    void finishUpdate(const Pack& lastPack, Pack::Event event);
    float getProgression(float percent) const;
    void fail();

    std::vector<engine::RefPtr<Pack>> _packs;
    struct Update {
        bool isRequired = false;  // the packs are too old, or were deleted
        bool isBusy = false;
        int finishedPacks = 0;
        double seconds = 0;  // how long the finished packs took
        std::chrono::steady_clock::time_point packStart = {};
    } _update;
    int _failures = 0;  // failed downloads in a row
    bool _isInManualCacheClear = false;
};
