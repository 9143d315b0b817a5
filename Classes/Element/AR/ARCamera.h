#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Native/CameraViewBridge.h"
#include "engine/scene/Node.h"
#include <functional>
#include <vector>

class CSLoading;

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
    // What to render into a picture file, and how large the picture is.
    struct Subject {
        engine::Node* figure;
        engine::Size canvas;
    };
    // A character in one pose, which becomes one picture file.
    struct Pose {
        std::size_t charaIndex;  // the character's index in _pictures
        std::string file;
        std::function<Subject()> createSubject;  // called just before the rendering, to save memory
    };
    void requestCameraPermission();   // lets the device ask the player whether the game may use the camera
    void requestStoragePermission();  // lets the device ask the player whether the game may save photos
    void closeWithMessage(const std::string& message);  // tells the player why the camera cannot open
    void planPictures();  // lists the pictures that the camera view needs, and starts to render them
    void addStoryCharaPoses(const StoryCharaSeqDTO& chara);  // lists the poses of a character drawn as in the stories
    void addFigurePoses(const ARImageDTO& chara);            // lists the poses of a character drawn as a small figure
    void addPose(std::function<Subject()> createSubject);  // adds a pose of the last listed character, to render later
    void renderNextPose();                                 // writes one picture file, and then begins the next one
    void openCameraView();                                 // opens the device's camera view, with the rendered pictures
    void copyStampToFile(const std::string& picture);      // writes a file with the picture to print on each photo
    void close();                                          // removes this node, and calls _onClose

    std::function<void()> _onClose;
    engine::RefPtr<CSLoading> _loading;
    std::vector<Pose> _poses;
    std::size_t _renderedCount = 0;
    std::vector<NativeExt::CameraViewBridge::PathList> _pictures;  // the finished files, one list for each character
    std::string _stamp;  // the file with the picture that the view prints on each photo; "" for none
};
