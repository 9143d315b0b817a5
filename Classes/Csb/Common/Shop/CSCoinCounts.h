#pragma once
#include "Csb/Common/Game/CSLoading.h"
#include "Service/Server/CoinAnswers.h"

// Shows how many paid coins, free coins and tickets the player has, in the texts "Text_01" to "Text_03" of a node in a
// screen's header. Only the server knows the numbers of coins. While they are unknown, this requests them when the
// screen opens, when the player returns to the app, and when the player wants to buy coins.
class CSCoinCounts : public engine::Node {
public:
    // `cover` hides the screen until the counts are known, or the request has failed. Then it fades away.
    CSCoinCounts(engine::Node* drawn, StageId stage, CSLoading* cover = nullptr)
        : _drawn(drawn), _stage(stage), _cover(cover) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void requestIfUnknown();
    void requestAgain();  // also covers the whole scene until the server has answered

    std::function<void()> onKnown;  // called when the numbers of coins have become known, and when they have changed

private:
    void refresh();
    void request(engine::RefPtr<CSLoading> cover);
    void showCoins();
    void showCount(const char* text, const char* plate, int count);

    engine::Node* _drawn;
    StageId _stage;
    engine::RefPtr<CSLoading> _cover;
};
