#pragma once
#include "DataModel/Login/CommonLoginBonusPhraseEntity.h"
#include "DataModel/Login/ExtraLoginBonusDTO.h"
#include "DataModel/Login/LoginBonusItemDTO.h"
#include "engine/base/Ref.h"

// The login bonus: one item a day, which goes into the gift box. The items form series; after the last day of a series,
// the next one begins. A player who stays away for some days misses none. Extra bonuses are granted once each, in their
// period.
class LoginBonusService : public engine::Ref {
public:
    bool init() override;

    bool canGetBonus() const;
    bool hasDayLeft() const;  // false after the last day of the last series, until new master data has more
    // The current series. The player's login_bonus_day is the index of the next item.
    std::vector<LoginBonusItemDTO> getLoginBonusItemInfolist() const;
    // The next special item of the series, or its last item when no special one is left.
    static LoginBonusItemDTO getClosestLimitedItemInfo(const std::vector<LoginBonusItemDTO>& series);
    static std::string getItemName(const LoginBonusItemDTO& day);
    void updateLoginStatus();  // grants the next item without checking the clock; call canGetBonus() first
    // Starts the next series if this one lacks the player's day, as new master data or the debug menu may cause.
    void skipFinishedSeries();
    // Resets what is counted by the day, for a player who has finished the last series. For others, the screen of the
    // login bonus does that.
    void startDayWithoutBonus();

    // Grants the open extra bonuses that the player has not had yet, and returns them in display order.
    std::vector<ExtraLoginBonusDTO> getExtraLoginBonusList();

    // ---- What the party's leader says ----
    // The last two announce the next special item: a thing for a room, or anything else.
    enum class PhraseType { Intro, ThingAhead, OtherAhead };
    std::string getIntroPhrase() const;
    std::string getGetPhrase(PhraseType type, int daysLeft) const;
    std::string getVoicePath(PhraseType type) const { return getInfo(type).voice_path; }

private:
    static CommonLoginBonusPhraseEntity getInfo(PhraseType type);
};
