#pragma once
#include "DataModel/Game/VersionInfoEntity.h"
#include "Module/UI/SimpleCsb.h"
#include "Scene/SceneWick.h"
#include "Utils/MasterDataArchive.h"
#include "Utils/PWServerTimeUtil.h"
#include <set>

// The first scene, also after a restart. Behind the splash pictures, it asks for the server's time, downloads new
// master data, and starts the services and the store.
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
    bool addSplash(const char* picture, float secondsShown);  // false if the picture is missing
    void listenToStart();
    void startInitializeSeaquence();
    void onFirstServerTime(PWServerTimeUtil::Status status, std::int64_t clockDifference);
    void showStartError(int code);
    void startDownLoadIfNeeded();
    void requestMasterDownload(kMasterType archive, const std::string& query = "");
    void onDownloaded(kMasterType archive, const engine::HttpResponse& response);
    void onParseEnd(kMasterType archive, bool isImported);
    void onMasterVersionsImported(bool isImported);
    void storeArchiveVersion(kMasterType archive);
    void nextMasterDL();
    void failDownloadMasterData();
    void showForceUpdatePopup();
    void initData();
    void settlePurchases();
    void onPurchasesSettled();
    void initDataAfterRestorePurchase();
    void leaveIfReady();
    void reloadAds();
    void moveToNextScene();

    SimpleCsb* _loading = nullptr;
    VersionInfoEntity _versions;      // the latest versions of the master data
    std::set<kMasterType> _finished;  // the archives that were downloaded since this screen opened
    bool _isDownloading = false, _arePurchasesRestored = false;
};
