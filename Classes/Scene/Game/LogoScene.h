#pragma once
#include "DataModel/Game/VersionInfoEntity.h"
#include "Module/UI/SimpleCsb.h"
#include "Scene/SceneWick.h"
#include "Utils/MasterDataArchive.h"
#include "Utils/PWServerTimeUtil.h"
#include <set>

// The first scene of the game, also after a restart. Behind the splash pictures, it asks for the server's time,
// downloads new master data, and starts the game's services and the store. Then the title follows.
class LogoScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    void onExecSceneTransition() override {}
    void confirmDataMigrationProgress() override {}
    void showAlertAndMoveToSettingScene() override {}
    void onResume() override { startDownLoadIfNeeded(); }

private:
    // Adds a picture, such as a logo, that covers the screen for `secondsShown` and then fades out.
    bool addSplash(const char* picture, float secondsShown);  // returns false if the picture is missing
    void listenToStart();             // subscribes to the GameEvents that are sent during the start of the game
    void startInitializeSeaquence();  // begins the start of the game: asks for the server's time
    // Called when the server has told its time, or has not answered.
    void onFirstServerTime(PWServerTimeUtil::Status status, std::int64_t clockDifference);
    void showStartError(int code);  // says why the game cannot start
    void startDownLoadIfNeeded();   // begins to update the master data
    // Downloads and reads one archive. `query` is appended to the archive's address.
    void requestMasterDownload(kMasterType archive, const std::string& query = "");
    // Called when an archive has been downloaded, or when the download has failed.
    void onDownloaded(kMasterType archive, const engine::HttpResponse& response);
    void onParseEnd(kMasterType archive, bool isImported);  // called when a downloaded archive has been read
    // Called when the archive that names the latest versions of the others has been read. `isImported`: whether that
    // has succeeded.
    void onMasterVersionsImported(bool isImported);
    // Remembers the archive's version, so that it is downloaded only once.
    void storeArchiveVersion(kMasterType archive);
    void nextMasterDL();                  // downloads the next outdated archive
    void failDownloadMasterData();        // starts the game with older data or, without any, shows an alert
    void showForceUpdatePopup();          // tells the player to update the app
    void initData();                      // loads the player's data, and starts the game's services
    void settlePurchases();               // finishes purchases that were interrupted when the game was closed
    void onPurchasesSettled();            // lets the start of the game go on
    void initDataAfterRestorePurchase();  // applies the player's settings, and asks the server for gifts
    void leaveIfReady();                  // goes on if all is loaded and the player has seen the splash pictures
    void reloadAds();                     // loads all ads that the game shows
    void moveToNextScene();               // opens the title or, for a new player, the first screen

    SimpleCsb* _loading = nullptr;
    VersionInfoEntity _versions;      // the latest versions of the master data
    std::set<kMasterType> _finished;  // the archives that were downloaded since this screen opened
    bool _isDownloading = false, _arePurchasesRestored = false;
};
