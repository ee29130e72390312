#include "engine/platform/share_sheet.h"

#include "engine/platform/choice_card.h"
#include "engine/platform/open_address.h"
#include "engine/text/unicode.h"
#include "engine/ui/clipboard.h"

namespace engine {

void ShareSheet::Share(const std::string& text, std::function<void(Result, const std::string& target)> done) {
    ShowChoiceCard("Share", {"Copy", "E-mail"},
                   [text, done = std::move(done)](std::optional<std::size_t> chosen) {
                       if (!chosen) return done(Result::Cancelled, "");
                       if (*chosen == 0) {
                           SetClipboard(text);
                       } else {
                           OpenAddress("mailto:?body=" + UrlEscape(text));
                       }
                       done(Result::Shared, *chosen == 0 ? "clipboard" : "mail");
                   });
}

}  // namespace engine
