#pragma once

#include <filesystem>
#include <string>

#include "engine/testing/driver.h"

namespace engine {

// Plays a few lines that reach a screen and save its picture, one step a line, "#" for remarks. Points are
// counted from the lower left corner of a screen that is 1080 wide:
//
//     show UIPrefab/ReportPanel /Canvas   puts a template on the screen, into that object or at the root
//     scene Lobby                         loads a scene
//     wait 0.5                            seconds
//     until /Canvas/ReportPanel           until the object is there and shown, 30 seconds at most
//     tap /Canvas/ReportPanel/Yes         or: tap 540 200
//     drag 540 900 540 300
//     hold 540 900 1                      seconds
//     wheel 540 900 -3                    notches
//     type Hello                          into the field that has the focus
//     key 13                              Enter, by its code
//     resize 540 1200                     the window, in pixels
//     picture report.png
//
// A step that can't be done throws with its line.
void PlayScript(Driver& driver, const std::string& script);

}  // namespace engine
