#pragma once
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/StoryScene/BaseStoryCsb.h"
#include "DataModel/Story/CommonStoryEntity.h"
#include "Module/UI/SimpleCsb.h"

class BgEffect;

// The stage of a story: two speakers before the picture of a place.
class CSStoryScene : public BaseStoryCsb {
public:
    CSStoryScene() : BaseStoryCsb("story_scene.csb", StoryType::Story) {}
    bool init() override;

    void updateBg(const CommonStoryEntity& line);
    void doSceneEffect(const std::string& name) { _background->playAnimation(name); }
    void updateCharaState(const CommonStoryEntity& line);
    void updateCutinImg(const std::string& picture);  // "" removes it; a shown picture is not replaced directly
    void changeWinByChara(const CommonStoryEntity& line);

private:
    OutlineRealChara* seat(OutlineRealChara* figure, int charaId, int clothesId);

    SimpleCsb *_background = nullptr, *_cutin = nullptr;
    BgEffect* _effect = nullptr;
    OutlineRealChara *_left = nullptr, *_right = nullptr;
};
