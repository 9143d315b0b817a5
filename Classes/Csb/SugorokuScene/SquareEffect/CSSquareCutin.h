#pragma once
#include "Csb/Common/CSPopupSelect.h"
#include "DataModel/CommonDiceSquareEntity.h"
#include "DataModel/MysterySquareEntity.h"
#include "Element/Sugoroku/GimmickGID.h"

class OutlineGuideChara;

// Tells what a square has brought: a balloon with a text and an icon, for some a large picture, and for some the
// party's leader who says it. The next touch closes it, and the board may go on.
class CSSquareCutin : public BaseCsb {
public:
    enum class SquareType { Lucky, LuckyDrawn, Dice, Mystery, CharaMystery };

    explicit CSSquareCutin(SquareType type) : BaseCsb("eve_cutin.csb"), _type(type) {}
    bool init() override;

    std::function<void()> onHide;
    void show();
    void hide();

    // Each fills it, and those of lucky squares pay.
    void updateLuckyUI(int amount);
    void updateLuckyUI();  // draws what it is
    void updateMysteryUI(const MysterySquareEntity& effect, GimmickGID square);
    void updateDiceUI(const CommonDiceSquareEntity& found);

private:
    void setText(const std::string& text, const char* icon);
    void setPicture(const std::string& picture);
    bool hasPicture() const { return _type == SquareType::LuckyDrawn || _type == SquareType::CharaMystery; }

    SquareType _type;
    SimpleCsb *_comment = nullptr, *_picture = nullptr, *_background = nullptr;
    OutlineGuideChara* _leader = nullptr;
    bool _isShown = true;
};
