#pragma once
#include "engine/base/Ref.h"
#include <cstdint>
#include <vector>

// The pictures on the reels, in the order of their rows in the table of PictureEntity.
enum class PicType { Triple6, Chara1, Chara2, Chara3, Chara4, Chara5, Chara6, Skull, Event, None };

// Draws the slot machine's results at random, and computes how many medals they win. During a fever, which lasts for
// some games, the odds are better. A fever has several stages. CasinoService stores the medals and the fever.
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
        NopePart,  // two equal pictures
        Skull1,
        Skull2,
        Event,
    };
    static PicType getPicType(Result result);  // the picture that fills the pay line
    // Without three equal pictures on the pay line, the player neither wins nor loses medals.
    static bool isMiss(Result result) {
        using enum Result;
        return result == NopeAll || result == NopePart || result == Skull1 || result == Skull2;
    }
    static bool isHitResult(Result result) { return !isMiss(result) && result != Result::SkullAll; }
    std::vector<PicType> getShuffledPictures() const;
    std::int64_t getPrize(Result result) const;
    std::vector<Result> getTripleCharaResults() const;  // highest prize first

    Result determineResult();         // also gives the player its medals; the caller has to save them
    Result result = Result::NopeAll;  // the last one; an ultra fever sets it to the jackpot
    // Of the last result; negative when skulls took some.
    std::int64_t getEarnedMedalCount() const { return _earnedMedals; }
    bool isPictureEvent = false;   // whether the picture of the present event is on the reels
    static void clearResultLog();  // called daily

    // ---- Fevers ----
    enum class FeverType { None = -1, Fever, UltraFever };
    bool isFever() const;
    void setFeverState(FeverType type);
    int getHighestFeverStage() const;  // of the present kind of fever
    int pickRandomFeverTurns() const;

private:
    std::int64_t _earnedMedals = 0;
};
