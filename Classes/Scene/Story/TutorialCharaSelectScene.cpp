#include "GameEvents.h"
#include "GameManager.h"
#include "Scene/Party/CharaSelectScene.h"
#include "Scene/Story/TutorialBaseScene.h"
#include "SceneManager.h"

using namespace engine;

// The tutorial's party screen: the player has to change the party's order once before going on.
class TutorialCharaSelectScene : public TutorialBaseScene<CharaSelectScene> {
protected:
    void initUI() override {
        CharaSelectScene::initUI();
        for (const char* button : {"//btn_clothes", "//btn_pause", "//btn_decision", "//btn_AR"})
            getSelection()->getButtonWick(button)->lock();
        removeExits(getSelection()->getCsb());
    }
    void listenToPhaseEvents() override {
        listen(GameEvent::tutorialShowHand, [this] { showDrag(); });
        listen(GameEvent::changeSelectedChara, [this] { showDecision(); });
    }
    void onTapReturn(bool) override {
        getSelection()->updateCharaOrder();
        tutorial()->proceedTutorial(TutorialPhase::CharaSelect);  // also stores the party's new order
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::TutorialSugoroku, TransitionPW::Type::Cut));
    }

private:
    void showDrag() {
        const auto& panels = getSelection()->getParty()->getPanels();
        if (panels.empty()) return;
        const Vec2 distance = panels.front()->position() - panels.back()->position();
        showHand(panels.back(), panels.back()->parent(), {})->playDragAnimation(1, 0, distance);
    }
    // Called when the player has dropped a card.
    void showDecision() {
        if (!hand() || _isDone || !getSelection()->getParty()->isReordered()) return;
        _isDone = true;
        getSelection()->getButtonWick("//btn_decision")->unlock();
        pointAt(getSelection()->getButton("//btn_decision"));
    }

    bool _isDone = false;  // the player has changed the order
};

static const SceneManager::Builder selection(SceneType::TutorialCharaSelect, {},
                                             [](const SceneStackInfo&) { return make<TutorialCharaSelectScene>(); });
