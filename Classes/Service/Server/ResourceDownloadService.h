#pragma once
#include "engine/io/ResourcePack.h"
#include <chrono>
#include <vector>

// The resource packs: pictures, layouts, boards and sounds that the game downloads after its installation. The service
// asks for the newest version of each pack when it starts. An update then downloads the outdated packs one after the
// other. It sends three events:
//   GameEvent::updateDownloadProgression  how much of the whole update is done, in per cent
//   GameEvent::finishedUpdate
//   GameEvent::failedUpdate               the game has to restart
class ResourceDownloadService : public engine::Ref {
public:
    bool init() override;

    bool shouldUpdate() const { return countDuePacks() > 0; }
    std::size_t getDownloadSize() const;  // in bytes; 0 until the server has answered for all packs
    // The server may announce newer packs later than the master data that needs them.
    bool isOwningOldResource() const;  // whether the packs are too old for the master data
    bool isFirstDownload() const;      // whether any pack was never downloaded, as after an update of the app
    bool hasAnyPack() const;           // whether any pack was ever downloaded
    bool shouldStartVideo() const;     // whether to play a film during a new player's first download

    void startUpdate();      // downloads the outdated packs
    void renewResources();   // asks again for newer versions, and downloads them
    void reloadResources();  // deletes all packs, and downloads them again
    // Call this when a file is missing. If no pack has it, it is for a newer version of the app.
    void reloadToFind(const std::string& missing);  // deletes all packs at the next start, if one has this file

    // Whether the player has asked for the download in the title screen's menu. Then the game stays there after it.
    bool getIsInManualCacheClear() const { return _isInManualCacheClear; }
    void setIsInManualCacheClear(bool isManual) { _isInManualCacheClear = isManual; }

    static std::string getEnv() { return "prd/"; }
    static std::string getUnzippedStoragePath();                     // the folder of all packs
    static std::string getStoragePath(const std::string& manifest);  // the folder of the pack with this manifest

private:
    using Pack = engine::ResourcePack;

    void openPacks();                                                // prepares all packs, without downloading anything
    bool shouldUpdate(const Pack& pack) const;                       // whether it is outdated, or has to be checked
    int countDuePacks() const;                                       // how many packs an update has to download
    void onPackEvent(Pack& pack, Pack::Event event, float percent);  // percent: of this pack
    void retryLater(Pack& pack);                                     // after some failures, gives up
    void finishPack(const Pack& pack, Pack::Event event);            // goes on with the next one
    void finishUpdate(const Pack& lastPack, Pack::Event event);      // stores the version of the packs
    float getProgression(float percent) const;  // converts the progress of a pack to that of the update
    void fail();                                // ends the update by GameEvent::failedUpdate

    std::vector<engine::RefPtr<Pack>> _packs;
    struct Run {                      // an update of all outdated packs
        bool takesUnchecked = false;  // whether it includes packs whose newest version is still unknown
        bool isBusy = false;
        int finishedPacks = 0;
        double seconds = 0;
        std::chrono::steady_clock::time_point packStart = {};
    } _run;
    int _failures = 0;  // in a row
    bool _isInManualCacheClear = false;
};
