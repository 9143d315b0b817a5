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

// The tutorial's room, which starts empty. The player buys a piece of furniture and places it; a visitor comes at once
// and has to be stroked. That ends the main tutorial.
class TutorialRoomScene : public TutorialBaseScene<RoomScene> {
public:
    TutorialRoomScene(StartType start, const MakeOverItemDTO& item)
        : TutorialBaseScene(start, item), _isPlacing(start == StartType::PlacementWithItem) {}

protected:
    void initUI() override {
        RoomScene::initUI();
        getDragLayer()->dragCancel();
        removeExits(getHud()->getCsb());
        need(getHud()->getCsb(), "placement_hint")->setVisible(false);  // the guide tells what to do
        keepRoomWhole();
        lockButtons();
        // She may have left while the game was closed.
        if (tutorial()->getPhase() == Phase::MeetVisitor && !findVisitor()) bringVisitor();
    }
    void listenToSteps() override {
        listen(GameEvent::tutorialShop, [this] { open("//btn_shop"); });
        listen(GameEvent::tutorialMoveFurniture, [this] { showDrag(); });
        listen(GameEvent::tutorialVisitChara, [this] { pointAtVisitor(); });
        listen(GameEvent::tutorialRaiseLoveRate, [this] {
            if (!_closeUp) return finishTutorial();  // the visitor was stroked before the game was killed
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
        if (hand()) open("//btn_Return");
    }

    // ---- The first visitor ----
    CSPopupRC01* showCharaPopup(const VisitCharaDTO& visit) override {
        _closeUp = RoomScene::showCharaPopup(visit);
        _closeUp->isVisitorHere = {};  // she waits, however long the player has been away
        _closeUp->onClosed = [this] { finishTutorial(); };
        showHand(_closeUp->getMainChara()->getCollision(), _closeUp->getGoalPopupBG())->playAnimation("04", true);
        return _closeUp;
    }
    void onFilledLove(CSPopupRC01* popup, const VisitCharaDTO& visit) override {
        removeHand();
        Transaction together;
        RoomScene::onFilledLove(popup, visit);
        const bool isProceeded = tutorial()->proceedTutorial(Phase::MeetVisitor);
        if (together.commit() == 0 && isProceeded) dispatchEvent(GameEvent::tutorialShowPopup, false);
    }

private:
    // Zoomed in, the room could hide what the hand points at.
    void keepRoomWhole() { getRoom()->setZoomEnabled(false); }
    void lockButtons() {
        lockMenu();
        getHud()->lockButtons();
    }
    void open(const char* path) {
        ButtonWick* button = getHud()->getButtonWick(path);
        button->unlock();
        pointAt(button->getButton());
    }

    void showDrag() {
        game()->savePlayerData();
        if (!_isPlacing) return finishPlacing();  // a wallpaper needs no dragging
        const auto pieces = getRoom()->getPieces();
        if (pieces.empty()) return open("//btn_Return");  // nor does a poster
        auto* dragging = showHand(pieces.front(), getWrapNode());
        dragging->playDragAnimation(1, 1, {200, 0});
        dragging->showHoldIcon();
    }
    void finishPlacing() {
        removeHand();
        hideDeployMenu();
        keepRoomWhole();
        bringVisitor();
        getRoom()->setCharaTouchEnabled(false);
        constexpr float arrival = 1;  // the player sees her come before the guide speaks of it
        scheduleOnce(this, "guide", arrival, [this] {
            if (tutorial()->proceedTutorial(Phase::PlaceFurniture)) dispatchEvent(GameEvent::tutorialShowPopup, false);
        });
    }
    void bringVisitor() {
        rooms()->updateTutorialVisitPlan();
        updateRoom();
    }
    RMGimmickChara* findVisitor() const {
        for (RMGimmick* piece : getRoom()->getPieces())
            if (!piece->getCharas().empty()) return piece->getCharas().front();
        return nullptr;
    }
    void pointAtVisitor() {
        getRoom()->setCharaTouchEnabled(true);
        if (auto* visitor = findVisitor()) {
            pointAt(visitor->getCollision(), getWrapNode());
            return;
        }
        // Without furniture no visitor comes, so the tutorial ends here.
        if (tutorial()->proceedTutorial(Phase::MeetVisitor)) finishTutorial();
    }
    void finishTutorial() {
        if (!showCollaboPopupAfterTutorial()) moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::LoginBonus));
    }

    bool _isPlacing;
    CSPopupRC01* _closeUp = nullptr;
};

static const SceneManager::Builder room(SceneType::TutorialRoom, {.parameters = 1}, [](const SceneStackInfo& entry) {
    RoomScene::receiveVisitors(entry.get<RoomScene::StartType>(0));
    return make<TutorialRoomScene>(entry.get<RoomScene::StartType>(0), entry.get<MakeOverItemDTO>(1));
});
