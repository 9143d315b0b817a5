#pragma once
#include "Csb/Common/Board/CSMoney.h"
#include "Csb/Common/Event/CSEventBanner.h"
#include "Csb/Common/Game/CSBtnHome.h"
#include "Csb/Common/Party/OutlineGuideChara.h"
#include "Csb/SugorokuScene/Map/CSBtnDice.h"
#include "Module/UI/SimpleCsb.h"

// The buttons and counters in front of the board. At the top are money, destination and distance; at the bottom are the
// dice, the party's leader and the home button. When the dice run out, the leader offers a way to get more.
class CSMapScene : public BaseCsb {
public:
    CSMapScene() : CSMapScene("map_scene3.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onTapHome, onTapMapDetailed, onTapThrowDice, onTapCamera;
    std::function<bool()> isCaravanStopped;  // must be set

    void updateDistanceToGoal(std::optional<int> squares);
    void updateDiceCount();
    // Makes the leader appear and offer dice when the player has none. Otherwise makes the leader disappear.
    void updateRequestDiceRecoveryUI();
    void setVisitorWaiting(bool isWaiting) { _home->setVisitorWaiting(isWaiting); }
    // The node for the weather, behind the rest of the HUD.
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
