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
    virtual void moveNextScene();  // moves to the game's first screen, or to a story about a collaboration

private:
    // Opens a screen of this type. From there, "back" leads to the title again.
    void moveTo(SceneType type, TransitionPW::Type transition = TransitionPW::Type::White);
    void moveToDataMigration();  // opens the screen for a move to another phone
    void startGame();            // called after a tap on the start button, when all resource packs are there
    // Called if no story about a collaboration comes first. Moves to a login bonus, another story or the board.
    void moveNextSceneAfterCollaboMethod();

    // ---- The resource packs: pictures, boards and sounds ----
    void checkResourcesVersion();  // looks for resource packs that are old or missing, after a tap on the start button
    void askForDownload(std::function<void()> onConfirmed);  // asks the player to start the download
    void showDownloading(std::function<void()> onCovered);   // covers the title by a progress bar
    void renewPacks();                                       // replaces packs that are too old, or incomplete
    void startDownload();              // downloads the new packs; new players watch a film meanwhile
    void letProgressGrow();            // lets the progress bar grow by itself while a large file is downloaded
    void showProgress(float percent);  // moves the progress bar, but never back
    void onFinishedUpdate();           // called when all packs have been downloaded
    void goOnAfterDownload();          // starts the game, unless the player has only reloaded the packs
    void hideDownloading(std::function<void()> onHidden);  // hides the progress bar, and then calls `onHidden`
    void onFailedUpdate();                                 // called when a download has failed; restarts the game

    void playVideo(std::function<void()> onPlaying = {});  // plays the opening film; calls `onPlaying` when it begins
    // Fades the film out, and then calls `onHidden`. If no film is running, calls `onHidden` at once.
    void hideVideo(std::function<void()> onHidden);

    CSTitleScene* _title = nullptr;
    CSTitleDownloading* _downloading = nullptr;  // shows the progress; null while nothing is downloaded
    PWVideoPlayer* _video = nullptr;
    bool _showsBannerOnExit = true;  // whether the next screen has an ad banner
    float _shownPercent = 0;
};
