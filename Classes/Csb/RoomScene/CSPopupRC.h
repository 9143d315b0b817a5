#pragma once
#include "Csb/Common/Album/CSCommonShareAlert.h"
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/RoomScene/CSPopupRCName.h"
#include "Module/UI/BasePopup.h"
#include "engine/draw/Particles.h"

// The base of the close-up popups of a room's visitor. The player strokes her, sends her away, or shares a picture of
// her.
class CSPopupRC : public BasePopup {
public:
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void hide(std::function<void()> hidden = {}) override;
    std::function<void()> onClosed;       // called however the popup was closed
    std::function<bool()> isVisitorHere;  // when she leaves of her own accord, the popup closes

    void setTapEnabled(bool enabled);
    BaseChara* getMainChara() const { return _figure; }
    engine::Node* getGoalPopupBG() const { return engine::need(getCsb(), "Goal_popup_BG"); }

protected:
    CSPopupRC(std::string file, int roomId) : BasePopup(std::move(file)), _roomId(roomId) {}
    void addBtnEvent() override;
    void addCloseButton();
    // Ignores taps while they are disabled.
    void addGuardedButton(const char* path, std::function<void()> tapped);

    void setFigure(BaseChara* figure);
    CSPopupRCName* addNamePlate();
    engine::Node* getStage() const { return engine::need(getCsb(), "Goal_popup_BG/collision"); }

    virtual void onStroked() { playStrokeAnimation(); }  // called for each stroke to and fro
    virtual bool isFilledWithLove() const { return false; }
    void playStrokeAnimation();
    void endStroking();  // disables stroking, even under a finger that is still down
    virtual void onTapKickOut() { kickOut(); }
    virtual void kickOut() = 0;
    void playFarewell();  // the visitor leaves behind a curtain, and the popup closes

private:
    void onTouchStage(engine::Widget* stage, engine::TouchPhase phase);
    engine::Particles* addTrail(engine::Vec2 finger);
    void endTouch();
    void closeIfSheHasLeft();
    void stroke(engine::Vec2 to);
    void smile();
    void share(CSCommonShareAlert::kShareType network);

    int _roomId;
    BaseChara* _figure = nullptr;
    engine::Particles* _trail = nullptr;
    engine::Vec2 _start, _last;
    bool _isTapEnabled = true, _isStroked = false, _isRight = false, _isLeft = false;
};
