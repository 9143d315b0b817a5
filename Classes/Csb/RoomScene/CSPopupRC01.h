#pragma once
#include "Csb/RoomScene/CSPopupRC.h"
#include "Csb/RoomScene/CSPopupRCHeart.h"
#include "DataModel/Party/OutfitDTO.h"
#include "DataModel/Room/PresentEntity.h"
#include <array>

// Shows a visiting traveller from close by. Each stroke fills a heart. The fifth heart raises the traveller's love, and
// some levels of love bring presents.
class CSPopupRC01 : public CSPopupRC {
public:
    CSPopupRC01(int roomId, CharaType chara, int clothesId, bool isLoveFilled, bool isSetVisit);
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    std::function<void()> onFilledLove;  // called when the fifth heart raises the love
    std::function<void()> onKickOut;     // called when the player sends the visitor away
    void updateLoveRate();               // shows how much the visitor loves the player
    // The visitor gives the player these presents, one after the other. Then the popup closes.
    void showPresent(const std::vector<PresentEntity>& presents);

protected:
    void addBtnEvent() override;
    void onStroked() override;
    bool isFilledWithLove() const override { return _heartCount == heartMax; }
    void onTapKickOut() override;  // asks the player to confirm
    void kickOut() override;

private:
    static constexpr int heartMax = 5;

    void addHearts();      // empty ones, or full ones if the player has filled them before
    void updateUIColor();  // gives the popup the visitor's colours
    void recolorTexts(const struct CharaColors& colors);
    void updateHeartEffect();  // makes small hearts rise when most hearts are filled
    void setPinkLightVisible(bool visible);
    void fillNextHeart();
    void addHeartFullEffect();  // celebrates the last heart
    engine::Particles* addBurst(const char* file);
    void onHeartFilled();          // called when the animation that fills a heart has ended
    void raiseLove();              // the visitor loves the player more
    void showRaisedLove();         // makes the number grow for a moment
    void startPresent();           // the visitor begins to speak about the next present
    void showNextPageOfComment();  // shows more of what the visitor says
    void onTapComment();           // turns the page, or opens the present
    void openPresent();
    void onPresentTaken();  // stores the present
    void openARCamera();

    CharaType _chara;
    OutfitDTO _outfit;
    bool _hasRaisedLove;  // the hearts have raised the love already, which they do once in a visit
    bool _isSetVisit;     // the visitor uses a piece of furniture together with others, who would leave, too
    bool _isShown = false;
    int _heartCount;  // how many are filled
    std::array<CSPopupRCHeart*, heartMax> _hearts{};
    std::vector<PresentEntity> _presents;  // those not yet given; the first is being shown
    std::vector<std::string> _pages;       // of the visitor's comment on the present, without those already shown
};
