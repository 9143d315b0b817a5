#pragma once
#include "Csb/CharaSelectScene/CSCharaName.h"
#include "Csb/CharaSelectScene/CSParty.h"
#include "Csb/CharaSelectScene/CSWardrobe.h"

// The view in which the player changes the party: its order, who rests, and what each traveller wears. Every change is
// applied at once. CharaSelectScene undoes them all when the player leaves by the back button.
class CSCharaSelect : public BaseCsb {
public:
    explicit CSCharaSelect(bool canPause);  // whether travellers can be sent to rest here
    bool init() override;

    std::function<void()> onTapNext, onTapReturn, onTapAR;
    CSParty* getParty() const { return _party; }
    void updateCharaOrder();  // gives the party the order of the cards

private:
    void initParty();
    void initHeader();
    void addBtnEvent();
    void leaveScreen(const std::function<void()>& onLeave);
    void setEventMode();

    // The selected traveller, that is the one touched last.
    void onSelected();
    void updateUI();
    void updatePauseBtn();
    void setDescription(const std::string& description);
    void playVoice();
    void pause();

    // The selected traveller's wardrobe.
    void openClothes();
    void closeClothes();
    void wear(CharaType chara, const ClothesEntity& clothes);

    void openARCamera();
    void share();

    bool _canPause;
    int _dungeonEventId;  // the event whose dungeon the party is in; 0 for none
    CSParty* _party = nullptr;
    CSCharaName* _name = nullptr;
    SGChara* _figure = nullptr;
    CSWardrobe* _wardrobe = nullptr;
    int _voice = 0;  // the sound that is playing; 0 for none
};
