#pragma once
#include "engine/base/Geometry.h"
#include "engine/platform/Application.h"
#include <string>

namespace engine {

// The size of the visible world, in points; 640 x 1136 by default.
Size viewSize();
void setViewSize(Size size);

// Opens the window, or a hidden drawing surface, with its GL context. Drawing without a view opens a hidden one, so
// most tests and scripts need not call this. A failure is logged and returns false.
bool openView(const std::string& title, bool visible, Application::GLAttributes attributes = {});
bool isViewVisible();
float pixelsPerPoint();  // how finely the window shows the view; 1 without a window

// Draws the running scene into the window, scaled to fit and centred, with black around it.
void drawView();
int drawCalls();  // the number of draw calls in the last drawView()
// Converts a mouse position, in window coordinates from the top left, to world coordinates.
Vec2 fromWindow(Vec2 place);
// Sets the position of the text caret, in world coordinates: an input method opens its suggestions below it.
void setCaretPlace(Rect caret);

}  // namespace engine
