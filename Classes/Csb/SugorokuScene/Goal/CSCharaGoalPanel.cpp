#include "Csb/SugorokuScene/Goal/CSCharaGoalPanel.h"
#include "Csb/Common/Board/CSGoalBar.h"
#include "Csb/Common/Party/CharaGrid.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/scene/Action.h"

using namespace engine;

static constexpr CharaGrid grid{.cardSize = {170, 260}, .spacing = 25, .topMargin = 20, .area = {560, 615}};

CSCharaGoalPanel::CSCharaGoalPanel(int index, const CharaDTO& chara)
    : CSCharaPanel(index, charaOf(chara.id), chara.state ? State::Goal : State::GoalUnselected, grid), _info(chara) {}

// When the party has arrived, a card for each character shows the experience earned on the trip.
bool CSCharaGoalPanel::init() {
    CSCharaPanel::init();
    setTouchEnabled(false);  // on other screens, a tap on such a card chooses the character
    auto* experience = addPart<CSGoalBar>(this, need(getCsb(), "//node_bar"));
    const bool hasTravelled = getState() == State::Goal;
    experience->getCsb()->setVisible(hasTravelled);  // resting earns no experience
    experience->updateUI(_info);
    _bar = experience->getProgressBar();
    updateLevelStr(_info.trip_level);
    return true;
}

static float sumExperience(const std::vector<ExpBarActionInfo>& steps) {
    float sum = 0;
    for (const ExpBarActionInfo& step : steps) sum += static_cast<float>(step.amount);
    return sum;
}

// After a trip, the character's bar grows by the experience that was earned. At a new level, it begins again from zero.
// `steps` has a part of the animation for every level that the character has reached.
void CSCharaGoalPanel::updateExpBar(std::vector<ExpBarActionInfo> steps) {
    _steps = std::move(steps);
    if (_steps.empty()) return;
    const float earnedExp = sumExperience(_steps);
    std::vector<IntervalAction*> actions;
    for (std::size_t i = 0; i < _steps.size(); ++i) {
        const ExpBarActionInfo& step = _steps[i];
        const bool beginsNewLevel = i > 0;
        if (beginsNewLevel) actions.push_back(call([this, level = step.level] { emptyBarForNewLevel(level); }));
        // The more experience a step adds, the longer it takes.
        const float shareOfExp = earnedExp > 0 ? static_cast<float>(step.amount) / earnedExp : 0;
        const float seconds = secondsToFill * shareOfExp;
        auto* fillBar = scaleTo(seconds, step.fill, _bar->scaleY());  // makes the bar wider
        const bool isLast = i + 1 == _steps.size();
        actions.push_back(isLast ? easeSineOut(fillBar) : fillBar);
    }
    _bar->run(sequence(std::move(actions)));
}

void CSCharaGoalPanel::emptyBarForNewLevel(int level) {
    _bar->setScale(0, _bar->scaleY());
    sounds()->playEffect(Sound::levelUp);
    showNewLevel(level);
}

void CSCharaGoalPanel::showNewLevel(int level) {
    updateLevelStr(level);
    playAnimation("Goal_LvUP");
}

void CSCharaGoalPanel::skipExpBarAnimation() {
    if (_steps.empty()) return;
    _bar->stopAllActions();
    _bar->setScale(_steps.back().fill, _bar->scaleY());
    const bool hasNewLevel = _steps.size() > 1;  // each step after the first begins a new level
    if (hasNewLevel) showNewLevel(_steps.back().level);
}
