#pragma once
#include "Csb/CharaSelectScene/CSCharaSelect.h"
#include "Scene/SceneWick.h"

// The screen for choosing the party's order and clothes. Between two trips it leads on to the board. From the menu it
// returns there, and undoes the changes unless the player has confirmed them.
class CharaSelectScene : public SceneWick {
public:
    enum class Trigger { Menu = 0, EventMenu = 1, AfterRoulette = 3 };
    explicit CharaSelectScene(Trigger trigger = Trigger::AfterRoulette) : _trigger(trigger) {}
    void onEnter() override;

protected:
    void initUI() override;
    virtual void onTapReturn(bool isDecided);
    CSCharaSelect* getSelection() const { return _selection; }

private:
    Trigger _trigger;
    CSCharaSelect* _selection = nullptr;
};
