#pragma once
#include "Module/UI/BaseCsb.h"

// A picture in the album: a photo under a pin, or a present.
class CSAlbumListItem : public BaseCsb {
public:
    explicit CSAlbumListItem(engine::Node* drawn = nullptr) : BaseCsb("album_list.csb", drawn) {}
    bool init() override;
    void setPhotoImage(const std::string& file);  // in the writable folder; "" unloads the photo
    void setPresentImage(const std::string& picture, bool isReceived);
    void setPresentPopupImage(const std::string& picture);

    // In delete mode the picture wobbles and shows a button that deletes it.
    void setDeleteMode(bool canDelete);
    std::function<void()> onTapDelete;

private:
    void loadPhoto(const std::string& file);

    std::string _photo;  // the file that is shown or being loaded
};
