#pragma once
#include "Csb/RoomScene/CSPopupRC.h"
#include "Service/Shop/Balance.h"
#include <optional>

// A visiting sub character, who takes money at the end of the visit. Who sends the visitor away earlier gets a reward
// instead.
class CSPopupRC02 : public CSPopupRC {
public:
    CSPopupRC02(int roomId, int subCharaId) : CSPopupRC("popup_RC_02.csb", roomId), _subCharaId(subCharaId) {}
    bool init() override;

    // The owner has to pay the reward here, and to call showReward().
    std::function<void()> onKickOut;
    void showReward(std::int64_t yen);

protected:
    void kickOut() override;

private:
    int _subCharaId;
    std::optional<FrozenCounts> _frozenCounts;  // while this exists, the amounts on the screen stay as they are
};
