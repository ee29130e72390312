#pragma once

#include <string>

#include "engine/testing/driver.h"

namespace engine {

// Runs a script that opens screens and saves pictures of them. Each line is a step, or a comment that begins
// with "#". Points are relative to the lower left corner of the screen, which is 1080 wide:
//
//     show UIPrefab/ReportPanel /Canvas   adds a template to that object, or as a root
//     scene Lobby                         loads a scene
//     wait 0.5                            seconds
//     until /Canvas/ReportPanel           waits until the object is visible, for up to 30 seconds
//     tap /Canvas/ReportPanel/Yes         or: tap 540 200
//     drag 540 900 540 300
//     hold 540 900 1                      seconds
//     wheel 540 900 -3                    notches
//     type Hello                          into the focused field
//     key 13                              Enter, by its code
//     resize 540 1200                     the window, in pixels
//     picture report.png
//
// If a step fails, throws an error that contains its line.
void PlayScript(Driver& driver, const std::string& script);

}  // namespace engine
