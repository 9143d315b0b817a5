#pragma once
#include "Csb/Common/Album/CSCommonShareAlert.h"
#include "Module/UI/BasePopup.h"

// Shows a picture that the player can post to social networks or save to the device. Every few hours, the player
// receives tickets for a post.
class CSPopupShare : public BasePopup {
public:
    enum class Type { Screen, Room, RoomPanorama, Visitor, Album, ARCamera };

    CSPopupShare();  // lets the player share the current screen, of which show() takes a picture
    // Lets the player share a saved picture. Its file is deleted when this popup is removed, unless the picture is in
    // the album.
    CSPopupShare(Type type, std::string imagePath);
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    // Takes a picture of these nodes, cropped to the background, and opens a popup that shares it.
    static void sharePictureOf(engine::Node* background, std::vector<engine::Node*> nodesInFront);

    // Only for Type::Visitor: called for a tap on "save in the album". The owner of the popup has to save the picture.
    std::function<void()> onTapSaveAlbum;

    // For popups that have share buttons of their own: when the player taps one, add this popup without calling show(),
    // and call captureScreen(). Call share() when captureScreen() calls back.
    void captureScreen(std::function<void()> captured);  // saves a picture of the screen, then calls `captured`
    CSCommonShareAlert* share(CSCommonShareAlert::kShareType network);  // opens an alert to post the picture

protected:
    void addBtnEvent() override;
    virtual void saveToAlbum();  // asks the popup's owner to save the picture in the album

private:
    void showPicture();
    void updateReward();                         // shows whether the player would receive tickets for a post now
    void saveToDevice();                         // saves the picture in the phone's photo library
    void showReward();                           // says how many tickets the player has received for the post
    void showAlert(const std::string& message);  // opens a popup with this message

    Type _type;
    std::string _imagePath;
    bool _isInAlbum;  // true: the album keeps the picture; false: onExit() deletes the picture's file
};
