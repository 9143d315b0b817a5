#pragma once
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "Module/UI/BaseCsb.h"

// The album's collections for one character, on three tabs. All sub characters share one view, which only has photos.
class CSAlbumScene02 : public BaseCsb {
public:
    enum class Tab { Clothes, Presents, Photos };

    CSAlbumScene02(int storyChara, Tab tab) : BaseCsb("album_scene_02_2.csb"), _storyChara(storyChara), _tab(tab) {}
    bool init() override;
    void setTab(Tab tab);

    std::function<void()> onTapBackBtn, onTapARCameraBtn;
    std::function<void(Tab)> onChangeTab;

private:
    bool isSubChara() const { return _storyChara > StoryCharaSeqDTO::lastOfParty; }
    void showCurrentTab();
    engine::Node* createContent();
    engine::Node* createClothes();

    int _storyChara;  // 1 to 6 for the party, higher for sub characters
    Tab _tab;
    engine::Node* _tabContent = nullptr;
};
