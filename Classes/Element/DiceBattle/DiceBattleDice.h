#pragma once
#include "Csb/SugorokuScene/Map/CSBgDice.h"
#include "Module/UI/SimpleCsb.h"

// One throw of a battle: by the player's finger, or by itself when the player wants it so. Then the faces are shown.
class DiceBattleDice : public engine::Node {
public:
    DiceBattleDice(int count, bool isSpeedUp) : _count(count), _isSpeedUp(isSpeedUp) {}
    bool init() override;
    void show();
    void showCutIn(const std::vector<int>& faces);  // of a throw that was made earlier
    void hide();                                    // and is gone

    std::function<void(const std::vector<int>& faces)> onDecideDice;
    std::function<void()> onShowFaces, onPlayedCutIn, onTapCancel;

private:
    void setAutoMode(bool automatic);
    void throwByItself();
    void decide(const std::vector<int>& faces);
    void playCutIn(const std::vector<int>& faces);
    void removeTray();
    float speed() const { return _isSpeedUp ? 2 : 1; }

    int _count;
    bool _isSpeedUp, _isThrown = false;
    CSBgDice* _layer = nullptr;
    SimpleCsb* _tray = nullptr;  // while the player throws
};
