#pragma once
#include "Csb/Common/Album/CSCommonShareAlert.h"
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/RoomScene/CSPopupRCName.h"
#include "Module/UI/BasePopup.h"
#include "engine/draw/Particles.h"

// The base of the popups that show a room's visitor from close by. The player can stroke the visitor, send the visitor
// away, or share a picture.
class CSPopupRC : public BasePopup {
public:
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void hide(std::function<void()> hidden = {}) override;
    std::function<void()> onClosed;       // by a tap, or because the visitor has left
    std::function<bool()> isVisitorHere;  // false closes the popup

    // Taps and strokes are disabled during animations.
    void setTapEnabled(bool enabled);
    BaseChara* getMainChara() const { return _figure; }  // the visitor
    engine::Node* getGoalPopupBG() const { return engine::need(getCsb(), "Goal_popup_BG"); }

protected:
    CSPopupRC(std::string file, int roomId) : BasePopup(std::move(file)), _roomId(roomId) {}
    void addBtnEvent() override;
    void addCloseButton();
    void addDisableableButton(const char* path, std::function<void()> onTapped);

    void setVisitorFigure(BaseChara* figure);
    CSPopupRCName* addNamePlate();
    // The node behind the visitor.
    engine::Node* getStage() const { return engine::need(getCsb(), "Goal_popup_BG/collision"); }

    virtual void onStroked() { playStrokeAnimation(); }
    // True if the visitor goes on smiling after a stroke.
    virtual bool isFilledWithLove() const { return false; }
    void playStrokeAnimation();
    void disableStroking();
    virtual void onTapKickOut() { kickOut(); }
    virtual void kickOut() = 0;
    void playFarewell();  // then closes the popup

private:
    void onTouchStage(engine::Widget* stage, engine::TouchPhase phase);
    void followFinger(engine::Vec2 finger);
    void beginStroking(engine::Vec2 finger);
    engine::Particles* addSparkles(engine::Vec2 finger);
    void removeFingerSparkles();
    void closeIfVisitorHasLeft();
    void addSparks(engine::Vec2 finger);
    void onStrokeMoved(engine::Vec2 finger);
    void trackStroke(bool isToTheRight);
    void beginNextStroke();
    void playSmile();
    void onSmileEnded();
    void closeBehindCurtain();
    void share(CSCommonShareAlert::kShareType network);
    void askToPost(class CSPopupShare* sharing, CSCommonShareAlert::kShareType network);

    int _roomId;
    BaseChara* _figure = nullptr;
    engine::Particles* _fingerSparkles = nullptr;  // null while no finger is down
    engine::RefPtr<engine::Touch> _finger;         // the one that came down last
    engine::Vec2 _lastPlace;                       // where this finger's current move began
    bool _isTapEnabled = true;
    bool _isLeaving = false;
    bool _isStroked = false;                             // the visitor reacts to a stroke, and ignores further strokes
    bool _hasMovedRight = false, _hasMovedLeft = false;  // in the current stroke
};
