#pragma once

namespace braxel {

// Opens the screens that the login asks for. Before the boot scene loads.
void StartAccounts();

}  // namespace braxel
