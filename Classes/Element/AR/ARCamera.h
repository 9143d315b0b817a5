#pragma once
#include "DataModel/Album/ARImageDTO.h"
#include "Native/CameraViewBridge.h"
#include "engine/scene/Node.h"
#include <functional>
#include <vector>

class CSLoading;

// Takes the chosen figures to the device's camera view, which poses them over what the camera sees. Each one is drawn
// in all its poses, as see-through pictures that exist only as long as this node.
class ARCamera : public engine::Node {
public:
    // Asks for the permissions first. The view's end, a refusal or a view that cannot start is told by `onClose`.
    static void launchARCamera(engine::Node* scene, std::function<void()> onClose);
    void onEnter() override;
    void onExit() override;

private:
    // A figure as it stands for one picture.
    struct Shot {
        std::size_t group;
        std::string file;
        std::function<engine::Node*()> pose;
        engine::Size canvas;
        engine::Vec2 place;
    };
    void askPermissions();
    void refuse(const std::string& message);
    void planShots();
    void addShots(int place, const ARImageDTO& who);
    void takeShots();
    void openView();
    void copyStamp(const std::string& picture);
    void close();

    std::function<void()> _onClose;
    engine::RefPtr<CSLoading> _loading;
    std::vector<Shot> _shots;
    std::size_t _next = 0;
    std::vector<NativeExt::CameraViewBridge::PathList> _pictures;  // one group for each figure
    std::string _stamp;
};
