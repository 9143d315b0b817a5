#pragma once
#include "Csb/SugorokuScene/Map/CSBgDice.h"

// A throw of one or two dice in a battle, by the player or automatic. A cut-in shows the result.
class DiceBattleDice : public engine::Node {
public:
    DiceBattleDice(int count, bool isSpeedUp) : _count(count), _isSpeedUp(isSpeedUp) {}
    bool init() override;
    void show();
    void showCutIn(const std::vector<int>& faces);  // a throw from before a restart of the game
    void hide();                                    // also removes this node

    // A throw calls the first three in this order. If the player cancels it, only onTapCancel is called.
    std::function<void(const std::vector<int>& faces)> onDecideDice;
    std::function<void()> onShowFaces;
    std::function<void()> onPlayedCutIn;
    std::function<void()> onTapCancel;

private:
    void setAutoMode(bool automatic) { _layer->setAutoMode(automatic); }
    void onTapAutoSwitch(bool isOn);
    void cancel();
    void darkenBattle();
    void letPlayerThrow();
    void throwAutomatically();  // shows only the result
    void finishThrow(const std::vector<int>& faces);
    void playCutIn(const std::vector<int>& faces);
    float speed() const { return _isSpeedUp ? 2 : 1; }

    int _count;
    bool _isSpeedUp;
    bool _isThrown = false;
    CSBgDice* _layer = nullptr;  // the rolling dice and the controls
};
