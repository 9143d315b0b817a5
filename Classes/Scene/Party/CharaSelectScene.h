#pragma once
#include "Csb/CharaSelectScene/CSCharaSelect.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

// The party's order and clothes. Opens before each journey to a new town, and then leads to the board; opened from the
// menu, it leads back. Changes that the player has not confirmed are undone.
class CharaSelectScene : public SceneWick {
public:
    enum class Trigger { Menu = 0, EventMenu = 1, AfterRoulette = 3 };
    // `isResumed`: the player comes back from the AR camera.
    explicit CharaSelectScene(Trigger trigger = Trigger::AfterRoulette, bool isResumed = false)
        : _trigger(trigger), _isResumed(isResumed) {}

protected:
    const char* music() const override { return Sound::roadMusic; }
    void initUI() override;
    // `isDecided`: whether the player has confirmed the changes.
    virtual void onTapReturn(bool isDecided);
    CSCharaSelect* getSelection() const { return _selection; }

private:
    void moveToAR();

    Trigger _trigger;
    bool _isResumed;
    CSCharaSelect* _selection = nullptr;
};
