#pragma once
#include "Scene/SceneWick.h"
#include "Sounds.h"

class CSTitleDownloading;
class CSTitleScene;
class PWVideoPlayer;

// The start button updates the resource packs, and then opens the first screen: a login bonus, a story or a board.
// Other buttons lead to the settings and to the move to another device.
class TitleScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;
    void onExit() override;

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override;
    bool canShowExtraLoginBonus() const override { return false; }
    void confirmDataMigrationProgress() override;
    virtual void moveNextScene();

private:
    void moveTo(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White);
    void moveToDataMigration();
    void startGame();
    void moveNextSceneAfterCollaboMethod();

    // ---- The resource packs: pictures, boards and sounds ----
    void checkResourcesVersion();
    void askForDownload(std::function<void()> onConfirmed);
    void showDownloading(std::function<void()> onCovered);
    void renewPacks();
    void startDownload();
    void letProgressGrow();
    void showProgress(float percent);
    void onFinishedUpdate();
    void goOnAfterDownload();
    void hideDownloading(std::function<void()> onHidden);
    void onFailedUpdate();

    void playVideo(std::function<void()> onPlaying = {});
    void hideVideo(std::function<void()> onHidden);

    CSTitleScene* _title = nullptr;
    CSTitleDownloading* _downloading = nullptr;
    PWVideoPlayer* _video = nullptr;
    bool _showsBannerOnExit = true;
    float _shownPercent = 0;
};
