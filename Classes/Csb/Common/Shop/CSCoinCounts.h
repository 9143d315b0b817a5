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
    void requestCountsIfUnknown();       // asks the server for the numbers of coins, unless they are known
    void coverScreenAndRequestCounts();  // requests them even if they are known; the answer removes the cover

    std::function<void()> onCountsKnown;  // called when the numbers of coins become known, and whenever they change

private:
    void updateCounts();                // shows the current numbers of tickets and coins
    void removeCoverWhenCountsKnown();  // removes the cover; if the counts are unknown, requests them first
    void requestCounts(engine::RefPtr<CSLoading> cover);  // requests the numbers of coins, and then removes the cover
    void showCoinCounts();                                // shows the counts of paid and free coins
    void showCount(const char* textName, const char* plateName, int count);  // writes a number on its plate

    engine::Node* _layoutNode;
    StageId _stage;
    engine::RefPtr<CSLoading> _cover;  // hides the screen until the counts are known; null for most screens
};
