#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/draw/Image.h"

// A picture in the album: a photo under a pin, or a present.
class CSAlbumListItem : public BaseCsb {
public:
    explicit CSAlbumListItem(engine::Node* layoutNode = nullptr) : BaseCsb("album_list.csb", layoutNode) {}
    bool init() override;
    void setPhotoImage(const std::string& file);                        // in the writable folder; "" unloads the photo
    void setPresentImage(const std::string& picture, bool isReceived);  // grey unless received
    void setPresentPopupImage(const std::string& picture);              // without a frame

    void setDeleteMode(bool canDelete);  // true: the photo wobbles, and has a button that deletes it
    std::function<void()> onTapDelete;

private:
    void wobble();
    void loadPhoto(const std::string& file);
    void onPhotoLoaded(const std::string& file, engine::Size size, engine::Pixels& pixels);

    std::string _photoFile;  // shown or being loaded
};
