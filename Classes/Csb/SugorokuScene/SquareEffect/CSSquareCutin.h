#pragma once
#include "DataModel/Board/MysterySquareEntity.h"
#include "DataModel/Board/SquareReport.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Board/Squares.h"
#include "Service/Shop/Balance.h"
#include <optional>

class OutlineGuideChara;

// What a square gave: a speech balloon with a text and an icon, for some types also a large picture or the party's
// leader. The next touch closes it.
class CSSquareCutin : public BaseCsb {
public:
    enum class SquareType {
        Lucky,
        LuckyDrawn,  // like Lucky, with a large picture
        Dice,
        Mystery,
        CharaMystery,  // like Mystery, with a large picture
        EventVideo,    // offers a reward for watching a video
        VideoFailed,
        Event,
        EventItemDrawn,  // like Event, but for a random number of event items, and with a large picture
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

    // ---- The offer of a reward for watching a video: it stays until the player has decided ----
    void updateEventVideoUI(const SquareReport& offer);
    std::function<void()> onVideoFailed;  // may show another ad instead
    void lockPlayVideoAdBtn();
    void updateVideoFailedUI();
    // `kind`: the reward; "I" means event items. `baseItems`: how many of them, without bonuses.
    void updateVideoFailedUI(int baseItems, const std::string& kind);

private:
    void addPicture();
    void showLeader();
    void initIcon();
    void closeOnTouch();

    SquareType _type;
    int _eventId, _videoTaps = 0;
    SimpleCsb *_balloon = nullptr, *_picture = nullptr, *_background = nullptr;
    OutlineGuideChara* _leader = nullptr;
    // While this exists, the header shows the amounts without the prize.
    std::optional<FrozenCounts> _frozenCounts{std::in_place};
};
