#pragma once
#include "DataModel/News/AnnounceEntity.h"
#include "DataModel/News/PersonalAnnounceEntity.h"
#include "engine/base/Ref.h"
#include <set>
#include <vector>

// An announcement, and whether the player has seen or dismissed it.
struct AnnounceDTO : AnnounceEntity {
    bool isNew = true;
    bool isNever = false;  // the player does not want it to pop up again
    std::string gachaBannerPath, eventBannerPath;
};

// The game's announcements: the current list, those that pop up by themselves, and personal ones for a single player.
class AnnounceService : public engine::Ref {
public:
    enum Type { Information = 1, EventAndGacha = 2, Gacha = 3, LargeImage = 4 };
    // Returns false for a type that only a newer app can show.
    static bool isKnown(int type) { return type >= Information && type <= LargeImage; }

    std::vector<AnnounceDTO> getAnnounceInfoList() const;  // the newest first
    void setWatched(int id, bool never);  // the player has seen it; `never`: the game must not show it by itself again

    // Some announcements pop up by themselves, each once after a start of the game.
    std::vector<AnnounceDTO> getPopupAnnounceInfoQueue() const;             // those still to pop up on the boards
    std::vector<AnnounceDTO> getPopupAnnounceInShopSceneInfoQueue() const;  // those still to pop up in the shop
    void setPopupWatched(int id) { _watched.insert(id); }                   // the announcement has popped up on a board
    // The announcement has popped up in the shop.
    void setPopupInShopSceneWatched(int id) { _watchedInShop.insert(id); }

    // Announcements for this player alone that were not shown yet.
    std::vector<PersonalAnnounceEntity> getPersonalAnnounceInfo() const;
    void saveDisplayedPersonalAnnounce(int id);  // stores that the player was shown the announcement

private:
    std::vector<AnnounceDTO> popups(const std::set<int>& watched) const;  // all that may pop up, except `watched`

    std::set<int> _watched, _watchedInShop;  // the ids of the announcements that have popped up since the game's start
};
