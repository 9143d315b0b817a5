#pragma once
#include "Csb/Common/Album/CSCommonShareAlert.h"
#include "Csb/Common/Party/BaseChara.h"
#include "Csb/RoomScene/CSPopupRCName.h"
#include "Module/UI/BasePopup.h"
#include "engine/draw/Particles.h"

// A visitor of the room, seen from near. The player strokes her, sends her away, or shows her to friends.
class CSPopupRC : public BasePopup {
public:
    bool init() override;
    void hide(std::function<void()> hidden = {}) override;
    std::function<void()> onClosed;  // however it came to that

    void setTapEnabled(bool enabled) { _isTapEnabled = enabled; }
    BaseChara* getMainChara() const { return _figure; }
    engine::Node* getGoalPopupBG() const { return engine::need(getCsb(), "Goal_popup_BG"); }

protected:
    CSPopupRC(std::string file, int roomId) : BasePopup(std::move(file)), _roomId(roomId) {}
    enum Key { CloseKey, ExpelKey, FacebookKey, TwitterKey, LineKey, ARKey };
    void addBtnEvent() override;
    void addCloseButton();
    void addGuardedButton(Key key, const char* path, std::function<void()> tapped);  // deaf while taps are off

    void setFigure(BaseChara* figure);
    CSPopupRCName* addNamePlate();
    engine::Node* getStage() const { return engine::need(getCsb(), "Goal_popup_BG/collision"); }

    virtual void onStroked() { playStrokeAnimation(); }  // once to either side
    virtual bool isFilledWithLove() const { return false; }
    void playStrokeAnimation();
    void endStroking();  // for good, also under a finger that is still there
    virtual void kickOut() = 0;
    void leave();  // she goes, behind a curtain, and the popup with her

private:
    void onTouchStage(engine::Widget* stage, engine::TouchPhase phase);
    engine::Particles* addTrail(engine::Vec2 finger);
    void endTouch();
    void stroke(engine::Vec2 from, engine::Vec2 to);
    void smile();
    void share(CSCommonShareAlert::kShareType network);

    int _roomId;
    BaseChara* _figure = nullptr;
    engine::Particles* _trail = nullptr;
    engine::Vec2 _last;
    bool _isTapEnabled = true, _isStroked = false, _isRight = false, _isLeft = false;
};
