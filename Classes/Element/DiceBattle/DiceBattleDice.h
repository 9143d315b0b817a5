#pragma once
#include "Csb/SugorokuScene/Map/CSBgDice.h"
#include "Module/UI/SimpleCsb.h"

// One throw of one or two dice in a battle. The player flicks them, or the game throws them automatically. Then a
// cut-in shows the result.
class DiceBattleDice : public engine::Node {
public:
    DiceBattleDice(int count, bool isSpeedUp) : _count(count), _isSpeedUp(isSpeedUp) {}
    bool init() override;
    void show();                                    // lets the player throw, or throws automatically
    void showCutIn(const std::vector<int>& faces);  // call this instead of show() for a throw from before a restart
    void hide();                                    // also removes this node

    // Called one after the other: when the result is known, when the player sees it, and when the cut-in has ended.
    std::function<void(const std::vector<int>& faces)> onDecideDice;
    std::function<void()> onShowFaces, onPlayedCutIn;
    std::function<void()> onTapCancel;

private:
    void setAutoMode(bool automatic) { _layer->setAutoMode(automatic); }  // true: the game throws the dice
    void onTapAutoSwitch(bool isOn);  // the player switches automatic throws on or off
    void cancel();                    // the player does not want to throw yet
    void darkenBattle();              // so that the dice stand out
    void letPlayerThrow();
    void throwAutomatically();                        // draws the numbers without showing a throw
    void finishThrow(const std::vector<int>& faces);  // reports the numbers, and shows them
    void playCutIn(const std::vector<int>& faces);    // shows the numbers in large figures
    void removeTray();                                // the dice lay on it until the throw
    float speed() const { return _isSpeedUp ? 2 : 1; }

    int _count;
    bool _isSpeedUp;         // the battle runs at double speed
    bool _isThrown = false;  // it is too late to switch to an automatic throw
    CSBgDice* _layer = nullptr;
    SimpleCsb* _tray = nullptr;  // lies below the dice until the player has thrown them
};
