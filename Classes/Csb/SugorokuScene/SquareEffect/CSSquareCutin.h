#pragma once
#include "DataModel/Board/MysterySquareEntity.h"
#include "DataModel/Board/SquareReport.h"
#include "Element/Sugoroku/GimmickGID.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

class OutlineGuideChara;

// Tells what a square has brought: a balloon with a text and an icon, for some a large picture, and for some the
// party's leader who says it. The next touch closes it, and the board may go on.
class CSSquareCutin : public BaseCsb {
public:
    enum class SquareType {
        Lucky,
        LuckyDrawn,
        Dice,
        Mystery,
        CharaMystery,
        EventVideo,
        VideoFailed,
        Event,
        EventItemDrawn,
        DungeonMiddleBoss,
        DungeonLargeBoss
    };

    explicit CSSquareCutin(SquareType type, int eventId = 0)
        : BaseCsb("eve_cutin.csb"), _type(type), _eventId(eventId) {}
    bool init() override;

    std::function<void()> onHide;
    void show();
    void hide();

    void updateUI(const SquareReport& report);
    void updateMysteryUI(const MysterySquareEntity& effect, GimmickGID square);

    // ---- The offer of a video: it stays until the player has decided ----
    void updateEventVideoUI(const SquareReport& offer);
    std::function<void()> onVideoFailed;  // none can be had; something else may take its place
    void lockPlayVideoAdBtn();
    void updateVideoFailedUI();
    void updateVideoFailedUI(int base, const std::string& kind);

private:
    enum Key { PlayVideo, Cancel };

    void initIcon();
    void closeOnTouch();

    SquareType _type;
    int _eventId, _videoTries = 0;
    SimpleCsb *_comment = nullptr, *_picture = nullptr, *_background = nullptr;
    OutlineGuideChara* _leader = nullptr;
};
