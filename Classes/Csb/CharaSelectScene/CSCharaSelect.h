#pragma once
#include "Csb/CharaSelectScene/CSCharaName.h"
#include "Csb/CharaSelectScene/CSParty.h"
#include "Csb/CharaSelectScene/CSWardrobe.h"

// The party: the characters' order, who rests, and their clothes. Each change is applied at once; if the player leaves
// by the back button, CharaSelectScene undoes them all.
class CSCharaSelect : public BaseCsb {
public:
    // `canSendToRest`: true before a trip, and in events. In a dungeon, nobody can rest in any case.
    explicit CSCharaSelect(bool canSendToRest);
    bool init() override;

    std::function<void()> onTapNext, onTapReturn, onTapAR;
    CSParty* getParty() const { return _party; }
    void updateCharaOrder();  // stores the cards' order, and who rests

private:
    void addCharaCards();
    void initHeader();
    void addBtnEvent();
    void leaveUnlessDragging(const std::function<void()>& onLeave);
    void setEventMode();
    void showTripControls();

    // ---- The selected character: the one whose card was touched last ----
    void onCharaSelected();
    void updateUI();
    void showIntroduction(CharaType chara);
    void showFigure(CharaType chara);
    bool canChangeRest() const { return _canSendToRest && _dungeonEventId == 0; }
    void updateRestButton();
    void setDescription(const std::string& description);
    void playVoice();
    void sendSelectedToRest();

    // ---- The selected character's wardrobe ----
    void openWardrobe();
    void fillWardrobe();
    void closeWardrobe();
    void changeClothes(CharaType chara, const ClothesEntity& clothes);

    void openARCamera();
    void sharePicture();

    bool _canSendToRest;
    int _dungeonEventId;  // 0 outside dungeons
    CSParty* _party = nullptr;
    CSCharaName* _nameHeader = nullptr;
    SGChara* _figure = nullptr;
    CSWardrobe* _wardrobe = nullptr;  // null until it is first opened
    int _voiceId = 0;                 // 0: none is playing
};
