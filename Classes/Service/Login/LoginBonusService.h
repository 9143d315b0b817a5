#pragma once
#include "DataModel/Login/CommonLoginBonusPhraseEntity.h"
#include "DataModel/Login/ExtraLoginBonusDTO.h"
#include "DataModel/Login/LoginBonusItemDTO.h"
#include "engine/base/Ref.h"

// The login bonus: one item a day, which goes into the gift box. The items form series; after the last day of a series,
// the next one begins. A player who stays away for some days misses no item. Each player gets an extra bonus once.
class LoginBonusService : public engine::Ref {
public:
    bool init() override;

    bool canGetBonus() const;
    bool hasDayLeft() const;  // false when the player has got the last bonus of the last series
    // The player gets the one at the index login_bonus_day next.
    std::vector<LoginBonusItemDTO> getLoginBonusItems() const;
    // The next special item of the series, or the last item when no special item is left.
    static LoginBonusItemDTO getClosestLimitedItemInfo(const std::vector<LoginBonusItemDTO>& series);
    static std::string getItemName(const LoginBonusItemDTO& day);
    void updateLoginStatus();  // gives today's item; call only if canGetBonus() returns true
    // Call this after new master data, or after a change in the debug menu.
    void skipFinishedSeries();
    // The screen of the daily login bonus also begins the game's new day: it resets what counts per day. When no bonus
    // is left, this function does so instead. Called on each change of screens.
    void startDayIfNoBonusIsLeft();

    std::vector<ExtraLoginBonusDTO> getExtraLoginBonusList();  // grants and returns the new ones

    // ---- What the party's leader says ----
    // ThingAhead announces that the next special item is a thing for a room, OtherAhead that it is something else.
    enum class PhraseType { Intro, ThingAhead, OtherAhead };
    std::string getIntroPhrase() const;  // names today's item
    // Names the next special item, which the player gets in `daysLeft` days.
    std::string getGetPhrase(PhraseType type, int daysLeft) const;
    std::string getVoicePath(PhraseType type) const { return getInfo(type).voice_path; }

private:
    static CommonLoginBonusPhraseEntity getInfo(PhraseType type);
};
