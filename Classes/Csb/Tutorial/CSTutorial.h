#pragma once
#include "DataModel/Story/TutorialEntity.h"
#include "Module/UI/BasePopup.h"

class OutlineRealChara;

// The tutorial's guide, who speaks to a new player. Each tap shows the next line.
class CSTutorial : public BasePopup {
public:
    // Each line has two versions of its text. `isAlternative` chooses the second version, the column `words2`.
    explicit CSTutorial(std::vector<TutorialEntity> lines, bool isAlternative = false)
        : BasePopup("tutorial.csb"), _lines(std::move(lines)), _isAlternative(isAlternative) {}
    bool init() override;

    std::function<void()> onFinish;  // called after the last line, when the guide has left the screen

protected:
    void addBtnEvent() override;

private:
    void addGuide();      // adds the guide, the character who speaks
    void showNextLine();  // makes the guide say the next line
    void onTap();         // shows the next line or, after the last line, closes the popup
    void finish();        // closes the popup, and then calls onFinish

    std::vector<TutorialEntity> _lines;
    std::size_t _nextLine = 0;  // the index in `_lines` of the line that showNextLine() shows
    bool _isAlternative;        // true: the guide says the second version of each text
    OutlineRealChara* _guide = nullptr;
};
