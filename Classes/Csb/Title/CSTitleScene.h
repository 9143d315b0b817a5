#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The view of the title screen: the picture with its opening animation, the player's id, and the buttons. The buttons
// only work after the opening animation. A tap can skip the animation.
class CSTitleScene : public BaseCsb {
public:
    CSTitleScene() : CSTitleScene("") {}
    bool init() override;
    void show();         // plays the opening animation
    void forceToShow();  // skips the opening animation
    void onEnterTransitionDidFinish() override;

    // Called for the buttons: start the game, play the opening film, open the settings, move the save to another phone,
    // and download all files again.
    std::function<void()> onTapStart, onTapPlayOP, onTapSetting, onTapDataMigration, onStartCacheClear;

protected:
    explicit CSTitleScene(const std::string& layoutPrefix);  // a collaboration's layouts have names with a prefix
    virtual bool canSkipOpening() const { return true; }     // returns whether a tap may end the opening

private:
    void showRestOfScreen();  // the second part of the opening: shows all but the start button
    void showStartButton();   // the last part of the opening
    void endOpening();        // called after the opening; from now on, the buttons work
    void addBtnEvent();       // connects the buttons
    void onTapStartButton();  // greets the player, and starts the game
    void askToClearCache();   // asks whether to download all files again
    void clearCache();        // deletes the downloaded files, and downloads them again

    std::string _prefix;
    SimpleCsb *_picture = nullptr, *_startButton = nullptr;
    int _openingSound = 0;  // identifies the opening's sound; 0 before it plays
    bool _isShown = false;  // whether the whole title is shown, as the opening has ended or was skipped
};
