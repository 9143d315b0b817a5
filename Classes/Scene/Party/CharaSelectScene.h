#pragma once
#include "Csb/CharaSelectScene/CSCharaSelect.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

// The screen on which the player chooses the party's order and clothes. It opens before each journey to a new town, and
// then leads to the board. When the player has opened it from the menu, it leads back to the previous screen. Changes
// that the player has not confirmed are undone.
class CharaSelectScene : public SceneWick {
public:
    enum class Trigger { Menu = 0, EventMenu = 1, AfterRoulette = 3 };  // from where the player has come
    // `isResumed`: the player comes back from the AR camera.
    explicit CharaSelectScene(Trigger trigger = Trigger::AfterRoulette, bool isResumed = false)
        : _trigger(trigger), _isResumed(isResumed) {}

protected:
    const char* music() const override { return Sound::roadMusic; }
    void initUI() override;
    // `isDecided`: whether the player has confirmed their changes to the party.
    virtual void onTapReturn(bool isDecided);
    CSCharaSelect* getSelection() const { return _selection; }

private:
    void moveToAR();

    Trigger _trigger;
    bool _isResumed;
    CSCharaSelect* _selection = nullptr;
};
