#pragma once

namespace braxel {

// The interface for the page of a tab, on its root object.
class ILobbyPage {
public:
    virtual ~ILobbyPage() = default;
    virtual void OnTabOpened() {}                   // called after it was shown, or was already there
    virtual void EnableContent(bool /*enable*/) {}  // disabled while the profile covers the lobby
};

}  // namespace braxel
