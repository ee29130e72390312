#pragma once

namespace braxel {

// What the page of a tab can implement on its root object.
class ILobbyPage {
public:
    virtual ~ILobbyPage() = default;
    virtual void OnTabOpened() {}                   // after it was shown, also when it was there already
    virtual void EnableContent(bool /*enable*/) {}  // off while the profile lies over the lobby
};

}  // namespace braxel
