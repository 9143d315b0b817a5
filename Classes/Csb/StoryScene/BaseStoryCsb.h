#pragma once
#include "Csb/Common/Story/CSStoryComment.h"
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/Common/Story/RealChara.h"
#include "DataModel/Story/CommonMonologueEntity.h"

// The base of every screen on which characters speak: the speakers, and the speech window with its buttons.
class BaseStoryCsb : public BaseCsb {
public:
    using StoryType = CSStoryComment::StoryType;

    BaseStoryCsb(std::string file, StoryType type) : BaseCsb(std::move(file)), _type(type) {}
    bool init() override;

    std::function<void()> onTapBack, onTapSkip;  // back to the previous line; past all remaining lines
    void setTapHintVisible(bool visible) { _window->setTapHintVisible(visible); }
    void setBackBtnVisible(bool visible) { _window->setBackBtnVisible(visible); }
    void setSkipBtnVisible(bool visible) { _window->setSkipBtnVisible(visible); }

    virtual void updateConversationWin(const CommonMonologueEntity& line);
    // For a story with a single speaker. The first call creates the speaker, and later calls ignore `charaId`.
    void updateCharaState(int charaId, const CommonMonologueEntity& line);

protected:
    static constexpr float charaY = 530, centreX = 320;

    OutlineRealChara* addChara(const StoryCharaSeqDTO& chara);
    CSStoryComment* window() const { return _window; }

private:
    StoryType _type;
    CSStoryComment* _window = nullptr;
    OutlineRealChara* _speaker = nullptr;
};
