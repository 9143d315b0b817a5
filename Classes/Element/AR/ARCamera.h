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
    static void launchARCamera(engine::Node* scene, std::function<void()> onClose);
    void onEnter() override;
    void onExit() override;

private:
    // What a picture file shows, and how large the picture is.
    struct Subject {
        engine::Node* figure;
        engine::Size canvas;
    };
    // One character in one pose, which becomes one picture file.
    struct Pose {
        std::size_t charaIndex;  // an index of _pictures
        std::string file;
        std::function<Subject()> createSubject;  // called just before the rendering, to save memory
    };
    void requestCameraPermission();                          // the device asks the player
    void requestStoragePermission();                         // needed to save the photos
    void closeWithMessage(const std::string& message);       // says why the camera cannot open
    void planPictures();                                     // lists all poses of all chosen characters
    void addStoryCharaPoses(const StoryCharaSeqDTO& chara);  // for a character as it looks in the stories
    void addFigurePoses(const ARImageDTO& chara);            // for a small figure, as on the boards
    void addPose(std::function<Subject()> createSubject);    // plans one picture file; the last character gets it
    void renderNextPose();                                   // writes one picture file, and then the next one
    void openCameraView();                                   // called when all picture files are there
    void copyStampToFile(const std::string& picture);        // the stamp is printed on the photos
    void close();                                            // ends the camera, and calls _onClose

    std::function<void()> _onClose;
    engine::RefPtr<CSLoading> _loading;
    std::vector<Pose> _poses;
    std::size_t _renderedCount = 0;
    std::vector<NativeExt::CameraViewBridge::PathList> _pictures;  // the finished files, one list for each character
    std::string _stamp;  // the file with the picture that is printed on the photos; "" for none
};
