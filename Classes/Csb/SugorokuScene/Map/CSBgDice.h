#pragma once
#include "Csb/Common/Game/CSBtnCancel.h"
#include "Csb/Common/Game/CSSwitchOnOff.h"
#include "Element/Dice/DiceField.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/Panel.h"

// The layer on which dice are thrown: the player flicks them, or the game throws automatically. Each throw needs a new
// layer.
class CSBgDice : public BaseCsb {
public:
    CSBgDice() : BaseCsb("BG_Dice.csb") {}
    bool init() override;
    void onExit() override;
    void setDiceField(DiceField* field);            // adds the dice that the player flicks; automatic throws need none
    void setAutoModeSwitchVisible(bool visible);    // shows or hides the switch for automatic throws
    void setAutoMode(bool automatic);               // true: the game throws by itself
    bool getIsAutoMode() const { return _isAuto; }  // returns whether the game throws by itself
    // Hides all buttons. Call this when the result is known already, as the player can neither throw nor cancel then.
    void hideControls();

    std::function<void()> onThrowDice, onTapCancel;  // called when the player has flicked the dice, or has cancelled
    std::function<void(bool isOn)> onTapAutoSwitch;  // called when automatic throws have been switched on or off
    void show(std::function<void()> onShown = {});   // opens the layer, and then calls `onShown`
    void hide(std::function<void()> onHidden = {});  // closes the layer, removes this node, and calls `onHidden`
    void hideDice();                                 // removes the dice from view; call this when the result is known
    CSBtnCancel* getBtnCancel() const { return _cancelButton; }  // returns the button that cancels the throw

private:
    // Returns whether the player can throw the dice now.
    bool isWaitingForFlick() const { return !_isAuto && !_isThrown && !isIgnoringTouches(); }
    void addAutoModeSwitch();                       // adds the switch for automatic throws
    void addThrowArea();                            // adds the area in which the player flicks the dice
    void addFlickHint();                            // adds the picture that shows how to flick the dice
    void onTouchBgLayer(engine::TouchPhase phase);  // throws the dice when the finger has moved far enough

    engine::Panel* _touchArea = nullptr;
    SimpleCsb* _flickHint = nullptr;
    CSBtnCancel* _cancelButton = nullptr;
    CSSwitchOnOff* _autoSwitch = nullptr;
    DiceField* _dice = nullptr;
    bool _isAuto = false;    // true: the game throws by itself
    bool _isThrown = false;  // true when the player has flicked the dice
};
