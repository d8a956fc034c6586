// Writes the feeds to the history file, where an engineer looks for the reason of a failed run.
#include <algorithm>
#include <string>

#include "block/words/results.h"
#include "sequential/stages/feeds.h"

namespace tower {

// Prints one feed as a small table with a row per quantity on the history unit. A feed with entry
// VapourAbove gets the columns liquid, vapour and total; other feeds get one value per row. The
// same flag picks the header and the format of each row, so they stay in step. enterFeed calls it
// once the phases and their stages are final.
void writeFeed(const SetupA& setup, const Feed& feed, const FeedPhases& phases) {
    const ColumnBlock& tower = setup.tower;
    const Int unit = HDB_GLOBAL[Global::HistoryUnit];
    const Real pressure = tower.reals(StagePressure)[feed.place.stage];
    const Real vapour = feed.flow * phases.vapourFraction;
    const bool split = feed.entry == FeedEntry::VapourAbove;
    const auto label = [](std::string text) {
        // Pads to the 17 characters of A17. The min keeps the unsigned subtraction from wrapping
        // around when a text is longer.
        return text + std::string(17 - std::min<std::size_t>(text.size(), 17), ' ');
    };
    const auto numbers = [&](const std::string& name, Real liquid, Real ofVapour, Real total) {
        if (split)
            write(unit, "(A17,3G15.5)", {label(name), liquid, ofVapour, total});
        else
            write(unit, "(A17,G15.5)", {label(name), total});
    };
    const auto places = [&](const std::string& name, Int liquid, Int ofVapour) {
        if (split)
            write(unit, "(A17,I3,12X,I3)", {label(name), liquid, ofVapour});
        else
            write(unit, "(A17,I3)", {label(name), liquid});
    };
    write(unit, "('FEED ',I3)", {feed.number});
    writeLine(unit, label("") + (split ? "LIQUID         VAPOR          TOTAL" : "TOTAL"));
    places("COLUMN", feed.place.section, feed.place.section);
    places("STAGE", feed.place.liquid, feed.place.vapour);
    numbers("PRESSURE", pressure, pressure, pressure);
    numbers("TEMPERATURE", feed.temperature, feed.temperature, feed.temperature);
    numbers("ENTHALPY", phases.liquidEnthalpy, phases.vapourEnthalpy, feed.enthalpy);
    numbers("FLOW RATE", feed.flow - vapour, vapour, feed.flow);
    for (std::size_t c = 0; c < feed.fractions.size(); ++c)
        numbers("MOL-FRAC COMP" + std::to_string(c + 1), phases.liquid[c], phases.vapour[c], feed.fractions[c]);
    writeLine(unit, "");
    writeLine(unit, "");
}

}  // namespace tower
