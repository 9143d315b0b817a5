#pragma once
#include "Csb/Common/Board/CSMoney.h"
#include "Csb/Common/Event/CSEventBanner.h"
#include "Csb/Common/Game/CSBtnHome.h"
#include "Csb/Common/Party/OutlineGuideChara.h"
#include "Csb/SugorokuScene/Map/CSBtnDice.h"
#include "Module/UI/SimpleCsb.h"

// What is in front of the board: money, destination and distance at the top, and at the bottom the dice, the home
// button and the party's leader, who offers more dice when they run out.
class CSMapScene : public BaseCsb {
public:
    CSMapScene() : CSMapScene("map_scene3.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onTapHome, onTapMapDetailed, onTapThrowDice, onTapCamera;
    std::function<bool()> isCaravanStopped;  // must be set

    void updateDistanceToGoal(std::optional<int> squares);
    void updateDiceCount();
    void updateRequestDiceRecoveryUI();
    void setVisitorWaiting(bool isWaiting) { _home->setVisitorWaiting(isWaiting); }
    // For the weather, behind all else.
    engine::Node* getBgEffectWrap() const { return engine::need(getCsb(), "effect"); }

protected:
    explicit CSMapScene(std::string layout) : BaseCsb(std::move(layout)) {}
    virtual void initHeaderUI(engine::Node* header);
    // ---- Banners appear when the scene's transition has ended ----
    void addRotatingBanner(engine::Node* place);
    void addEventBanner(engine::Node* place, const std::string& picture);

private:
    void initFooterUI(engine::Node* footer);
    void addLeader(engine::Node* footer);
    void updateDiceCountRecoveryTime();

    std::vector<CSEventBanner*> _banners;
    CSBtnDice* _throwButton = nullptr;
    CSBtnHome* _home = nullptr;
    SimpleCsb *_diceCount = nullptr, *_leaderSpeech = nullptr;
    OutlineGuideChara* _leader = nullptr;
    std::string _diceOfferVoice;
    bool _isOfferingDice = false;
};
