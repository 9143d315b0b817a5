#pragma once
#include "engine/base/Geometry.h"
#include "engine/platform/Application.h"
#include <string>

namespace engine {

// What the player sees of the world, in points: 640 x 1136 at first.
Size viewSize();
void setViewSize(Size size);

// Opens the window, or a drawing surface that nobody sees, with its GL context. Whatever draws first without a view
// opens an unseen one, so most tests and scripts need not care. False when the machine cannot, which is logged.
bool openView(const std::string& title, bool visible, Application::GLAttributes attributes = {});
bool isViewVisible();

// Draws the running scene into the window, scaled to fit and centred, with black around it.
void drawView();
int drawCalls();  // that the last drawView() took
// Where a place in the window, as the mouse tells it from the top left, lies in the world.
Vec2 fromWindow(Vec2 place);

}  // namespace engine
