#pragma once
#include "DataModel/Story/StoryCharaSeqDTO.h"
#include "Module/UI/BaseCsb.h"

// The album's collections for one character, on three tabs: clothes, presents and photos. Sub characters have only
// photos.
class CSAlbumScene02 : public BaseCsb {
public:
    enum class Tab { Clothes, Presents, Photos };

    CSAlbumScene02(int storyChara, Tab tab) : BaseCsb("album_scene_02_2.csb"), _storyChara(storyChara), _tab(tab) {}
    bool init() override;
    void setTab(Tab tab);  // shows the clothes, the presents or the photos

    std::function<void()> onTapBackBtn, onTapARCameraBtn;
    std::function<void(Tab)> onChangeTab;

private:
    bool isSubChara() const { return _storyChara > StoryCharaSeqDTO::lastOfParty; }
    void showCurrentTab();          // fills the screen with the content of the open tab
    engine::Node* createContent();  // makes the list for the current tab
    engine::Node* createClothes();  // makes the page of the character's clothes

    int _storyChara;  // the character's id in stories: 1 to 6 for the party, higher for sub characters
    Tab _tab;
    engine::Node* _tabContent = nullptr;
};
