#pragma once
#include "Csb/Common/Album/CSCommonShareAlert.h"
#include "Module/UI/BasePopup.h"

// Shows a picture that the player can post to social networks or save to the device. Every few hours, a post earns
// tickets.
class CSPopupShare : public BasePopup {
public:
    enum class Type { Screen, Room, RoomPanorama, Visitor, Album, ARCamera };

    CSPopupShare();  // takes a picture of the screen when it is shown
    // Shares a saved picture. The file is deleted with the popup, unless it is in the album.
    CSPopupShare(Type type, std::string imagePath);
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    // Opens a popup with a picture of `background` and, in front of it, `nodes`. It is cropped to the background.
    static void shareNodes(engine::Node* background, std::vector<engine::Node*> nodes);

    std::function<void()> onTapSaveAlbum;  // has to save the picture of a visitor in the album

    // For popups that have their own share buttons and keep this one hidden: call captureScreen() first, then share.
    void captureScreen(std::function<void()> captured);
    CSCommonShareAlert* share(CSCommonShareAlert::kShareType network);

protected:
    void addBtnEvent() override;
    virtual void saveToAlbum();

private:
    void saveImage();
    void showReward();
    void showAlert(const std::string& message);

    Type _type;
    std::string _imagePath;
    bool _isInAlbum;
};
