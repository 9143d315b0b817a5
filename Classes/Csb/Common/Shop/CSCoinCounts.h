#pragma once
#include "Csb/Common/Game/CSLoading.h"
#include "Service/Server/CoinAnswers.h"

// Shows how many paid coins, free coins and tickets the player has, in the texts "Text_01" to "Text_03" of a node in a
// screen's header. Only the server knows the numbers of coins. While the numbers are unknown, this node requests them
// when the screen opens, when the player returns to the app, and when the player wants to buy coins.
class CSCoinCounts : public engine::Node {
public:
    // `stage` names the screen, for the server's statistics. `cover` hides the screen until the counts are known or the
    // request has failed. Then it fades away.
    CSCoinCounts(engine::Node* layoutNode, StageId stage, CSLoading* cover = nullptr)
        : _layoutNode(layoutNode), _stage(stage), _cover(cover) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void requestCountsIfUnknown();
    void coverScreenAndRequestCounts();  // even if they are known

    std::function<void()> onCountsKnown;  // also called whenever the counts change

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
