#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

enum class GachaType { Premiere, Daily, Event };

// The player pays for random items.
struct GachaBaseEntity : CommonUnlockEntity {
    TABLE("gacha_base")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, comment)
    COLUMN(GachaType, type)
    // Limited furniture of this rarity or above brings more event items in the next event.
    COLUMN(int, next_event_factor_rarity)
    COLUMN(bool, has_next_event_factor)
    COLUMN(std::string, image_path)
    COLUMN(int, daily_coin)  // for one draw, once a day
    COLUMN(int, coin)
    COLUMN(int, coin_10)  // for ten draws at once; 0: not on offer
    COLUMN(int, gacha10_rarity)
    COLUMN(int, priority)
    COLUMN(int, bonus_group)     // the GachaBonusEntity rows for a single draw
    COLUMN(int, bonus_group_10)  // the same for ten draws at once
    COLUMNS_OF(CommonUnlockEntity)

    std::string file() const { return "banner_l/" + image_path + ".png"; }
};
