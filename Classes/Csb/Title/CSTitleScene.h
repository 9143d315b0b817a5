#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The picture with its opening animation, the player's id, and the buttons, which only work after the animation. A tap
// can skip it.
class CSTitleScene : public BaseCsb {
public:
    CSTitleScene() : CSTitleScene("") {}
    bool init() override;
    void show();
    void forceToShow();  // skips the opening animation
    void onEnterTransitionDidFinish() override;

    // OP: the opening film. DataMigration: moves the save to another phone.
    std::function<void()> onTapStart, onTapPlayOP, onTapSetting, onTapDataMigration, onStartCacheClear;

protected:
    explicit CSTitleScene(const std::string& layoutPrefix);  // a collaboration's layouts have names with a prefix
    virtual bool canSkipOpening() const { return true; }

private:
    void showRestOfScreen();
    void showStartButton();
    void endOpening();
    void addBtnEvent();
    void onTapStartButton();
    void askToClearCache();
    void clearCache();  // deletes the downloaded files, and downloads them again

    std::string _prefix;
    SimpleCsb *_picture = nullptr, *_startButton = nullptr;
    int _openingSound = 0;  // 0 before it plays
    bool _isShown = false;  // the opening has ended or was skipped
};
