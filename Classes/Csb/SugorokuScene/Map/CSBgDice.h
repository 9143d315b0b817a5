#pragma once
#include "Csb/Common/Game/CSBtnCancel.h"
#include "Csb/Common/Game/CSSwitchOnOff.h"
#include "Element/Dice/DiceField.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Panel.h"

// The layer on which dice are thrown: the player flicks them, or the game throws automatically. A new one is made for
// each throw.
class CSBgDice : public BaseCsb {
public:
    CSBgDice() : BaseCsb("BG_Dice.csb") {}
    bool init() override;
    void onExit() override;
    void setDiceField(DiceField* field);  // adds the dice that the player flicks; automatic throws need none
    void setAutoModeSwitchVisible(bool visible);
    void setAutoMode(bool automatic);  // true: the game throws by itself
    bool getIsAutoMode() const { return _isAuto; }
    void hideControls();  // call this when the result is known already: the player can neither throw nor cancel

    std::function<void()> onThrowDice, onTapCancel;  // called when the player has flicked the dice, or has cancelled
    std::function<void(bool)> onTapAutoSwitch;       // called when the player switches automatic throws; true: on
    void show(std::function<void()> onShown = {});
    void hide(std::function<void()> onHidden = {});  // closes the layer, removes this node, and calls `onHidden`
    void hideDice();                                 // removes the dice from view; call this when the result is known
    CSBtnCancel* getBtnCancel() const { return _cancelButton; }

private:
    bool isWaitingForFlick() const { return !_isAuto && !_isThrown && !isIgnoringTouches(); }
    void addAutoModeSwitch();
    void addThrowArea();
    void addFlickHint();
    void onTouchBgLayer(engine::TouchPhase phase);  // throws the dice when the finger has moved far enough

    engine::Panel* _touchArea = nullptr;
    SimpleCsb* _flickHint = nullptr;
    CSBtnCancel* _cancelButton = nullptr;
    CSSwitchOnOff* _autoSwitch = nullptr;
    DiceField* _dice = nullptr;
    bool _isAuto = false;    // true: the game throws by itself
    bool _isThrown = false;  // true when the player has flicked the dice
};
