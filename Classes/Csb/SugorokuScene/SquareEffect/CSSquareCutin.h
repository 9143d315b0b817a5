#pragma once
#include "DataModel/Board/MysterySquareEntity.h"
#include "DataModel/Board/SquareReport.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Board/Squares.h"
#include "Service/Shop/Balance.h"
#include <optional>

class OutlineGuideChara;

// Shows what a square gave: a speech balloon with a text and an icon. Some types also show a large picture or the
// party's leader. The next touch closes the balloon, and the party can travel on.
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

    std::function<void()> onHide;  // called when the balloon has closed, and the party can travel on
    void show();                   // opens the balloon
    void hide();                   // closes the balloon, and then calls onHide

    void updateUI(const SquareReport& report);  // sets the text and the picture
    // Sets the text and the picture for the effect of a mystery square. The icon shows the leader for whom this kind of
    // square works, or a question mark if it works for all leaders.
    void updateMysteryUI(const MysterySquareEntity& effect, GimmickGID square);

    // ---- The offer of a reward for watching a video: it stays until the player has decided ----
    void updateEventVideoUI(const SquareReport& offer);  // shows the offer, with buttons to accept or refuse
    // Called when no video could be played; the scene may then show another kind of ad.
    std::function<void()> onVideoFailed;
    void lockPlayVideoAdBtn();   // locks the button that plays the video
    void updateVideoFailedUI();  // makes the leader say that no video could be played
    // Says that an event's video could not be played. `kind`: the reward for the video; "I" means event items.
    // `baseItems`: how many event items the reward would have been, without bonuses.
    void updateVideoFailedUI(int baseItems, const std::string& kind);

private:
    void addPicture();    // adds the large picture, which is hidden at first
    void showLeader();    // lets the party's leader appear and speak
    void initIcon();      // shows the balloon's icon for this type of square
    void closeOnTouch();  // makes the next touch close the balloon

    SquareType _type;
    int _eventId, _videoTaps = 0;
    SimpleCsb *_balloon = nullptr, *_picture = nullptr, *_background = nullptr;
    OutlineGuideChara* _leader = nullptr;
    // While this exists, the header's counts do not include the prize yet.
    std::optional<FrozenCounts> _frozenCounts{std::in_place};
};
