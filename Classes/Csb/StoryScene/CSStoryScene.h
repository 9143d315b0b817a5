#pragma once
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/StoryScene/BaseStoryCsb.h"
#include "DataModel/Story/CommonStoryEntity.h"
#include "Module/UI/SimpleCsb.h"

class BgEffect;

// The screen of a story: one or two speakers in front of a background picture.
class CSStoryScene : public BaseStoryCsb {
public:
    CSStoryScene() : BaseStoryCsb("story_scene.csb", StoryType::Story) {}
    bool init() override;

    void updateBg(const CommonStoryEntity& line);
    void doSceneEffect(const std::string& name) { _background->playAnimation(name); }
    void updateCharaState(const CommonStoryEntity& line);
    // Shows a picture over the whole scene until a call with "" removes it. In between, other pictures are ignored.
    void updateCutinImg(const std::string& picture);
    void changeWinByChara(const CommonStoryEntity& line);

private:
    OutlineRealChara* changeSpeaker(OutlineRealChara* speaker, int charaId, int clothesId);

    SimpleCsb *_background = nullptr, *_cutin = nullptr;
    BgEffect* _effect = nullptr;
    OutlineRealChara *_left = nullptr, *_right = nullptr;
};
