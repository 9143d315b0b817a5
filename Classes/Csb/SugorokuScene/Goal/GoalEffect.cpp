#include "Csb/SugorokuScene/Goal/GoalEffect.h"
#include "Csb/SugorokuScene/Goal/CSPopupGoalExp.h"
#include "Csb/SugorokuScene/Goal/CSPopupGoalLv.h"
#include "GameEvents.h"
#include "Service/Story/StoryInvokeService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Events.h"

using namespace engine;

bool GoalEffect::init() {
    _scene = make<CSGoalScene>();
    addChild(_scene);
    return true;
}

void GoalEffect::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::letGoalPopupPhaseProceed, [this] { proceedToNextPhase(); });
}

void GoalEffect::startEffect() {
    constexpr float shortTap = 40;  // nothing scrolls here
    _scene->getCollision()->onTouch([this](Widget* widget, TouchPhase phase) {
        if (phase == TouchPhase::Ended && widget->touchStart().distance(widget->touchLocation()) < shortTap)
            proceedToNextPhase();
    });
    _isReady = true;
    proceedToNextPhase();
}

void GoalEffect::waitFor(Phase next) {
    _phase = next;
    _isReady = true;
}

void GoalEffect::proceedToNextPhase() {
    if (!std::exchange(_isReady, false)) return;
    sounds()->playEffect(Sound::tap);
    switch (_phase) {
    case Phase::Arrival: return _scene->show([this] { waitFor(Phase::Experience); });
    case Phase::Experience: return showPopupGoalExp();
    case Phase::FillingBars: return _experience->skipExpBarAnimation();
    case Phase::Rewards: return showPopupGoalLv();
    case Phase::Leaving: return moveToNextStory();
    case Phase::SpecialStory: return dispatchEvent(GameEvent::moveStoryScene);
    }
}

void GoalEffect::showPopupGoalExp() {
    _scene->getIconTap()->hide();
    _goal = sugoroku()->reachGoal();
    _experience = make<CSPopupGoalExp>(_goal);
    _experience->onExpAnimFinish = [this] { waitFor(Phase::Rewards); };
    _scene->getPopupExp()->addChild(_experience);
    _experience->show([this] {
        _scene->getIconTap()->show();
        waitFor(Phase::FillingBars);
    });
}

void GoalEffect::showPopupGoalLv() {
    if (_goal.levelRewards.empty()) return moveToNextStory();
    _scene->getIconTap()->hide();
    _experience->hide([this] {
        auto* popup = make<CSPopupGoalLv>(_goal.levelRewards);
        _scene->getPopupLv()->addChild(popup);
        popup->show([this] {
            _scene->getIconTap()->show();
            waitFor(Phase::Leaving);
        });
    });
}

void GoalEffect::moveToNextStory() {
    stories()->arriveAtGoal();
    if (stories()->canStartGoalSPStory()) return _scene->showSPEffect([this] { waitFor(Phase::SpecialStory); });
    dispatchEvent(sugoroku()->canStartGoalStory() ? GameEvent::moveStoryScene : GameEvent::moveRouletteScene);
}
