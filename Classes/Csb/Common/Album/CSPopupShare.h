#pragma once
#include "Csb/Common/Album/CSCommonShareAlert.h"
#include "Module/UI/BasePopup.h"

// A picture that the player can post to social networks or save to the device. Every few hours, a post brings tickets.
class CSPopupShare : public BasePopup {
public:
    enum class Type { Screen, Room, RoomPanorama, Visitor, Album, ARCamera };

    CSPopupShare();  // for a picture of the current screen, which show() takes
    // The file is deleted when this popup is removed, unless the picture is in the album.
    CSPopupShare(Type type, std::string imagePath);
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    // Crops the picture to `background`, and opens it in a popup.
    static void sharePictureOf(engine::Node* background, std::vector<engine::Node*> nodesInFront);

    // Only for Type::Visitor: has to save the picture to the album.
    std::function<void()> onTapSaveAlbum;

    // For popups with share buttons of their own: add this popup without show(), call captureScreen(), and share() when
    // it calls back, which it does even after a failure.
    void captureScreen(std::function<void()> captured);
    CSCommonShareAlert* share(CSCommonShareAlert::kShareType network);

protected:
    void addBtnEvent() override;
    virtual void saveToAlbum();

private:
    void showPicture();
    void updateReward();
    void saveToDevice();
    void showReward();
    void showAlert(const std::string& message);

    Type _type;
    std::string _imagePath;
    bool _isInAlbum;
};
