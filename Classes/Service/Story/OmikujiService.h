#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Story/OmikujiStoryDetailEntity.h"
#include "Service/Story/StoryReward.h"
#include "Service/Story/StoryService.h"

// The fortune slips (omikuji) that the player can draw in a town: some opening lines, the draw of one slip out of
// three, the lines for that slip, and the reward. StoryInvokeService tells which town it is.
class OmikujiService : public StoryService<OmikujiStoryDetailEntity> {
public:
    enum class Phase { BeforeDraw = 0, AfterDraw, Over };
    enum class OmikujiType { None = 0, Small, Middle, Great };

    void forceSlip(OmikujiType slip) { _fixedSlip = slip; }  // for the debug menu: the player will draw this slip
    void loadStoryData() override;                           // loads the lines that come before the draw
    // The first call draws the slip and grants its reward, else a player who leaves the game now would lose it. Later
    // calls only return the same slips.
    const std::vector<OmikujiType>& genRandomTypeList();  // returns all three slips, the drawn slip first
    void loadStoryDataAfterDraw();                        // loads the lines for the drawn slip
    StoryReward endWithReward();  // ends the story, and returns the reward to show, which the player has already

    // ---- What comes after the current line ----
    bool shouldShowOmikuji() const { return isAtEndOf(Phase::BeforeDraw); }  // whether the player draws a slip next
    bool shouldShowReward() const { return isAtEndOf(Phase::AfterDraw); }    // whether the reward is shown next
    bool isStoryFinished() const override { return isAtEndOf(Phase::Over); }

    Phase getPhase() const { return _phase; }
    const DestinationEntity& getDestination() const { return _destination; }  // the town, with the rewards of its slips
    StoryReward getRewardValue() const;                                       // the reward for the drawn slip

private:
    bool isAtEndOf(Phase phase) const { return _phase == phase && isLastSeqInCurrPhase(); }
    void startLinesForSlip(int type);  // starts the lines about this slip; 0: the lines before the draw
    void draw();                       // draws a slip, and gives the player its reward
    OmikujiType chooseSlip() const;    // chooses a slip at random; each town has its own chances

    DestinationEntity _destination;
    Phase _phase = Phase::BeforeDraw;
    OmikujiType _fixedSlip = OmikujiType::None;
    std::vector<OmikujiType> _slips;  // all three slips, the drawn slip first; empty before the draw
};
