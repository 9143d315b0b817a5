#pragma once
#include "Csb/Common/Album/CSCommonShareAlert.h"
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/RoomScene/CSPopupRCName.h"
#include "Module/UI/BasePopup.h"
#include "engine/draw/Particles.h"

// The base of the popups that show a room's visitor from close by. There the player can stroke the visitor, send them
// away, or share a picture of them.
class CSPopupRC : public BasePopup {
public:
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void hide(std::function<void()> hidden = {}) override;
    std::function<void()> onClosed;       // called however the popup was closed
    std::function<bool()> isVisitorHere;  // a visitor can also leave by themselves; the popup then closes

    void setTapEnabled(bool enabled);
    BaseChara* getMainChara() const { return _figure; }
    engine::Node* getGoalPopupBG() const { return engine::need(getCsb(), "Goal_popup_BG"); }

protected:
    CSPopupRC(std::string file, int roomId) : BasePopup(std::move(file)), _roomId(roomId) {}
    void addBtnEvent() override;
    void addCloseButton();
    // The button ignores taps after setTapEnabled(false).
    void addGuardedButton(const char* path, std::function<void()> tapped);

    void setFigure(BaseChara* figure);
    CSPopupRCName* addNamePlate();
    engine::Node* getStage() const { return engine::need(getCsb(), "Goal_popup_BG/collision"); }

    virtual void onStroked() { playStrokeAnimation(); }  // called each time the finger has moved to and fro
    virtual bool isFilledWithLove() const { return false; }
    void playStrokeAnimation();
    void endStroking();  // disables stroking, even under a finger that is still down
    virtual void onTapKickOut() { kickOut(); }
    virtual void kickOut() = 0;
    void playFarewell();  // a curtain hides how the visitor leaves; then the popup closes

private:
    void onTouchStage(engine::Widget* stage, engine::TouchPhase phase);
    engine::Particles* addTrail(engine::Vec2 finger);
    void endTouch();
    void closeIfVisitorHasLeft();
    void stroke(engine::Vec2 finger);
    void smile();
    void drawCurtain();
    void share(CSCommonShareAlert::kShareType network);

    int _roomId;
    BaseChara* _figure = nullptr;
    engine::Particles* _trail = nullptr;
    engine::Vec2 _touchStart, _lastFinger;
    bool _isTapEnabled = true;
    bool _isStroked = false;  // since the last stroke that counted, until the visitor has reacted
    bool _hasMovedRight = false, _hasMovedLeft = false;
};
