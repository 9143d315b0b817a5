#pragma once
#include "Csb/RoomScene/CSPopupRC.h"
#include "Csb/RoomScene/CSPopupRCHeart.h"
#include "DataModel/Party/OutfitDTO.h"
#include "DataModel/Room/PresentEntity.h"
#include <array>

// Shows a visiting traveller from close by. Each stroke to and fro fills a heart. The fifth heart raises the
// traveller's love, and for that there may be presents.
class CSPopupRC01 : public CSPopupRC {
public:
    CSPopupRC01(int roomId, CharaType chara, int clothesId, bool isLoveFilled, bool isSetVisit);
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    std::function<void()> onFilledLove, onKickOut;
    void updateLoveRate();
    // The visitor gives the presents to the player one after the other. Then the popup closes.
    void showPresent(const std::vector<PresentEntity>& presents);

protected:
    void addBtnEvent() override;
    void onStroked() override;
    bool isFilledWithLove() const override { return _heartCount == heartMax; }
    void onTapKickOut() override;  // asks the player to confirm
    void kickOut() override;

private:
    static constexpr int heartMax = 5;

    void updateUIColor();
    void updateHeartEffect();
    void addHeartFullEffect();
    void onHeartFilled();
    void raiseLove();
    void startPresent();
    void showNextPage();
    void receivePresent();
    void endPresent();
    void startAR();

    CharaType _chara;
    OutfitDTO _outfit;
    bool _isLoveFilled;  // the five hearts have been filled during this visit, and have raised the love
    bool _isSetVisit;    // two characters use a piece of furniture together, and would leave together
    bool _isShown = false;
    int _heartCount;  // the filled ones
    std::array<CSPopupRCHeart*, heartMax> _hearts{};
    std::vector<PresentEntity> _presents;  // the first is the one being shown
    std::vector<std::string> _pages;       // the remaining pages of the visitor's comment on the present
};
