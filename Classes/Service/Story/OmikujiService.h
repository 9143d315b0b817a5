#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Story/OmikujiStoryDetailEntity.h"
#include "Service/Story/StoryReward.h"
#include "Service/Story/StoryService.h"

// The fortune slips of a town: some opening lines, a draw of one slip from three, the lines for that slip, and the
// reward. The StoryInvokeService says which town.
class OmikujiService : public StoryService<OmikujiStoryDetailEntity> {
public:
    enum class Phase { BeforeDraw = 0, AfterDraw, Over };
    enum class OmikujiType { None = 0, Small, Middle, Great };

    void setSlip(OmikujiType slip) { _wanted = slip; }  // gives this one instead of drawing
    void loadStoryData() override;
    // The drawn slip, followed by the other two. The first call draws, and gives the reward at once, so that nobody who
    // leaves the game now has drawn in vain; later calls return the same.
    const std::vector<OmikujiType>& genRandomTypeList();
    void loadStoryDataAfterDraw();
    StoryReward tellReward();  // what the draw has brought; ends the story

    // ---- What comes after the current line ----
    bool shouldShowOmikuji() const { return isAtEndOf(Phase::BeforeDraw); }
    bool shouldShowReward() const { return isAtEndOf(Phase::AfterDraw); }
    bool isStoryFinished() const override { return isAtEndOf(Phase::Over); }

    Phase getPhase() const { return _phase; }
    const DestinationEntity& getDestination() const { return _destination; }  // holds the three rewards
    StoryReward getRewardValue() const;

private:
    bool isAtEndOf(Phase phase) const { return _phase == phase && isLastSeqInCurrPhase(); }
    void begin(int lineType);
    OmikujiType draw() const;

    DestinationEntity _destination;
    Phase _phase = Phase::BeforeDraw;
    OmikujiType _wanted = OmikujiType::None;
    std::vector<OmikujiType> _slips;
};
