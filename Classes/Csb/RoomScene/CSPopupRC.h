#pragma once
#include "Csb/Common/Album/CSCommonShareAlert.h"
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/RoomScene/CSPopupRCName.h"
#include "Module/UI/BasePopup.h"
#include "engine/draw/Particles.h"

// The base of the popups ("RC") that show a room's visitor from close by. The player can stroke the visitor, send the
// visitor away, or share a picture.
class CSPopupRC : public BasePopup {
public:
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void hide(std::function<void()> hidden = {}) override;
    std::function<void()> onClosed;  // called when the popup has closed, by a tap or because the visitor has left
    // Returns whether the visitor is still in the room. When isVisitorHere() returns false, the popup closes.
    std::function<bool()> isVisitorHere;

    // Enables or disables all buttons and the stroking of the visitor. They are disabled during animations.
    void setTapEnabled(bool enabled);
    BaseChara* getMainChara() const { return _figure; }  // returns the visitor's figure
    // Returns the popup's window.
    engine::Node* getGoalPopupBG() const { return engine::need(getCsb(), "Goal_popup_BG"); }

protected:
    CSPopupRC(std::string file, int roomId) : BasePopup(std::move(file)), _roomId(roomId) {}
    void addBtnEvent() override;
    void addCloseButton();
    // Makes this button of the layout call `onTapped`. setTapEnabled(false) disables the button.
    void addDisableableButton(const char* path, std::function<void()> onTapped);

    void setVisitorFigure(BaseChara* figure);  // shows this figure as the visitor
    CSPopupRCName* addNamePlate();             // adds the plate with the visitor's name
    // Returns the node behind the visitor.
    engine::Node* getStage() const { return engine::need(getCsb(), "Goal_popup_BG/collision"); }

    // Called for each stroke. A stroke is a move to the right and a move to the left.
    virtual void onStroked() { playStrokeAnimation(); }
    // Returns whether the player has filled all hearts of the visitor, who then goes on smiling.
    virtual bool isFilledWithLove() const { return false; }
    void playStrokeAnimation();  // makes the visitor smile
    void disableStroking();
    virtual void onTapKickOut() { kickOut(); }  // called for the button that sends the visitor away
    virtual void kickOut() = 0;                 // makes the visitor leave the room
    void playFarewell();                        // hides the visitor behind a curtain, then closes the popup

private:
    // Follows the finger, which strokes the visitor.
    void onTouchStage(engine::Widget* stage, engine::TouchPhase phase);
    void followFinger(engine::Vec2 finger);               // moves the sparkles, and strokes the visitor
    void beginStroking(engine::Vec2 finger);              // adds the sparkles that follow the finger
    engine::Particles* addSparkles(engine::Vec2 finger);  // adds sparkles above the finger, and returns them
    void removeFingerSparkles();                          // removes the sparkles that follow the finger
    void closeIfVisitorHasLeft();         // closes the popup if the visitor has left, but not while taps are disabled
    void addSparks(engine::Vec2 finger);  // adds sparks that fly for a moment
    void onStrokeMoved(engine::Vec2 finger);  // called when the finger has moved while it was down
    void trackStroke(bool isToTheRight);      // called for each move; calls onStroked() after moves in both directions
    void beginNextStroke();                   // the next moves of the finger count as a new stroke
    void playSmile();                         // makes the visitor smile and blush
    void onSmileEnded();                      // repeats the smile while the visitor is happy
    void closeBehindCurtain();                // hides the visitor behind a curtain, and closes the popup
    void share(CSCommonShareAlert::kShareType network);  // takes a picture of the screen, which the player can post
    void askToPost(class CSPopupShare* sharing, CSCommonShareAlert::kShareType network);

    int _roomId;
    BaseChara* _figure = nullptr;
    engine::Particles* _fingerSparkles = nullptr;  // the sparkles that follow the finger; null while no finger is down
    engine::RefPtr<engine::Touch> _finger;         // the finger that strokes the visitor: the one that came down last
    engine::Vec2 _lastPlace;                       // where this finger's current move began
    bool _isTapEnabled = true;
    bool _isLeaving = false;  // true when the player has sent the visitor away
    bool _isStroked = false;  // true while the visitor reacts to a stroke, and ignores others
    bool _hasMovedRight = false, _hasMovedLeft = false;  // the moves of the current stroke
};
