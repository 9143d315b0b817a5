#pragma once
#include "Csb/RoomScene/CSPopupRC.h"
#include "Csb/RoomScene/CSPopupRCHeart.h"
#include "DataModel/Party/OutfitDTO.h"
#include "DataModel/Room/PresentEntity.h"
#include <array>

// The close-up of a visiting traveller. Each stroke to and fro fills a heart; the fifth raises her love, for which she
// may hand over presents.
class CSPopupRC01 : public CSPopupRC {
public:
    CSPopupRC01(int roomId, CharaType chara, int clothesId, bool isLoveFilled, bool isSetVisit);
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    std::function<void()> onFilledLove, onKickOut;
    void updateLoveRate();
    // She hands the presents over one after the other, and then the popup closes.
    void showPresent(const std::vector<PresentEntity>& presents);

protected:
    void addBtnEvent() override;
    void onStroked() override;
    bool isFilledWithLove() const override { return _heartCount == heartMax; }
    void onTapKickOut() override;  // asks first
    void kickOut() override;

private:
    static constexpr int heartMax = 5;

    void updateUIColor();
    void updateHeartEffect();
    void addHeartFullEffect();
    void onHeartWon();
    void startPresent();
    void showNextPage();
    void receivePresent();
    void startAR();

    CharaType _chara;
    OutfitDTO _outfit;
    bool _isLoveFilled, _isSetVisit, _isShown = false;
    int _heartCount;
    std::array<CSPopupRCHeart*, heartMax> _hearts{};
    std::vector<PresentEntity> _presents;  // the first is the one being shown
    std::vector<std::string> _pages;       // the remaining pages of her comment on the present
};
