#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The view of the title screen: the picture with its opening animation, the player's id, and the buttons. The buttons
// work once the opening has ended or a tap has cut it short.
class CSTitleScene : public BaseCsb {
public:
    CSTitleScene() : CSTitleScene("") {}
    bool init() override;
    void show();         // plays the opening
    void forceToShow();  // skips it
    void onEnterTransitionDidFinish() override;

    std::function<void()> onTapStart, onTapPlayOP, onTapSetting, onTapDataMigration, onStartCacheClear;

protected:
    explicit CSTitleScene(const std::string& prefix);  // the beginning of the names of its layouts
    virtual bool canSkipOpening() const { return true; }

private:
    void showPanel();
    void showStart();
    void finishOpening();
    void addBtnEvent();
    void start();
    void confirmCacheClear();

    std::string _prefix;
    SimpleCsb *_picture = nullptr, *_start = nullptr;
    int _openingSound = 0;  // 0 until it plays
    bool _isShown = false;  // the opening is over
};
