#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/draw/Image.h"

// A picture in the album: a photo under a pin, or a present.
class CSAlbumListItem : public BaseCsb {
public:
    explicit CSAlbumListItem(engine::Node* layoutNode = nullptr) : BaseCsb("album_list.csb", layoutNode) {}
    bool init() override;
    void setPhotoImage(const std::string& file);  // shows a file of the writable folder; "" unloads it
    void setPresentImage(const std::string& picture, bool isReceived);  // shows a present, grey unless received
    void setPresentPopupImage(const std::string& picture);              // shows a present without a frame

    void setDeleteMode(bool canDelete);  // true makes the picture wobble, and shows a button that deletes it
    std::function<void()> onTapDelete;

private:
    void wobble();                            // makes the picture wobble until delete mode ends
    void loadPhoto(const std::string& file);  // loads in the background; then onPhotoLoaded() shows the photo
    void onPhotoLoaded(const std::string& file, engine::Size size, engine::Pixels& pixels);

    std::string _photoFile;  // the file that is shown or being loaded
};
