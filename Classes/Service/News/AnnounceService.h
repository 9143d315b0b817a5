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

// The game's announcements: the current list, announcements that pop up by themselves, and personal announcements for a
// single player.
class AnnounceService : public engine::Ref {
public:
    enum Type { Information = 1, EventAndGacha = 2, Gacha = 3, LargeImage = 4 };
    // Returns false for a type that only a newer app can show.
    static bool isKnown(int type) { return type >= Information && type <= LargeImage; }

    std::vector<AnnounceDTO> getAnnounceInfoList() const;  // the current announcements, the newest first
    void setWatched(int id, bool never);  // stores that the player has seen the news; `never`: no more popups

    // Some announcements pop up by themselves, once after each start of the game.
    std::vector<AnnounceDTO> getPopupAnnounceInfoQueue() const;             // announcements to pop up on a board
    std::vector<AnnounceDTO> getPopupAnnounceInShopSceneInfoQueue() const;  // announcements to pop up in the shop
    void setPopupWatched(int id) { _watched.insert(id); }  // call when the announcement has popped up on a board
    // Call this when the announcement has popped up in the shop.
    void setPopupInShopSceneWatched(int id) { _watchedInShop.insert(id); }

    std::vector<PersonalAnnounceEntity> getPersonalAnnounceInfo() const;  // new announcements for this player alone
    void saveDisplayedPersonalAnnounce(int id);  // stores that the player was shown the announcement

private:
    // `watched` contains the ids of the announcements that have popped up.
    std::vector<AnnounceDTO> popups(const std::set<int>& watched) const;  // the announcements that may still pop up

    std::set<int> _watched, _watchedInShop;  // the ids of the announcements that have popped up since the game's start
};
