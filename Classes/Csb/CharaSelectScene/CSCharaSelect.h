#pragma once
#include "Csb/CharaSelectScene/CSCharaName.h"
#include "Csb/CharaSelectScene/CSParty.h"
#include "Csb/CharaSelectScene/CSWardrobe.h"

// The view in which the player orders the party, lets travellers rest, and opens the selected one's wardrobe. Every
// change is applied at once; CharaSelectScene undoes them when the player leaves without deciding.
class CSCharaSelect : public BaseCsb {
public:
    explicit CSCharaSelect(bool canPause);
    bool init() override;

    std::function<void()> onTapNext, onTapReturn, onTapAR;
    CSParty* getParty() const { return _party; }
    void updateCharaOrder();

private:
    void initParty();
    void initHeader();
    void addBtnEvent();
    void leaveScreen(const std::function<void()>& onLeave);
    void setEventMode();

    // The selected traveller, that is the one touched last.
    void select();
    void updateUI();
    void updatePauseBtn();
    void describe(const std::string& words);
    void playVoice();
    void pause();

    // The selected traveller's wardrobe.
    void openClothes();
    void closeClothes();
    void wear(CharaType chara, const ClothesEntity& clothes);

    void openARCamera();
    void share();

    bool _canPause;
    int _dungeon;  // the event whose dungeon the party is in; 0 for none
    CSParty* _party = nullptr;
    CSCharaName* _name = nullptr;
    SGChara* _figure = nullptr;
    CSWardrobe* _wardrobe = nullptr;
    int _voice = 0;
};
