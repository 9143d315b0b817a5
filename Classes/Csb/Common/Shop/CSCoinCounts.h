#pragma once
#include "Csb/Common/Game/CSLoading.h"
#include "Service/Server/CoinAnswers.h"

// The player's paid coins, free coins and tickets in a screen's header, in the texts "Text_01" to "Text_03". Only the
// server knows the coins. While they are unknown, asks for them when the screen opens, when the player returns to the
// app, and before coins are bought.
class CSCoinCounts : public engine::Node {
public:
    // `stage`: the screen, for the server's statistics. `cover` fades away when the request has ended.
    CSCoinCounts(engine::Node* layoutNode, StageId stage, CSLoading* cover = nullptr)
        : _layoutNode(layoutNode), _stage(stage), _cover(cover) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void requestCountsIfUnknown();
    void coverScreenAndRequestCounts();  // even if they are known

    std::function<void()> onCountsKnown;  // also whenever they change

private:
    void updateCounts();
    void removeCoverWhenCountsKnown();
    void requestCounts(engine::RefPtr<CSLoading> cover);
    void showCoinCounts();
    void showCount(const char* textName, const char* plateName, int count);

    engine::Node* _layoutNode;
    StageId _stage;
    engine::RefPtr<CSLoading> _cover;  // null for most screens
};
