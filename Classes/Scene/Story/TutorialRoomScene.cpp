#include "Csb/RoomScene/CSPopupRC01.h"
#include "DataModel/DAO/Transaction.h"
#include "Element/Room/RMGimmick.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Scene/Room/RoomScene.h"
#include "Scene/Shop/ShopScene.h"
#include "Scene/Story/TutorialBaseScene.h"
#include "SceneManager.h"
#include "engine/base/Frame.h"

using namespace engine;
using Phase = TutorialService::Phase;
using BtnTag = CSRoomScene::BtnTag;

// The tutorial's room, which is empty at first. The player buys a piece of furniture and places it. A visitor comes at
// once, and the player has to stroke the visitor. That ends the main tutorial.
class TutorialRoomScene : public TutorialBaseScene<RoomScene> {
public:
    TutorialRoomScene(StartType start, const MakeOverItemDTO& item)
        : TutorialBaseScene(start, item), _isPlacing(start == StartType::PlacementWithItem) {}

protected:
    void initUI() override {
        RoomScene::initUI();
        getDragLayer()->dragCancel();
        removeExits(getHud()->getCsb());
        need(getHud()->getCsb(), "placement_hint")->setVisible(false);  // the guide says what to do
        disableZoom();
        lockButtons();
        const bool hasVisitorLeft = tutorial()->getPhase() == Phase::MeetVisitor && !findVisitor();
        if (hasVisitorLeft) bringVisitor();  // the visit ended while the game was closed
    }
    void listenToPhaseEvents() override {
        listen(GameEvent::tutorialShop, [this] { unlockAndPointAt("//btn_shop"); });
        listen(GameEvent::tutorialMoveFurniture, [this] { showDrag(); });
        listen(GameEvent::tutorialVisitChara, [this] { pointAtVisitor(); });
        listen(GameEvent::tutorialRaiseLoveRate, [this] {
            if (!_closeUp) return finishTutorial();  // after a restart of the game, the close-up is not open
            _closeUp->getButtonWick("//btn_close")->unlock();
            pointAt(_closeUp->getButton("//btn_close"));
        });
    }
    void showTutorialPopup(bool isAlternative) override {
        lockButtons();
        TutorialBaseScene::showTutorialPopup(isAlternative);
    }

    void onTapMenuBtn(BtnTag button) override {
        if (button == BtnTag::Shop && tutorial()->proceedTutorial(Phase::OpenShop))
            moveToNextSceneWithSceneStackInfo(
                SceneStackInfo(SceneType::TutorialShop, TransitionPW::Type::White, ShopScene::ListType::Interior));
        if (button == BtnTag::Return && tutorial()->getPhase() == Phase::PlaceFurniture) finishPlacing();
    }

    // ---- The first piece of furniture ----
    void dragEnd(bool isPlaced) override {
        RoomScene::dragEnd(isPlaced);
        if (hand()) unlockAndPointAt("//btn_Return");
    }

    // ---- The first visitor ----
    CSPopupRC01* showCharaPopup(const VisitCharaDTO& visit) override {
        _closeUp = RoomScene::showCharaPopup(visit);
        _closeUp->isVisitorHere = {};  // else the popup would close when the visit ends
        _closeUp->onClosed = [this] { finishTutorial(); };
        showHand(_closeUp->getMainChara()->getCollision(), _closeUp->getGoalPopupBG())->playAnimation("04", true);
        return _closeUp;
    }
    void onFilledLove(CSPopupRC01* popup, const VisitCharaDTO& visit) override {
        removeHand();
        Transaction transaction;
        RoomScene::onFilledLove(popup, visit);
        const bool isProceeded = tutorial()->proceedTutorial(Phase::MeetVisitor);
        if (transaction.commit() == 0 && isProceeded) dispatchEvent(GameEvent::tutorialShowPopup, false);
    }

private:
    // In a magnified room, the hand could point at something outside of the screen.
    void disableZoom() { getRoom()->setZoomEnabled(false); }
    void lockButtons() {
        lockMenu();
        getHud()->lockButtons();
    }
    void unlockAndPointAt(const char* path) {
        ButtonWick* button = getHud()->getButtonWick(path);
        button->unlock();
        pointAt(button->getButton());
    }

    void showDrag() {
        game()->savePlayerData();
        if (!_isPlacing) return finishPlacing();  // the player has bought a wallpaper, which is on the wall already
        const auto pieces = getRoom()->getPieces();
        // If there is no furniture in the room, the player has bought a poster, which need not be dragged.
        if (pieces.empty()) return unlockAndPointAt("//btn_Return");
        auto* dragging = showHand(pieces.front(), getWrapNode());
        dragging->playDragAnimation(1, 1, {200, 0});
        dragging->showHoldIcon();
    }
    void finishPlacing() {
        removeHand();
        hideDeployMenu();
        disableZoom();
        bringVisitor();
        getRoom()->setCharaTouchEnabled(false);
        constexpr float pause = 1;  // the player should see the visitor come before the guide speaks of them
        scheduleOnce(this, "guide", pause, [this] {
            const bool isProceeded = tutorial()->proceedTutorial(Phase::PlaceFurniture);
            if (isProceeded) dispatchEvent(GameEvent::tutorialShowPopup, false);
        });
    }
    void bringVisitor() {
        rooms()->updateTutorialVisitPlan();
        updateFurnitureAndVisitors();
    }
    RMGimmickChara* findVisitor() const {
        for (RMGimmick* piece : getRoom()->getPieces())
            if (!piece->getCharas().empty()) return piece->getCharas().front();
        return nullptr;
    }
    void pointAtVisitor() {
        getRoom()->setCharaTouchEnabled(true);
        if (RMGimmickChara* visitor = findVisitor()) {
            pointAt(visitor->getCollision(), getWrapNode());
            return;
        }
        // The player has bought a wallpaper or a poster instead of furniture. Visitors only come for furniture, so the
        // tutorial ends here.
        const bool isProceeded = tutorial()->proceedTutorial(Phase::MeetVisitor);
        if (isProceeded) finishTutorial();
    }
    void finishTutorial() {
        if (!showCollaboPopupAfterTutorial()) moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::LoginBonus));
    }

    bool _isPlacing;                  // the player has just bought an item, and has to place it
    CSPopupRC01* _closeUp = nullptr;  // the popup in which the player strokes the visitor
};

static const SceneManager::Builder room(SceneType::TutorialRoom, {.parameters = 1}, [](const SceneStackInfo& entry) {
    RoomScene::prepareVisits(entry.get<RoomScene::StartType>(0));
    return make<TutorialRoomScene>(entry.get<RoomScene::StartType>(0), entry.get<MakeOverItemDTO>(1));
});
