#pragma once
#include "Csb/RoomScene/CSPopupRC.h"
#include "Csb/RoomScene/CSPopupRCHeart.h"
#include "DataModel/Party/OutfitDTO.h"
#include "DataModel/Room/PresentEntity.h"
#include <array>

// A visiting character. Each stroke fills a heart; the fifth one raises the character's love, and some levels of love
// bring presents.
class CSPopupRC01 : public CSPopupRC {
public:
    // `isLoveFilled`: the player has filled the hearts before in this visit. `isSetVisit`: other visitors use the same
    // furniture, and would leave together with this visitor.
    CSPopupRC01(int roomId, CharaType chara, int clothesId, bool isLoveFilled, bool isSetVisit);
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    // Called when all hearts are full and the visitor's love has risen.
    std::function<void()> onFilledLove;
    std::function<void()> onKickOut;
    void updateLoveRate();
    // Shows the presents one after the other, and then closes the popup.
    void showPresent(const std::vector<PresentEntity>& presents);

protected:
    void addBtnEvent() override;
    void onStroked() override;
    bool isFilledWithLove() const override { return _heartCount == heartMax; }
    void onTapKickOut() override;
    void kickOut() override;

private:
    static constexpr int heartMax = 5;

    void addHearts();
    void updateUIColor();
    void recolorTexts(const struct CharaColors& colors);
    void updateHeartEffect();
    void setPinkLightVisible(bool visible);
    void fillNextHeart();
    void addHeartFullEffect();
    engine::Particles* addBurst(const char* file);
    void onHeartFilled();
    void celebrateLoveIncrease();
    void showRaisedLove();
    void startPresent();
    void showNextPageOfComment();
    void onTapComment();
    void openPresent();
    void onPresentTaken();
    void openARCamera();

    CharaType _chara;
    OutfitDTO _outfit;
    bool _hasRaisedLove;  // full hearts raise the visitor's love only once in a visit
    bool _isSetVisit;
    bool _isShown = false;
    int _heartCount;  // full hearts
    std::array<CSPopupRCHeart*, heartMax> _hearts{};
    std::vector<PresentEntity> _presents;  // not received yet
    std::vector<std::string> _pages;       // of the visitor's comment, not shown yet
};
