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

// The list of rewards keeps the taps on it, and sends this event instead.
void GoalEffect::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::letGoalPopupPhaseProceed, [this] { proceedToNextPhase(); });
}

// Called when the party has reached its destination. The party's leader cheers, and then each tap leads to the next
// step, such as the experience that the trip has brought.
void GoalEffect::startEffect() {
    constexpr float maxMove = 40;  // a finger that moves further does not tap
    _scene->getCollision()->setTouchFunction([this](Widget* widget, TouchPhase phase) {
        const bool isTap = widget->touchStart().distance(widget->touchLocation()) < maxMove;
        if (phase == TouchPhase::Ended && isTap) proceedToNextPhase();
    });
    sounds()->playEffect(Sound::tap);
    // Shows the cheering leader. Until the end of this animation, proceedToNextPhase() ignores all taps. waitForTap()
    // then tells it what the next tap does.
    _scene->show([this] { waitForTap(OnTap::ShowExperience); });
}

void GoalEffect::waitForTap(OnTap action) {
    _onTap = action;
    _isWaitingForTap = true;
}

// Called at each tap while the player sees what the trip has brought.
void GoalEffect::proceedToNextPhase() {
    if (!_isWaitingForTap) return;  // an animation still plays
    _isWaitingForTap = false;
    sounds()->playEffect(Sound::tap);
    switch (_onTap) {
    case OnTap::ShowExperience: showPopupGoalExp(); break;
    case OnTap::FillBars: _experiencePopup->skipExpBarAnimation(); break;
    case OnTap::ShowRewards: showPopupGoalLv(); break;
    case OnTap::Leave: moveToNextStory(); break;
    case OnTap::StartSpecialStory: dispatchEvent(GameEvent::moveStoryScene); break;
    }
}

// Gives the player the tickets and the experience that the trip has earned, and shows them: the characters' bars of
// experience grow. A first tap fills them at once, and the next one leads on to the rewards for new levels.
void GoalEffect::showPopupGoalExp() {
    _scene->getIconTap()->hide();
    _earnings = sugoroku()->grantGoalRewards();  // saved in moveToNextStory(), when the player has seen everything
    _experiencePopup = make<CSPopupGoalExp>(_earnings);
    // Called last, when the bars are full: from now on, a tap leads on.
    _experiencePopup->onExpAnimFinish = [this] { waitForTap(OnTap::ShowRewards); };
    _scene->getPopupExp()->addChild(_experiencePopup);
    // Called first, when the popup has opened and the bars begin to grow: until they are full, a tap fills them.
    _experiencePopup->show([this] {
        _scene->getIconTap()->show();
        waitForTap(OnTap::FillBars);
    });
}

void GoalEffect::showPopupGoalLv() {
    if (_earnings.levelRewards.empty()) return moveToNextStory();
    _scene->getIconTap()->hide();
    _experiencePopup->hide([this] { openLevelRewards(); });
}

void GoalEffect::openLevelRewards() {
    auto* popup = make<CSPopupGoalLv>(_earnings.levelRewards);
    _scene->getPopupLv()->addChild(popup);
    popup->show([this] {
        _scene->getIconTap()->show();
        waitForTap(OnTap::Leave);
    });
}

// The arrival is over. If the town has no story to tell, a roulette chooses the party's next destination.
void GoalEffect::moveToNextStory() {
    stories()->arriveAtGoal();  // also saves what the trip has earned
    const bool hasSpecialStory = stories()->canStartGoalSPStory();
    if (hasSpecialStory)
        _scene->showSPEffect([this] { waitForTap(OnTap::StartSpecialStory); });
    else if (sugoroku()->canStartGoalStory())  // only if all six characters have made the trip
        dispatchEvent(GameEvent::moveStoryScene);
    else
        dispatchEvent(GameEvent::moveRouletteScene);
}
