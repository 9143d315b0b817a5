#pragma once
#include "Csb/AlbumScene/AlbumListBase.h"
#include "Csb/AlbumScene/CSAlbumListItem.h"
#include "Csb/Tutorial/CSTutorialHand.h"

struct AlbumPhoto;

// The photos that were taken of somebody in the player's rooms. A tap opens one to share it; the bin beside them lets
// the player throw some away. The first time, a hand points there.
class AlbumPhotoList : public AlbumListBase {
public:
    AlbumPhotoList(int storyChara, engine::Node* screen) : AlbumListBase(screen), _chara(storyChara) {}
    bool init() override;
    void onExit() override;

protected:
    void onPageSettled() override;

private:
    engine::Panel* createPhoto(const AlbumPhoto& photo);
    void onTapDustBox();
    void setDeleteMode(bool canDelete);
    void showTutorialPopup();
    void showDeleteConfirmPopup(engine::Panel* photo, std::function<void()> erase);
    void deletePhoto(engine::Panel* photo);

    int _chara;
    bool _canDelete = false;
    bool _isBusy = false;                  // the page in view was emptied, and turns away before it goes
    engine::RefPtr<CSTutorialHand> _hand;  // while it points to the bin
    std::vector<CSAlbumListItem*> _photos;
};
