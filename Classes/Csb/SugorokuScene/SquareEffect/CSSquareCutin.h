#pragma once
#include "Csb/Common/CSPopupSelect.h"
#include "DataModel/CommonDiceSquareEntity.h"
#include "DataModel/MysterySquareEntity.h"
#include "Element/Sugoroku/GimmickGID.h"

class OutlineGuideChara;

// Tells what a square has brought: a balloon with a text and an icon, for some a large picture, and for some the
// party's leader who says it. The next touch closes it, and the board may go on. On event boards it also gives what it
// tells of.
class CSSquareCutin : public BaseCsb {
public:
    enum class SquareType { Lucky, LuckyDrawn, Dice, Mystery, CharaMystery, EventVideo, Event, EventItemDrawn };

    explicit CSSquareCutin(SquareType type, int eventId = 0)
        : BaseCsb("eve_cutin.csb"), _type(type), _eventId(eventId) {}
    bool init() override;

    std::function<void()> onHide;
    void show();
    void hide();

    // Each fills it, and those of lucky squares pay.
    void updateLuckyUI(int amount);
    void updateLuckyUI();  // draws what it is
    void updateMysteryUI(const MysterySquareEntity& effect, GimmickGID square);
    void updateDiceUI(const CommonDiceSquareEntity& found);

    // ---- Event items: so many times the event's own number, and more for its furniture ----
    void updateItemUI(int base);
    void updateItemUI();  // draws how many
    void updateRoundRewardUI(int base);
    void updateVideoRewardUI(int base);
    // Offers them for a video. It stays until the player has decided.
    void updateEventVideoUI(int base, std::function<void()> play);

private:
    void setText(const std::string& text, const char* icon);
    void setPicture(const std::string& picture);
    int showItems(const std::string& text, int base, bool withBonus);  // the bonus
    void giveItems(const std::string& text, int base, bool withBonus = true);
    bool hasPicture() const;

    SquareType _type;
    int _eventId;
    SimpleCsb *_comment = nullptr, *_picture = nullptr, *_background = nullptr;
    OutlineGuideChara* _leader = nullptr;
    bool _isShown = true;
};
