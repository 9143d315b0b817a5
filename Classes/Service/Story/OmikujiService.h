#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Story/OmikujiStoryDetailEntity.h"
#include "Service/Story/StoryReward.h"
#include "Service/Story/StoryService.h"

// The fortune slips of a town: some lines, one slip of three, the lines to it, and the reward. Which town, the
// StoryInvokeService knows.
class OmikujiService : public StoryService<OmikujiStoryDetailEntity> {
public:
    enum class Phase { BeforeDraw = 0, AfterDraw, Over };
    enum class OmikujiType { Small = 1, Middle, Great };

    void loadStoryData() override;
    // The slip that is drawn, then the two others. There is one draw, which ends the first phase: asked again, it tells
    // the same.
    const std::vector<OmikujiType>& genRandomTypeList();
    void loadStoryDataAfterDraw();
    StoryReward giveReward();

    // ---- What follows the line on the screen ----
    bool shouldShowOmikuji() const { return isAtEndOf(Phase::BeforeDraw); }
    bool shouldShowReward() const { return isAtEndOf(Phase::AfterDraw); }
    bool isStoryFinished() const override { return isAtEndOf(Phase::Over); }

    Phase getPhase() const { return _phase; }
    const DestinationEntity& getDestination() const { return _destination; }  // tells the three rewards
    StoryReward getRewardValue() const;

private:
    bool isAtEndOf(Phase phase) const { return _phase == phase && isLastSeqInCurrPhase(); }
    void begin(int lineType);

    DestinationEntity _destination;
    Phase _phase = Phase::BeforeDraw;
    std::vector<OmikujiType> _slips;
};
