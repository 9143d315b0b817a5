#pragma once
#include "engine/base/Geometry.h"
#include "engine/platform/Application.h"
#include <string>

namespace engine {

// Opens the window, or a drawing surface that nobody sees, with its GL context. Whatever draws first without a view
// opens an unseen one, so most tests and scripts need not care.
bool openView(const std::string& title, bool visible, Application::GLAttributes attributes = {});
bool isViewVisible();

// Draws the running scene into the window, scaled to fit and centred.
void drawView();
// Where a place in the window, in pixels from the top left, lies in the world.
Vec2 fromWindow(Vec2 pixel);

}  // namespace engine
