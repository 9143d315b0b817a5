#pragma once
#include "DataModel/Login/CommonLoginBonusPhraseEntity.h"
#include "DataModel/Login/ExtraLoginBonusDTO.h"
#include "DataModel/Login/LoginBonusItemDTO.h"
#include "engine/base/Ref.h"

// The daily login bonus. The days form series: each day one item goes into the gift box, and after the last day the
// next series begins. It waits for a player who stays away. Extra bonuses are granted once each, during their period.
class LoginBonusService : public engine::Ref {
public:
    bool init() override;

    bool canGetBonus() const;
    bool hasDayLeft() const;  // the master data has an item for the next day of the player
    // The current series. The player's login_bonus_day is the index of the next item.
    std::vector<LoginBonusItemDTO> getLoginBonusItemInfolist() const;
    // The next item worth pointing out; the last one of the series when no such item is left.
    static LoginBonusItemDTO getClosestLimitedItemInfo(const std::vector<LoginBonusItemDTO>& series);
    static std::string getItemName(const LoginBonusItemDTO& day);
    void updateLoginStatus();  // grants the next item without checking the clock; call canGetBonus() first
    // Starts the next series if this one lacks the player's day, as after a change of master data or by the debug menu.
    void skipFinishedSeries();
    // Runs the daily resets for a player who has finished the last series. For all others, the login bonus does.
    void startDayWithoutBonus();

    // Grants the open extra bonuses that the player has not had, and returns them in the order for showing.
    std::vector<ExtraLoginBonusDTO> getExtraLoginBonusList();

    // ---- What the party's leader says ----
    enum class PhraseType { Intro, ThingAhead, OtherAhead };  // the last two announce the next special item
    std::string getIntroPhrase() const;
    std::string getGetPhrase(PhraseType type, int daysLeft) const;
    std::string getVoicePath(PhraseType type) const { return getInfo(type).voice_path; }

private:
    static CommonLoginBonusPhraseEntity getInfo(PhraseType type);
};
