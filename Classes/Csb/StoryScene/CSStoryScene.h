#pragma once
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/StoryScene/BaseStoryCsb.h"
#include "DataModel/Story/CommonStoryEntity.h"
#include "Module/UI/SimpleCsb.h"

class BgEffect;

// One or two speakers in front of a background picture.
class CSStoryScene : public BaseStoryCsb {
public:
    CSStoryScene() : BaseStoryCsb("story_scene.csb", StoryType::Story) {}
    bool init() override;

    void updateBg(const CommonStoryEntity& line);  // also shows the weather
    // `name`: for example, "shake".
    void doSceneEffect(const std::string& name) { _background->playAnimation(name); }
    void updateCharaState(const CommonStoryEntity& line);
    // A picture over the scene. It stays until "" removes it; until then, other pictures are ignored.
    void updateCutinImg(const std::string& picture);
    void changeWinByChara(const CommonStoryEntity& line);  // the speaker's name in the speech window

private:
    OutlineRealChara* replaceSpeakerIfNeeded(OutlineRealChara* speaker, int charaId, int clothesId);

    SimpleCsb *_background = nullptr, *_cutin = nullptr;
    BgEffect* _weather = nullptr;
    OutlineRealChara *_left = nullptr, *_right = nullptr;
};
