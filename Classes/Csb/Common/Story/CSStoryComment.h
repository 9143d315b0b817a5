#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"

// What the characters say, at the lower edge of stories, quizzes and fortune slips ("omikuji").
class CSStoryComment : public BaseCsb {
public:
    enum class StoryType { Story = 1, Quiz, Omikuji };

    CSStoryComment(StoryType type, engine::Node* layoutNode) : BaseCsb("story_comment.csb", layoutNode), _type(type) {}
    bool init() override;
    void updatePhrase(const std::string& phrase) { part<engine::Text>("Text_01")->setText(phrase); }
    void updateCharaName(const std::string& name);  // "" hides it
    void updateBgTexture(const std::string& picture);
    void setOutlineVisible(bool visible);
    void setTapHintVisible(bool visible) { part("next")->setVisible(visible); }
    void setSkipBtnVisible(bool visible) { engine::need(getCsb(), "btn_skip")->setVisible(visible); }
    void setBackBtnVisible(bool visible) { engine::need(getCsb(), "btn_back")->setVisible(visible); }

private:
    template <class T = engine::Node> T* part(const std::string& name) const {
        return engine::need<T>(getCsb(), "com_node/" + name);
    }

    StoryType _type;
};
