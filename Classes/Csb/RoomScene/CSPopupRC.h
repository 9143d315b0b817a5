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
    std::function<void()> onClosed;       // called whether the player has closed the popup or the visitor has left
    std::function<bool()> isVisitorHere;  // the popup closes when this returns false: visitors also leave by themselves

    void setTapEnabled(bool enabled);  // switches all buttons and stroking, during animations
    BaseChara* getMainChara() const { return _figure; }
    engine::Node* getGoalPopupBG() const { return engine::need(getCsb(), "Goal_popup_BG"); }

protected:
    CSPopupRC(std::string file, int roomId) : BasePopup(std::move(file)), _roomId(roomId) {}
    void addBtnEvent() override;
    void addCloseButton();
    // Adds a button that works only while taps are enabled by setTapEnabled().
    void addGuardedButton(const char* path, std::function<void()> tapped);

    void setVisitorFigure(BaseChara* figure);
    CSPopupRCName* addNamePlate();
    engine::Node* getStage() const { return engine::need(getCsb(), "Goal_popup_BG/collision"); }

    virtual void onStroked() { playStrokeAnimation(); }  // called each time the finger has moved right and left
    virtual bool isFilledWithLove() const { return false; }
    void playStrokeAnimation();                 // makes the visitor smile
    void disableStroking();                     // works even while the finger is down
    virtual void onTapKickOut() { kickOut(); }  // called by the button "send away"
    virtual void kickOut() = 0;                 // makes the visitor leave the room
    void playFarewell();                        // hides the visitor behind a curtain, then closes the popup

private:
    void onTouchStage(engine::Widget* stage, engine::TouchPhase phase);
    void followFinger(engine::Vec2 finger);
    engine::Particles* addSparkles(engine::Vec2 finger);
    void stopTrail();  // removes the sparkles that follow the finger
    void closeIfVisitorHasLeft();
    void addSparks(engine::Vec2 finger);
    void onStrokeMoved(engine::Vec2 finger);  // called when the finger has moved while stroking
    void countMove(bool isToTheRight);        // calls onStroked() when the finger has moved in both directions
    void beginNextStroke();
    void playSmile();
    void onSmileEnded();
    void closeBehindCurtain();
    void share(CSCommonShareAlert::kShareType network);  // lets the player post a picture of the screen
    void askToPost(class CSPopupShare* sharing, CSCommonShareAlert::kShareType network);

    int _roomId;
    BaseChara* _figure = nullptr;
    engine::Particles* _trail = nullptr;  // follows the finger; null while nobody strokes
    engine::Vec2 _touchStart, _lastFinger;
    bool _isTapEnabled = true;
    bool _isStroked = false;  // while the visitor reacts to a stroke, no other one counts
    bool _hasMovedRight = false, _hasMovedLeft = false;
};
