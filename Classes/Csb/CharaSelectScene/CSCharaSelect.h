#pragma once
#include "Csb/CharaSelectScene/CSCharaName.h"
#include "Csb/CharaSelectScene/CSParty.h"
#include "Csb/CharaSelectScene/CSWardrobe.h"

// Here the player orders the party, lets travellers rest, and opens the wardrobe of the one who was touched last.
// Everything changes the party at once; its scene takes it back when the player leaves without a decision.
class CSCharaSelect : public BaseCsb {
public:
    enum Key { Return, Clothes, Decision, Pause, Close, AR };

    explicit CSCharaSelect(bool canPause);
    bool init() override;

    std::function<void()> onTapNext, onTapReturn, onTapAR;
    CSParty* getParty() const { return _party; }
    void updateCharaOrder();

private:
    void initParty();
    void initHeader();
    void addBtnEvent();
    void setEventMode();

    // The traveller who was touched last
    void select();
    void updateUI();
    void updatePauseBtn();
    void playVoice();
    void pause();

    // Her wardrobe
    void openClothes();
    void closeClothes();
    void wear(const ClothesEntity& clothes);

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
