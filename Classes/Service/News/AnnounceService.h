#pragma once
#include "DataModel/News/AnnounceEntity.h"
#include "DataModel/News/PersonalAnnounceEntity.h"
#include "engine/base/Ref.h"
#include <set>
#include <vector>

struct AnnounceDTO : AnnounceEntity {
    bool isNew = true;
    bool isNever = false;  // the player does not want it to pop up again
    std::string gachaBannerPath, eventBannerPath;
};

class AnnounceService : public engine::Ref {
public:
    enum Type { Information = 1, EventAndGacha = 2, Gacha = 3, LargeImage = 4 };
    // False for a type that only a newer app can show.
    static bool isKnown(int type) { return type >= Information && type <= LargeImage; }

    std::vector<AnnounceDTO> getAnnounceInfoList() const;  // the newest first
    void setWatched(int id, bool never);                   // `never`: no more popups

    // After each start of the game, some announcements pop up by themselves: once on the game board, once in the shop.
    std::vector<AnnounceDTO> getPopupAnnounceInfoQueue() const;
    std::vector<AnnounceDTO> getPopupAnnounceInShopSceneInfoQueue() const;
    void setPopupWatched(int id) { _watched.insert(id); }
    void setPopupInShopSceneWatched(int id) { _watchedInShop.insert(id); }

    std::vector<PersonalAnnounceEntity> getPersonalAnnounceInfo() const;  // those that were not shown yet
    void saveDisplayedPersonalAnnounce(int id);

private:
    std::vector<AnnounceDTO> popups(const std::set<int>& watched) const;

    std::set<int> _watched, _watchedInShop;  // since the game's start
};
