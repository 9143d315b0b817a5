#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The view of the title screen: the picture with its opening animation, the player's id, and the buttons. The buttons
// work once the opening has ended or a tap has cut it short.
class CSTitleScene : public BaseCsb {
public:
    CSTitleScene() : CSTitleScene("") {}
    bool init() override;
    void show();
    void forceToShow();
    void onEnterTransitionDidFinish() override;

    std::function<void()> onTapStart, onTapPlayOP, onTapSetting, onTapDataMigration, onStartCacheClear;

protected:
    // `prefix` is put before the names of all its layouts.
    explicit CSTitleScene(const std::string& prefix);
    virtual bool canSkipOpening() const { return true; }

private:
    void finishOpening();
    void addBtnEvent();
    void start();
    void confirmCacheClear();

    std::string _prefix;
    SimpleCsb *_picture = nullptr, *_start = nullptr;
    int _openingSound = 0;
    bool _isShown = false;
};
