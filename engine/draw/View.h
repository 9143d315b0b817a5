#pragma once
#include "engine/base/Geometry.h"
#include "engine/platform/Application.h"
#include <string>

namespace engine {

// The visible world, in points; 640 x 1136 by default.
Size viewSize();
void setViewSize(Size size);

// Opens the window, or a hidden drawing surface. False, with an error in the log, if that fails. Tests and scripts need
// not call this: a hidden surface opens when something is first drawn.
bool openView(const std::string& title, bool visible, Application::GLAttributes attributes = {});
bool isViewVisible();
float pixelsPerPoint();  // 1 without a window

// Draws the running scene as large as the window allows, with black around it.
void drawView();
int drawCalls();  // of the last drawView()
// `point` is a mouse position, from the top left of the window.
Vec2 windowToWorld(Vec2 point);
// In world coordinates.
void setCaretArea(Rect caret);

}  // namespace engine
