#pragma once
#include "Csb/Common/Game/CSBtnCancel.h"
#include "Csb/Common/Game/CSSwitchOnOff.h"
#include "Element/Dice/DiceField.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Panel.h"

// Where dice are thrown, by a flick or automatically. Each throw needs a new CSBgDice.
class CSBgDice : public BaseCsb {
public:
    CSBgDice() : BaseCsb("BG_Dice.csb") {}
    bool init() override;
    void onExit() override;
    void setDiceField(DiceField* field);  // automatic throws need none
    void setAutoModeSwitchVisible(bool visible);
    void setAutoMode(bool automatic);
    bool getIsAutoMode() const { return _isAuto; }
    // For a throw from before a restart of the game, of which only the result is still to be shown.
    void hideControls();

    std::function<void()> onThrowDice, onTapCancel;
    std::function<void(bool isOn)> onTapAutoSwitch;
    void show(std::function<void()> onShown = {});
    void hide(std::function<void()> onHidden = {});  // also removes this node
    void hideDice();                                 // when the result is known
    CSBtnCancel* getBtnCancel() const { return _cancelButton; }

private:
    bool isWaitingForFlick() const { return !_isAuto && !_isThrown && !isIgnoringTouches(); }
    void addAutoModeSwitch();
    void addThrowArea();
    void addFlickHint();
    void onTouchBgLayer(engine::TouchPhase phase);

    engine::Panel* _touchArea = nullptr;
    SimpleCsb* _flickHint = nullptr;
    CSBtnCancel* _cancelButton = nullptr;
    CSSwitchOnOff* _autoSwitch = nullptr;
    DiceField* _dice = nullptr;
    bool _isAuto = false;
    bool _isThrown = false;
};
