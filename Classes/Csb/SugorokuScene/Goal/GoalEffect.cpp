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
    constexpr float maxMove = 40;  // a finger that moves further does not tap
    _scene->getCollision()->onTouch([this](Widget* widget, TouchPhase phase) {
        const bool isTap = widget->touchStart().distance(widget->touchLocation()) < maxMove;
        if (phase == TouchPhase::Ended && isTap) proceedToNextPhase();
    });
    waitForTap(Phase::Arrival);
    proceedToNextPhase();  // the first phase needs no tap
}

void GoalEffect::waitForTap(Phase next) {
    _nextPhase = next;
    _isWaitingForTap = true;
}

void GoalEffect::proceedToNextPhase() {
    if (!_isWaitingForTap) return;
    _isWaitingForTap = false;
    sounds()->playEffect(Sound::tap);
    switch (_nextPhase) {
    case Phase::Arrival: _scene->show([this] { waitForTap(Phase::Experience); }); break;
    case Phase::Experience: showPopupGoalExp(); break;
    case Phase::FillingBars: _experience->skipExpBarAnimation(); break;
    case Phase::Rewards: showPopupGoalLv(); break;
    case Phase::Leaving: moveToNextStory(); break;
    case Phase::SpecialStory: dispatchEvent(GameEvent::moveStoryScene); break;
    }
}

void GoalEffect::showPopupGoalExp() {
    _scene->getIconTap()->hide();
    _goal = sugoroku()->reachGoal();
    _experience = make<CSPopupGoalExp>(_goal);
    _experience->onExpAnimFinish = [this] { waitForTap(Phase::Rewards); };
    _scene->getPopupExp()->addChild(_experience);
    _experience->show([this] {
        _scene->getIconTap()->show();
        waitForTap(Phase::FillingBars);
    });
}

void GoalEffect::showPopupGoalLv() {
    if (_goal.levelRewards.empty()) {
        moveToNextStory();
    } else {
        _scene->getIconTap()->hide();
        _experience->hide([this] { openPopupGoalLv(); });
    }
}

void GoalEffect::openPopupGoalLv() {
    auto* popup = make<CSPopupGoalLv>(_goal.levelRewards);
    _scene->getPopupLv()->addChild(popup);
    popup->show([this] {
        _scene->getIconTap()->show();
        waitForTap(Phase::Leaving);
    });
}

void GoalEffect::moveToNextStory() {
    stories()->arriveAtGoal();
    if (stories()->canStartGoalSPStory())
        _scene->showSPEffect([this] { waitForTap(Phase::SpecialStory); });
    else if (sugoroku()->canStartGoalStory())
        dispatchEvent(GameEvent::moveStoryScene);
    else
        dispatchEvent(GameEvent::moveRouletteScene);
}
