#include "Csb/SugorokuScene/Goal/CSCharaGoalPanel.h"
#include "Csb/Common/Board/CSGoalBar.h"
#include "Csb/Common/Party/CharaGrid.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/scene/Action.h"

using namespace engine;

static constexpr CharaGrid grid{{170, 260}, 25, 20, {560, 615}};

CSCharaGoalPanel::CSCharaGoalPanel(int index, const CharaDTO& chara)
    : CSCharaPanel(index, charaOf(chara.id), chara.state ? State::Goal : State::GoalUnselected, grid), _info(chara) {}

bool CSCharaGoalPanel::init() {
    CSCharaPanel::init();
    setTouchEnabled(false);
    auto* bar = addPart<CSGoalBar>(this, need(getCsb(), "//node_bar"));
    bar->getCsb()->setVisible(getState() == State::Goal);
    bar->updateUI(_info);
    _bar = bar->getProgressBar();
    updateLevelStr(_info.trip_level);
    return true;
}

void CSCharaGoalPanel::updateExpBar(std::vector<ExpBarActionInfo> steps) {
    constexpr float seconds = 1.5f;
    _steps = std::move(steps);
    if (_steps.empty()) return;
    float whole = 0;  // less than the experience when she reaches the highest level
    for (const ExpBarActionInfo& step : _steps) whole += static_cast<float>(step.amount);
    std::vector<IntervalAction*> filling;
    for (std::size_t i = 0; i < _steps.size(); ++i) {
        if (i > 0)
            filling.push_back(call([this, level = _steps[i].level] {
                _bar->setScale(0, _bar->scaleY());
                updateLevelStr(level);
                sounds()->playEffect(Sound::levelUp);
                playAnimation("Goal_LvUP");
            }));
        const float share = whole > 0 ? static_cast<float>(_steps[i].amount) / whole : 0;
        auto* fill = scaleTo(seconds * share, _steps[i].fill, _bar->scaleY());
        const bool isLast = i + 1 == _steps.size();
        filling.push_back(isLast ? easeSineOut(fill) : fill);
    }
    _bar->run(sequence(std::move(filling)));
}

void CSCharaGoalPanel::skipExpBarAnimation() {
    if (_steps.empty()) return;
    _bar->stopAllActions();
    _bar->setScale(_steps.back().fill, _bar->scaleY());
    if (_steps.size() < 2) return;
    updateLevelStr(_steps.back().level);
    playAnimation("Goal_LvUP");
}
