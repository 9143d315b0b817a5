#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Story/OmikujiStoryDetailEntity.h"
#include "Service/Story/StoryReward.h"
#include "Service/Story/StoryService.h"

// The fortune slips (omikuji) of a town: some opening lines, the draw of one slip out of three, its lines, and the
// reward.
class OmikujiService : public StoryService<OmikujiStoryDetailEntity> {
public:
    enum class Phase { BeforeDraw = 0, AfterDraw, Over };
    enum class OmikujiType { None = 0, Small, Middle, Great };

    void forceSlip(OmikujiType slip) { _fixedSlip = slip; }  // for the debug menu
    void loadStoryData() override;                           // the lines before the draw
    // The first call draws the slip and grants its reward. Later calls only return the same slips.
    const std::vector<OmikujiType>& genRandomTypeList();  // all three slips, the drawn one first
    void loadStoryDataAfterDraw();
    StoryReward endWithReward();  // the reward to show, already granted

    // ---- What comes after the current line ----
    bool shouldShowOmikuji() const { return isAtEndOf(Phase::BeforeDraw); }
    bool shouldShowReward() const { return isAtEndOf(Phase::AfterDraw); }
    bool isStoryFinished() const override { return isAtEndOf(Phase::Over); }

    Phase getPhase() const { return _phase; }
    // The town where the player draws. Its row also has the rewards.
    const DestinationEntity& getDestination() const { return _destination; }
    StoryReward getRewardValue() const;  // for the drawn slip

private:
    bool isAtEndOf(Phase phase) const { return _phase == phase && isLastSeqInCurrPhase(); }
    void startLinesForSlip(int type);  // `type`: an OmikujiType; 0: before the draw
    void draw();
    OmikujiType chooseSlip() const;

    DestinationEntity _destination;
    Phase _phase = Phase::BeforeDraw;
    OmikujiType _fixedSlip = OmikujiType::None;
    std::vector<OmikujiType> _slips;  // one of each type, the drawn one first; empty before the draw
};
