#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

class CSBtnExchange;
class CSBtnReturn;
class CSBtnTV;
class CSCasinoGameList;

// The casino's lobby: the host, who says what a game costs, and the ways to the slot machine, the rules and the
// exchange.
class CSCasinoScene : public BaseCsb {
public:
    CSCasinoScene() : BaseCsb("casino_scene.csb") {}
    bool init() override;
    void show(std::function<void()> onShown);
    void hide(std::function<void()> onHidden);

    std::function<void()> onTapReturn, onTapExchange, onTapRule;
    std::function<void(bool hasPaid)> onTapPlay;  // false: the player has too few tickets, or the casino has closed

private:
    void initHeader(engine::Node* header);
    void initHost();

    CSBtnReturn* _backButton = nullptr;
    CSBtnExchange* _exchangeButton = nullptr;
    CSBtnTV* _videoButton = nullptr;
    SimpleCsb *_rulesButton = nullptr, *_speechBalloon = nullptr;
    CSCasinoGameList* _gameList = nullptr;
};
