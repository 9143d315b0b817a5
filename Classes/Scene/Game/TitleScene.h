#pragma once
#include "Scene/SceneWick.h"
#include "Sounds.h"

class CSTitleDownloading;
class CSTitleScene;
class PWVideoPlayer;

// The title screen. Its start button updates the resource packs and then opens the game's first screen: a login bonus,
// a story or a board. Other buttons lead to the settings and to the move to another device.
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
    void startGame();  // unless the player has moved to another device
    void moveNextSceneAfterCollaboMethod();

    void checkResourcesVersion();
    void askForDownload(std::function<void()> confirmed);
    void showDownloading();
    void startDownload();
    void showProgression(float percent);
    void onFinishedUpdate();
    void endDownloading(std::function<void()> ended);
    void onFailedUpdate();
    void playVideo(std::function<void()> onPlaying = {});  // the opening film
    void endVideo(std::function<void()> ended);

    CSTitleScene* _title = nullptr;
    CSTitleDownloading* _downloading = nullptr;
    PWVideoPlayer* _video = nullptr;
    bool _showsBannerOnExit = true;
    float _shownPercent = 0;
};
