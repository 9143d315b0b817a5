#pragma once
#include "Csb/CharaSelectScene/CSCharaSelect.h"
#include "Scene/SceneWick.h"

// The party chooses its order and its clothes. Between two trips it goes on to the board; from the menu it comes back,
// and without a decision everything is as it was.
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
