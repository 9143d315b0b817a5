#pragma once
#include "engine/base/Ref.h"
#include <cstdint>
#include <vector>

// The pictures on the reels; their rows are numbered from 1.
enum class PicType { Triple6, Chara1, Chara2, Chara3, Chara4, Chara5, Chara6, Skull, Event, None };

// What the slot machine's reels show, and what that brings: medals, and fevers, which climb from stage to stage and
// change the odds for some games.
class SlotLotteryService : public engine::Ref {
public:
    enum class Result {
        Hit1 = 1,
        Hit2,
        Hit3,
        Hit4,
        Hit5,
        Hit6,
        Hit666,  // starts a fever
        SkullAll,
        NopeAll,   // three different pictures
        NopePart,  // two alike
        Skull1,
        Skull2,
        Event,
    };
    static PicType getPicType(Result result);  // of which the reels show three
    static bool isHitResult(Result result) { return result < Result::SkullAll || result == Result::Event; }
    std::vector<PicType> getShuffledPictures() const;     // all that are on the reels
    std::int64_t getPrize(Result result) const;           // as it would be now
    std::vector<Result> getTravellerHitsByPrize() const;  // the best one first

    // Draws a game's result, and settles it: medals, the row of misses, the log. The casino is the caller's to save.
    Result determineResult();
    Result result = Result::NopeAll;  // the last one; a fever that a ticket starts shows the jackpot
    // What it brought: a negative number when skulls took medals away.
    std::int64_t getEarnedMedalCount() const { return _earnedMedals; }
    bool isPictureEvent = false;  // the event's picture is on the reels
    static void clearDrawLog();   // what was drawn is of interest for a day

    // ---- Fevers ----
    enum class FeverType { None = -1, Fever, UltraFever };
    bool isFever() const;
    bool isFeverUsedUp() const;  // one runs, and its last game has been played
    // Begins a fever, takes the one that runs a stage higher, or ends it. Stored at once.
    void setFeverState(FeverType type);
    void beginOwedFever();  // of a jackpot whose reels were still turning when the app ended

private:
    int drawFeverTurns() const;

    std::int64_t _earnedMedals = 0;
};
