#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Native/CameraViewBridge.h"
#include "engine/scene/Node.h"
#include <functional>
#include <vector>

class CSLoading;

// A character's figure in one pose, and the size of the picture file that shows it.
struct ARPose {
    engine::Node* figure;
    engine::Size pictureSize;
};

// Opens the device's camera view, in which the characters that the player has chosen appear over the camera's picture.
// The view needs each pose of each character as a transparent picture file. This node renders these files, and deletes
// them when it is removed.
class ARCamera : public engine::Node {
public:
    // First asks the player for the permissions that the camera needs. `onClose` is called when the view has closed,
    // and also when it could not open.
    static void launchARCamera(engine::Node* scene, std::function<void()> onClose);  // opens the camera view
    void onEnter() override;
    void onExit() override;

private:
    // A function that creates the figure. The function is called only when the picture is rendered, as all figures
    // together would need much memory.
    using CreatePose = std::function<ARPose()>;
    // The picture file of a character in one pose.
    struct Picture {
        std::size_t charaIndex;  // the character's place among those in the camera view
        int charaType;           // an ARImageDTO::Type
        std::string file;
        CreatePose createPose;
        std::string savedPath;  // "" until the file is written, and after a failure
    };
    void requestCameraPermission();   // lets the device ask the player whether the game may use the camera
    void requestStoragePermission();  // lets the device ask the player whether the game may save photos
    void closeWithMessage(const std::string& message);  // shows the message, and closes the camera after a tap
    void prepareCameraView();  // shows the loading screen, and writes all files that the camera view needs
    void planPictures();       // lists the pictures to render
    // Each returned function creates the character in one pose: drawn as in the stories, or as a small figure.
    static std::vector<CreatePose> getStoryFigurePoses(const StoryCharaSeqDTO& chara);
    static std::vector<CreatePose> getSmallFigurePoses(const ARImageDTO& chara);
    void saveNextPicture();  // renders one picture, saves it, and goes on with the next one
    std::vector<NativeExt::CameraViewBridge::PathList> listSavedFiles() const;  // one list for each character
    void openCameraView();                             // opens the device's camera view, with the rendered pictures
    void createStampFile(const std::string& picture);  // writes the file `_stamp`, which the view prints on each photo
    void close();                                      // removes this node, and calls _onClose

    std::function<void()> _onClose;
    engine::RefPtr<CSLoading> _loading;
    std::vector<Picture> _pictures;
    std::size_t _renderedCount = 0;
    std::string _stamp;  // the file with the picture that the view prints on each photo; "" for none
};
