#pragma once
#include "Csb/SugorokuScene/Map/CSBgDice.h"

// One throw of one or two dice in a battle. The player flicks them, or the game throws them automatically. Then a
// cut-in shows the result.
class DiceBattleDice : public engine::Node {
public:
    DiceBattleDice(int count, bool isSpeedUp) : _count(count), _isSpeedUp(isSpeedUp) {}
    bool init() override;
    void show();
    void showCutIn(const std::vector<int>& faces);  // shows the numbers of a throw again, after a restart of the game
    void hide();                                    // then removes this node

    // onDecideDice, onShowFaces and onPlayedCutIn are called one after the other.
    std::function<void(const std::vector<int>& faces)> onDecideDice;
    std::function<void()> onShowFaces;
    std::function<void()> onPlayedCutIn;
    std::function<void()> onTapCancel;

private:
    void setAutoMode(bool automatic) { _layer->setAutoMode(automatic); }  // true: the game throws the dice
    void onTapAutoSwitch(bool isOn);                  // called when the player switches automatic throws on or off
    void cancel();                                    // removes the dice, as the player does not want to throw yet
    void darkenBattle();                              // darkens the screen behind the numbers
    void letPlayerThrow();                            // shows dice that the player can flick
    void throwAutomatically();                        // chooses random numbers, and shows only the result
    void finishThrow(const std::vector<int>& faces);  // reports the numbers, and shows them in the cut-in
    void playCutIn(const std::vector<int>& faces);    // plays an animation that shows the thrown numbers
    float speed() const { return _isSpeedUp ? 2 : 1; }

    int _count;
    bool _isSpeedUp;             // double speed
    bool _isThrown = false;      // then it is too late to switch to an automatic throw
    CSBgDice* _layer = nullptr;  // shows the rolling dice, with a button to cancel and a switch for automatic throws
};
