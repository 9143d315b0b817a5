#pragma once
#include "DataModel/Game/VersionInfoEntity.h"
#include "Module/UI/SimpleCsb.h"
#include "Scene/SceneWick.h"
#include "Utils/MasterDataArchive.h"
#include "Utils/PWServerTimeUtil.h"
#include <set>

// The first scene, and the one to which every restart returns. Behind the splash pictures it asks for the server's
// time, fetches the master data that changed, starts the game's services and the store, and leads on to the title.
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
    void startInitializeSeaquence();
    void showStartError(int code);
    void startDownLoadIfNeeded();
    void requestMasterDownload(kMasterType archive, const std::string& query = "");
    void onParseEnd(kMasterType archive, bool isImported);
    void onVersionsImported(bool isImported);
    void nextMasterDL();
    void failDownloadMasterData();
    void showForceUpdatePopup();
    void initData();
    void initDataAfterRestorePurchase();
    void finishLoading();
    void initAdSettings();
    void moveToNextScene();

    SimpleCsb* _loading = nullptr;
    VersionInfoEntity _versions;
    std::set<kMasterType> _received;  // the archives that were downloaded since the start
    bool _isDownloading = false, _arePurchasesRestored = false;
};
