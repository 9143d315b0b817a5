#include "GameEvents.h"
#include "Scene/Board/SugorokuScene.h"
#include "Scene/Room/RoomScene.h"
#include "Scene/Story/TutorialBaseScene.h"
#include "SceneManager.h"
#include "Service/Board/SugorokuService.h"

using namespace engine;
using Phase = TutorialService::Phase;

// The tutorial's board. The player opens the map, throws the die, walks one square, and goes home. Only the button for
// the next of these steps works.
class TutorialSugorokuScene : public TutorialBaseScene<SugorokuScene> {
protected:
    void initUI() override {
        if (tutorial()->getPhase() == Phase::OpenMap) tutorial()->goToFirstSquare();
        SugorokuScene::initUI();
        hud()->onTapMapDetailed = [this] { leave(Phase::OpenMap, SceneStackInfo(SceneType::TutorialMapDetailed)); };
        hud()->onTapHome = [this] {
            leave(Phase::GoHome,
                  SceneStackInfo(SceneType::TutorialRoom, TransitionPW::Type::Cut, RoomScene::StartType::Ordinary));
        };
        lockMenu();
        removeExits(hud()->getCsb());
        updateButtons();
    }
    void listenToPhaseEvents() override {
        listen(GameEvent::tutorialConfirmMapPrepare, [this] { pointAt(button("//btn_remainingpsd")); });
        listen(GameEvent::tutorialDecideDest, [this] { pointAt(button("//btn_Dise_01"), hud()); });
        listen(GameEvent::tutorialWalk, [this] { walk(); });
        listen(GameEvent::tutorialEarnMoney, [this] { pointAt(button("//btn_home")); });
    }
    void showTutorialPopup(bool isAlternative) override {
        updateButtons();
        TutorialBaseScene::showTutorialPopup(isAlternative);
    }

    // ---- The first throw: whatever it shows, the party walks one square ----
    void onTapThrowDice() override {
        if (!hand()) return;
        SugorokuScene::onTapThrowDice();
        if (!dice()) return;
        hand()->setVisible(false);
        CSBtnCancel* cancel = dice()->getBtnCancel();
        cancel->onTap = [this, cancelled = cancel->onTap] {
            cancelled();
            hand()->setVisible(true);
        };
    }
    void startMoveCaravan(int steps, Start start) override {
        if (tutorial()->getPhase() != Phase::ThrowDice) return SugorokuScene::startMoveCaravan(steps, start);
        game()->setIsPreventingSave(false);  // the turn is not over, but the tutorial's progress must be stored
        tutorial()->proceedTutorial(Phase::ThrowDice);
        removeHand();
        dispatchEvent(GameEvent::tutorialShowPopup, steps == 1);  // if the die shows a 1, the guide has another text
    }
    void endTurn() override {
        const bool hasWalked = tutorial()->proceedTutorial(Phase::Walk);  // must come first: endTurn() stores this, too
        SugorokuScene::endTurn();
        if (hasWalked) dispatchEvent(GameEvent::tutorialShowPopup, false);
    }

private:
    Button* button(const char* path) const { return hud()->getButton(path); }

    void updateButtons() {
        constexpr std::pair<const char*, Phase> steps[] = {
            {"//btn_remainingpsd", Phase::OpenMap}, {"//btn_Dise_01", Phase::ThrowDice}, {"//btn_home", Phase::GoHome}};
        for (auto [path, phase] : steps) hud()->getButtonWick(path)->setUnlocked(tutorial()->getPhase() == phase);
        // Locked buttons are transparent. But the player must still be able to read the distance on this one, so it
        // only becomes darker.
        if (Button* distance = button("//btn_remainingpsd"); !distance->isEnabled()) {
            constexpr Color grey{190, 190, 190};
            distance->setOpacity(255);
            distance->setColor(grey);
        }
    }
    // The party walks one step, whatever the die shows. The trip's step count already includes the die's number, so
    // countFirstStep() corrects it to 1. Otherwise, the board would not take this for the trip's first throw, on which
    // the player chooses a direction.
    void walk() {
        tutorial()->countFirstStep();
        SugorokuScene::startMoveCaravan(1);
    }
    void leave(Phase from, const SceneStackInfo& next) {
        if (isBetweenTurns() && tutorial()->proceedTutorial(from)) moveToNextSceneWithSceneStackInfo(next);
    }
};

static const SceneManager::Builder board(SceneType::TutorialSugoroku, {.isLarge = true}, [](const SceneStackInfo&) {
    sugoroku()->enterBoard(0);
    return BoardScene::build<TutorialSugorokuScene>();
});
