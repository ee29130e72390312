#pragma once
#include "tools/artist/surface.h"

namespace animator {

// Puts the picture on a white sticker with a dark edge. Pixels of the result are opaque or clear, nothing
// between, as a GIF wants them; the edge has the colour of the panels, so that its steps hardly show there.
artist::Surface MakeSticker(artist::Surface& picture);

}  // namespace animator
