#pragma once
#include "engine/base/Geometry.h"
#include "engine/platform/Application.h"
#include <string>

namespace engine {

// The visible world, in points; 640 x 1136 by default.
Size viewSize();
void setViewSize(Size size);

// Opens the window; or, if it should not be visible, a hidden drawing surface. Returns false, and logs an error, if it
// cannot be opened. Tests and scripts need not call this function: a hidden surface is also opened when something is
// first drawn.
bool openView(const std::string& title, bool visible, Application::GLAttributes attributes = {});
bool isViewVisible();    // whether there is a window, and not only a hidden drawing surface
float pixelsPerPoint();  // of the window for each point of the view; 1 without a window

// Draws the running scene as large as possible, in the middle of the window, with black around it.
void drawView();
int drawCalls();  // of the last drawView()
// `point` is a mouse position, which is counted from the top left of the window.
Vec2 windowToWorld(Vec2 point);
// The area of the text caret, in world coordinates: an input method shows its suggestions below it.
void setCaretArea(Rect caret);

}  // namespace engine
