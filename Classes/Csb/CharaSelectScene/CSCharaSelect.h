#pragma once
#include "Csb/CharaSelectScene/CSCharaName.h"
#include "Csb/CharaSelectScene/CSParty.h"
#include "Csb/CharaSelectScene/CSWardrobe.h"

// The view in which the player changes the party: the order of the characters, which of them rest, and their clothes.
// Each change is applied at once. If the player leaves by the back button, CharaSelectScene undoes all changes.
class CSCharaSelect : public BaseCsb {
public:
    // `canSendToRest`: true before a trip, and in events. Has no effect in a dungeon, where nobody can be sent to rest.
    explicit CSCharaSelect(bool canSendToRest);
    bool init() override;

    std::function<void()> onTapNext, onTapReturn, onTapAR;
    CSParty* getParty() const { return _party; }
    void updateCharaOrder();  // stores the order of the cards as the order of the party

private:
    void addCharaCards();
    void initHeader();   // adds the name of the selected character, and the camera button
    void addBtnEvent();  // connects the buttons
    void leaveUnlessDragging(const std::function<void()>& onLeave);  // calls `onLeave`, unless a card is being dragged
    void setEventMode();                                             // shows the event's banner and background
    void showTripControls();  // shows a hint about resting and, on a trip, the button to go back

    // ---- The selected character: the one whose card was touched last ----
    void onCharaSelected();                  // shows the character whose card the player has just touched
    void updateUI();                         // shows the selected character's name, level, description and figure
    void showIntroduction(CharaType chara);  // writes the text about the character
    void showFigure(CharaType chara);        // shows the character's figure instead of the previous one
    // Returns whether characters can start and end a rest. In a dungeon, they cannot.
    bool canChangeRest() const { return _canSendToRest && _dungeonEventId == 0; }
    void updateRestButton();  // shows the "rest" button only if one more character can be sent to rest
    void setDescription(const std::string& description);  // writes the text about the character or the clothes
    void playVoice();                                     // plays the selected character's voice
    void sendSelectedToRest();

    // ---- The selected character's wardrobe ----
    void openWardrobe();   // shows the selected character's clothes instead of the party's cards
    void fillWardrobe();   // lists the selected character's clothes
    void closeWardrobe();  // shows the party's cards again
    void changeClothes(CharaType chara, const ClothesEntity& clothes);

    void openARCamera();  // opens the AR camera with the selected character
    void sharePicture();  // takes a picture of the selected character, which the player can share

    bool _canSendToRest;
    int _dungeonEventId;  // the event whose dungeon the party is in; 0 outside dungeons
    CSParty* _party = nullptr;
    CSCharaName* _nameHeader = nullptr;
    SGChara* _figure = nullptr;
    CSWardrobe* _wardrobe = nullptr;  // null until the player opens it for the first time
    int _voiceId = 0;                 // identifies the voice that is playing; 0 for none
};
