#pragma once
#include "Csb/RoomScene/CSPopupRC.h"
#include "Csb/RoomScene/CSPopupRCHeart.h"
#include "DataModel/Party/OutfitDTO.h"
#include "DataModel/Room/PresentEntity.h"
#include <array>

// Shows a visiting character from close by. Each stroke fills a heart. The fifth heart raises the character's love, and
// some levels of love bring presents.
class CSPopupRC01 : public CSPopupRC {
public:
    // `isLoveFilled`: the player has filled the hearts before in this visit. `isSetVisit`: other visitors use the same
    // furniture, and would leave together with this visitor.
    CSPopupRC01(int roomId, CharaType chara, int clothesId, bool isLoveFilled, bool isSetVisit);
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    // Called when the player has filled all hearts, and the visitor loves the player more.
    std::function<void()> onFilledLove;
    std::function<void()> onKickOut;  // called when the player sends the visitor away
    void updateLoveRate();            // shows how much the visitor loves the player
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

    void addHearts();      // adds five hearts, which are full if the player has filled them before in this visit
    void updateUIColor();  // gives the popup the visitor's colours
    void recolorTexts(const struct CharaColors& colors);  // writes the texts in the visitor's colours
    void updateHeartEffect();                       // makes small hearts rise when most of the five hearts are filled
    void setPinkLightVisible(bool visible);         // shows or hides the pink light around the visitor
    void fillNextHeart();                           // fills the next empty heart
    void addHeartFullEffect();                      // celebrates the last heart
    engine::Particles* addBurst(const char* file);  // adds particles that burst in front of the visitor
    void onHeartFilled();                           // called when the animation that fills a heart has ended
    void celebrateLoveIncrease();                   // lets the hearts hop, and then calls showRaisedLove()
    void showRaisedLove();         // enlarges the number for the visitor's love for a moment, and calls onFilledLove
    void startPresent();           // lets the visitor speak about the next present
    void showNextPageOfComment();  // shows more of what the visitor says
    void onTapComment();           // shows the next page of the comment, or opens the present
    void openPresent();            // shows the present, which the player accepts by a tap
    void onPresentTaken();         // stores the present, and goes on to the next present
    void openARCamera();           // opens the camera that shows the visitor in the player's surroundings

    CharaType _chara;
    OutfitDTO _outfit;
    bool _hasRaisedLove;  // true when full hearts have raised the visitor's love, which happens only once in a visit
    bool _isSetVisit;     // true: other visitors use the same furniture, and would leave with this visitor
    bool _isShown = false;
    int _heartCount;  // how many hearts are filled
    std::array<CSPopupRCHeart*, heartMax> _hearts{};
    std::vector<PresentEntity> _presents;  // the presents that the player has not received yet
    std::vector<std::string> _pages;       // the pages of the visitor's comment that have not been shown yet
};
