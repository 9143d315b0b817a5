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

// Goes on with the arrival when the player taps the list of rewards. The screen behind the list does not get these
// taps, so the list sends an event.
void GoalEffect::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::letGoalPopupPhaseProceed, [this] { proceedToNextPhase(); });
}

// Called when the party has reached its destination. The party's leader cheers. Then each tap leads to the next step.
void GoalEffect::startEffect() {
    constexpr float maxMove = 40;  // a finger that moves further does not tap
    _scene->getCollision()->setTouchFunction([this](Widget* widget, TouchPhase phase) {
        const bool isTap = widget->touchStart().distance(widget->touchLocation()) < maxMove;
        if (phase == TouchPhase::Ended && isTap) proceedToNextPhase();
    });
    sounds()->playEffect(Sound::tap);
    _scene->show([this] { waitForTap(OnTap::ShowExperience); });
}

void GoalEffect::waitForTap(OnTap action) {
    _onTap = action;
    _isWaitingForTap = true;
}

// Called at each tap. Does the next step, which waitForTap() has set.
void GoalEffect::proceedToNextPhase() {
    if (!_isWaitingForTap) return;  // ignores taps while an animation plays
    _isWaitingForTap = false;
    sounds()->playEffect(Sound::tap);
    switch (_onTap) {
    case OnTap::ShowExperience: showPopupGoalExp(); break;
    case OnTap::FillBars: _experiencePopup->skipExpBarAnimation(); break;  // fills the bars at once
    case OnTap::ShowRewards: showPopupGoalLv(); break;
    case OnTap::Leave: moveToNextStory(); break;
    case OnTap::StartSpecialStory: dispatchEvent(GameEvent::moveStoryScene); break;
    }
}

// Opens the popup with the tickets and the experience that the trip has earned.
void GoalEffect::showPopupGoalExp() {
    _scene->getIconTap()->hide();
    _earnings = sugoroku()->grantGoalRewards();  // gives the player the trip's tickets and experience
    _experiencePopup = make<CSPopupGoalExp>(_earnings);
    _experiencePopup->onExpAnimFinish = [this] { waitForTap(OnTap::ShowRewards); };  // called when the bars are full
    _scene->getPopupExp()->addChild(_experiencePopup);
    _experiencePopup->show([this] {
        _scene->getIconTap()->show();
        waitForTap(OnTap::FillBars);  // a tap skips the animation in which the bars fill
    });
}

void GoalEffect::showPopupGoalLv() {
    if (_earnings.levelRewards.empty()) return moveToNextStory();  // without new levels, there are no rewards to show
    _scene->getIconTap()->hide();
    _experiencePopup->hide([this] { openLevelRewards(); });
}

// Shows what the characters receive for their new levels.
void GoalEffect::openLevelRewards() {
    auto* popup = make<CSPopupGoalLv>(_earnings.levelRewards);
    _scene->getPopupLv()->addChild(popup);
    popup->show([this] {
        _scene->getIconTap()->show();
        waitForTap(OnTap::Leave);
    });
}

// Ends the arrival. One of the town's stories follows, or the roulette, which chooses the next destination.
void GoalEffect::moveToNextStory() {
    stories()->arriveAtGoal();  // chooses the story, and saves what the trip has earned
    const bool hasSpecialStory = stories()->canStartGoalSPStory();  // true if there is a special story for this party
    if (hasSpecialStory)
        _scene->showSPEffect([this] { waitForTap(OnTap::StartSpecialStory); });
    else if (sugoroku()->canStartGoalStory())  // true if no character rested during the trip
        dispatchEvent(GameEvent::moveStoryScene);
    else
        dispatchEvent(GameEvent::moveRouletteScene);
}
