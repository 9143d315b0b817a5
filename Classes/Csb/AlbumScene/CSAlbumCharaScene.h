#pragma once
#include "Csb/AlbumScene/CSAlbumRealClothesList.h"
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/Common/Story/RealChara.h"
#include "DataModel/Album/AlbumCharaDetail2ndEntity.h"
#include "DataModel/Album/AlbumVoiceEntity.h"

// The album's page for one character in a story costume. A tap on the character changes the pose, and a button plays
// the next voice. Other buttons lead to the character's clothes, presents and photos.
class CSAlbumCharaScene : public BaseCsb {
public:
    enum class BtnTag { Back, Clothes, Presents, Photos, Voice, RealClothes, AR };

    explicit CSAlbumCharaScene(int storyChara) : BaseCsb("album_001_scene.csb"), _chara(storyChara) {}
    bool init() override;

    std::function<void(BtnTag)> onTapBtn;  // called with the tapped button, except for Voice
    std::function<void()> onCostumeListClosed;
    const StoryCharaSeqDTO& getCurrentStoryCharaSeqDTO() const { return _figure->getStoryCharaSeqDTO(); }

private:
    void addBtnEvent();                           // connects the buttons with their functions
    void findVoices();                            // finds the voices that the voice button plays
    void initRealChara();                         // adds the character's large figure
    void initCostumeList();                       // adds the list of costumes, which is closed at first
    void initCharaDesc();                         // shows the character's description, if there is one
    void initMainCharaDesc();                     // fills in the description, love rate and badges of a party character
    void showLoveRate(CharaType chara);           // shows how much the character likes the player
    void showNewBadges(CharaType chara);          // marks the buttons that lead to something new
    void updateNewClothesBadge(CharaType chara);  // marks the clothes button if the character has new clothes
    void initSubCharaDesc();                      // describes a sub character, who never joins the party
    void onSelectClothes(const AlbumRealClothesInfo& costume);  // shows the costume, or says how to unlock it
    void changeClothes(int clothesId);                          // shows the character in this costume
    void showNextPose();
    void playNextVoice();
    void openCostumeList();

    int _chara;
    OutlineRealChara* _figure = nullptr;
    CSAlbumRealClothesList* _costumeList = nullptr;
    std::vector<AlbumCharaDetail2ndEntity> _poses;
    std::vector<AlbumVoiceEntity> _voices;
    std::size_t _nextPose = 0, _nextVoice = 0;  // after the last pose or voice, the first one comes again
};
