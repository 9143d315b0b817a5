#pragma once
#include "Csb/RoomScene/CSPopupRC.h"
#include "Service/Shop/Balance.h"
#include <optional>

// A close view of a visiting sub character. At the end of the visit, the sub character takes money from the player. If
// the player sends the sub character away earlier, the player gets a reward instead.
class CSPopupRC02 : public CSPopupRC {
public:
    CSPopupRC02(int roomId, int subCharaId) : CSPopupRC("popup_RC_02.csb", roomId), _subCharaId(subCharaId) {}
    bool init() override;

    // Has to pay the reward, and to call showReward().
    std::function<void()> onKickOut;
    void showReward(std::int64_t yen);

protected:
    void kickOut() override;

private:
    int _subCharaId;
    std::optional<FrozenCounts> _frozenCounts;  // while this exists, the displayed amounts stay unchanged
};
