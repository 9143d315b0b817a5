#pragma once
#include "DataModel/Story/TutorialEntity.h"
#include "Module/UI/BasePopup.h"

class OutlineRealChara;

// The tutorial's guide, who speaks to a new player. Each tap shows the next line.
class CSTutorial : public BasePopup {
public:
    // `isAlternative`: the lines' second version, in the column `words2`.
    explicit CSTutorial(std::vector<TutorialEntity> lines, bool isAlternative = false)
        : BasePopup("tutorial.csb"), _lines(std::move(lines)), _isAlternative(isAlternative) {}
    bool init() override;

    std::function<void()> onFinish;

protected:
    void addBtnEvent() override;

private:
    void addGuide();
    void showNextLine();
    void onTap();
    void finish();

    std::vector<TutorialEntity> _lines;
    std::size_t _nextLine = 0;
    bool _isAlternative;
    OutlineRealChara* _guide = nullptr;
};
