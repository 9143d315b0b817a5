#pragma once
#include "DataModel/Story/TutorialEntity.h"
#include "Module/UI/BasePopup.h"

class OutlineRealChara;

// The tutorial's guide, who speaks to a new player line by line; each tap shows the next.
class CSTutorial : public BasePopup {
public:
    // With `isAlternative`, the guide says each line's words2 instead of its words.
    explicit CSTutorial(std::vector<TutorialEntity> lines, bool isAlternative = false)
        : BasePopup("tutorial.csb"), _lines(std::move(lines)), _isAlternative(isAlternative) {}
    bool init() override;

    std::function<void()> onFinish;  // called after the last line, when the guide has left the screen

protected:
    void addBtnEvent() override;

private:
    void addGuide();
    void showNextLine();

    std::vector<TutorialEntity> _lines;
    std::size_t _next = 0;  // the index of the next line
    bool _isAlternative;
    OutlineRealChara* _guide = nullptr;
};
