#pragma once
#include "Csb/SugorokuScene/Map/CSBgDice.h"
#include "Module/UI/SimpleCsb.h"

// One throw in a battle, flicked by the player or made automatically, followed by the cut-in that shows the faces.
class DiceBattleDice : public engine::Node {
public:
    DiceBattleDice(int count, bool isSpeedUp) : _count(count), _isSpeedUp(isSpeedUp) {}
    bool init() override;
    void show();
    void showCutIn(const std::vector<int>& faces);  // instead of show(), when the dice were thrown before a restart
    void hide();                                    // also removes this node

    std::function<void(const std::vector<int>& faces)> onDecideDice;
    std::function<void()> onShowFaces, onPlayedCutIn, onTapCancel;

private:
    void setAutoMode(bool automatic) { _layer->setAutoMode(automatic); }
    void onTapAutoSwitch(bool isOn);
    void darkenBattle();
    void throwAutomatically();
    void finishThrow(const std::vector<int>& faces);
    void playCutIn(const std::vector<int>& faces);
    void removeTray();
    float speed() const { return _isSpeedUp ? 2 : 1; }

    int _count;
    bool _isSpeedUp, _isThrown = false;
    CSBgDice* _layer = nullptr;
    SimpleCsb* _tray = nullptr;  // below the dice that the player can flick; null when they are thrown
};
