#pragma once
#include "Csb/AlbumScene/CSAlbumRealClothesList.h"
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/Common/Story/RealChara.h"
#include "DataModel/Album/AlbumCharaDetail2ndEntity.h"
#include "DataModel/Album/AlbumVoiceEntity.h"

// One character in a story costume. A tap changes the pose.
class CSAlbumCharaScene : public BaseCsb {
public:
    enum class BtnTag { Back, Clothes, Presents, Photos, Voice, RealClothes, AR };

    explicit CSAlbumCharaScene(int storyChara) : BaseCsb("album_001_scene.csb"), _chara(storyChara) {}
    bool init() override;

    std::function<void(BtnTag)> onTapBtn;  // not called for Voice
    std::function<void()> onCostumeListClosed;
    const StoryCharaSeqDTO& getCurrentStoryCharaSeqDTO() const { return _figure->getStoryCharaSeqDTO(); }

private:
    void addBtnEvent();
    void findVoices();
    void initRealChara();
    void initCostumeList();
    void initCharaDesc();
    void initMainCharaDesc();
    void showLoveRate(CharaType chara);
    void showNewBadges(CharaType chara);
    void updateNewClothesBadge(CharaType chara);
    void initSubCharaDesc();
    void onSelectClothes(const AlbumRealClothesInfo& costume);
    void changeClothes(int clothesId);
    void showNextPose();
    void playNextVoice();
    void openCostumeList();

    int _chara;
    OutlineRealChara* _figure = nullptr;
    CSAlbumRealClothesList* _costumeList = nullptr;
    std::vector<AlbumCharaDetail2ndEntity> _poses;
    std::vector<AlbumVoiceEntity> _voices;
    std::size_t _nextPose = 0, _nextVoice = 0;
};
