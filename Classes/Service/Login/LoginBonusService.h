#pragma once
#include "DataModel/Login/CommonLoginBonusPhraseEntity.h"
#include "DataModel/Login/ExtraLoginBonusDTO.h"
#include "DataModel/Login/LoginBonusItemDTO.h"
#include "engine/base/Ref.h"

// What a new day brings. The days form series: each day one item goes into the gift box, and after the last one the
// next series begins. Extra bonuses come once each, while their time lasts.
class LoginBonusService : public engine::Ref {
public:
    bool init() override;

    bool canGetBonus() const;
    bool hasDayLeft() const;  // the master data has an item for the next day of the player
    // The series under way. The player's login_bonus_day is the index of the item that is next.
    std::vector<LoginBonusItemDTO> getLoginBonusItemInfolist() const;
    // The next item worth pointing out; the last one of the series when no such item is left.
    static LoginBonusItemDTO getClosestLimitedItemInfo(const std::vector<LoginBonusItemDTO>& series);
    static std::string getItemName(const LoginBonusItemDTO& day);
    void updateLoginStatus();  // takes the next item, whatever the clock says; who opens its screen has asked

    // Grants what is open and new to the player, and tells it in the order in which it is to be shown.
    std::vector<ExtraLoginBonusDTO> getExtraLoginBonusList();

    // ---- What the first of the party says ----
    enum class PhraseType { Intro, ThingAhead, OtherAhead };  // after today's item: what the next special item is
    std::string getIntroPhrase() const;
    std::string getGetPhrase(PhraseType type, int daysLeft) const;
    std::string getVoicePath(PhraseType type) const { return getInfo(type).voice_path; }

private:
    static CommonLoginBonusPhraseEntity getInfo(PhraseType type);
};
