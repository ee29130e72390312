#pragma once

namespace braxel {

// Makes the academy's scene play lessons, and gives tutorials their stage. Before the boot scene loads.
void StartAcademy();

}  // namespace braxel
