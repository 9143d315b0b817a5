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
    void listenToSteps() override {
        listen(GameEvent::tutorialShowHand, [this] { showDrag(); });
        listen(GameEvent::changeSelectedChara, [this] { showDecision(); });
    }
    void onTapReturn(bool) override {
        getSelection()->updateCharaOrder();
        tutorial()->proceedTutorial(TutorialPhase::CharaSelect);  // which saves the order, too
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::TutorialSugoroku, TransitionPW::Type::Cut));
    }

private:
    // Shows the hand dragging the last card to the first place.
    void showDrag() {
        const auto& panels = getSelection()->getParty()->getPanels();
        if (panels.empty()) return;
        const Vec2 way = panels.front()->position() - panels.back()->position();
        showHand(panels.back(), panels.back()->parent(), {})->playDragAnimation(1, 0, way);
    }
    void showDecision() {
        if (!hand() || _hasMoved || !getSelection()->getParty()->isReordered()) return;
        _hasMoved = true;
        getSelection()->getButtonWick("//btn_decision")->unlock();
        pointAt(getSelection()->getButton("//btn_decision"));
    }

    bool _hasMoved = false;
};

static const SceneManager::Builder selection(SceneType::TutorialCharaSelect, {},
                                             [](const SceneStackInfo&) { return make<TutorialCharaSelectScene>(); });
