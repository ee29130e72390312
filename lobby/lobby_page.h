#pragma once

namespace braxel {

// The lobby notifies its pages through this interface. A component of the root object implements it.
class ILobbyPage {
public:
    virtual ~ILobbyPage() = default;
    virtual void OnTabOpened() {}                   // called when its tab opens, even if it is already shown
    virtual void EnableContent(bool /*enable*/) {}  // disabled while the profile covers the lobby
};

}  // namespace braxel
