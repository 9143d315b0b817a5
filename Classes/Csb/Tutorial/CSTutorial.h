#pragma once
#include "DataModel/Story/TutorialEntity.h"
#include "Module/UI/BasePopup.h"

class OutlineRealChara;

// The tutorial's guide, who speaks to a new player line by line; each tap shows the next.
class CSTutorial : public BasePopup {
public:
    // `isAlternative` selects each line's words2 instead of words.
    explicit CSTutorial(std::vector<TutorialEntity> lines, bool isAlternative = false)
        : BasePopup("tutorial.csb"), _lines(std::move(lines)), _isAlternative(isAlternative) {}
    bool init() override;

    std::function<void()> onFinish;  // the last line was read, and the guide has gone

protected:
    void addBtnEvent() override;

private:
    void addGuide();
    void showNextLine();

    std::vector<TutorialEntity> _lines;
    std::size_t _next = 0;
    bool _isAlternative;
    OutlineRealChara* _guide = nullptr;
};
