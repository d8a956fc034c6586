// Stores and prints numbered messages and the messages of failed flashes, and keeps the block status.
#include "devhost/host/messages.h"

#include <algorithm>
#include <iostream>
#include <iterator>
#include <string_view>

#include "devhost/host/gate.h"
#include "devhost/host/text.h"
#include "host/hdb.h"
#include "host/ku.h"
#include "host/streams/properties.h"

namespace devhost {

namespace {

constexpr std::size_t lineLength = tower::messageLineLength, margin = tower::messageIndent;
constexpr Int statusRow = 17;  // words of a row: the length of its text in words, then the text

// Everything this service remembers between calls. reset() replaces the whole object, so a new
// member starts again with its initial value unless reset() saves it as it does echo.
struct State {
    std::vector<messages::Message> messages;
    std::string assembled;  // text of the flash message that is being put together
    BlockStatus status;
    bool echo = false;
    bool gateClosed = false;
};
State& state() {
    static State instance;
    return instance;
}

void setStatus(BlockStatus::Kind kind, Int code, std::string text) {
    // Most equation-oriented requests repeat the status, so only changes are printed.
    const bool news = kind != state().status.kind || code != state().status.code || text != state().status.text;
    // Stored before it is printed, because blockStatusText() reads the stored status.
    state().status = {kind, code, std::move(text)};
    if (state().echo && news) std::cout << "block status: " << blockStatusText() << '\n';
}

/// Returns the host's text for a code that isn't in the library's table.
std::string standardText(Int code) {
    if (code == 0) return "CONVERGED";
    if (code == -9998) return "RUN INTERRUPTED BY THE USER";
    if (code == -9999) return "INSUFFICIENT TIME TO CONTINUE";
    if (code == -tower::missingInt()) return "BLOCK DID NOT COMPLETE";
    return "UNKNOWN STATUS " + std::to_string(code);
}

void echoHeading(const messages::Message& message) {
    static constexpr std::string_view severities[] = {"severe error", "error", "input error", "warning",
                                                      "information"};
    // Severities index the names from 0. A larger number is cut to the last name, and so is a
    // negative one, because it becomes huge as std::size_t: 9 and -1 both print as "information".
    const auto severity = std::min(static_cast<std::size_t>(message.severity), std::size(severities) - 1);
    if (state().echo)
        std::cout << severities[severity] << ' ' << message.number << " of " << message.routine << ":\n";
}

}  // namespace

namespace messages {

const std::vector<Message>& all() {
    return state().messages;
}
void clear() {
    state().messages.clear();
}
void add(const Message& message) {
    state().messages.push_back(message);
    echoHeading(message);
    if (state().echo)
        for (const std::string& line : message.lines) std::cout << "      " << line << '\n';
}
void echo(bool toStdout) {
    state().echo = toStdout;
}
// Only HDB_IRRCHK asks the gate. Messages of failed flashes and those passed to add() are still
// stored.
void closeGate() {
    state().gateClosed = true;
}

// Keeps the choice of echo across a restart of the host, but opens the gate again and sets the
// status back to None.
void reset() {
    const bool echoing = state().echo;
    state() = State{};
    state().echo = echoing;
}

}  // namespace messages

const BlockStatus& blockStatus() {
    return state().status;
}

void failBlock(Int code, const std::string& text) {
    setStatus(BlockStatus::Error, code, text);
}

std::string blockStatusText() {
    // Indexed by BlockStatus::Kind, so the labels must stay in the order of that enum. Good has an
    // empty label, and its text stands alone, as in "CONVERGED".
    static constexpr std::string_view labels[] = {"NOT RUN", "", "WARNING: ", "ERROR: "};
    return std::string(labels[state().status.kind]) + state().status.text;
}

}  // namespace devhost

using namespace devhost;

// Starts a numbered message without lines, which HDB_ERRPRT adds afterwards. With the gate closed
// it returns 0 and stores nothing.
Int HDB_IRRCHK(const char* routine, const Int& severity, const Int& number, const Int&, const Int&, const Int&,
               const Int&, const Int&, std::size_t routineLength) {
    if (state().gateClosed) return 0;
    state().messages.push_back({trimmed({routine, routineLength}), severity, number, {}});
    echoHeading(state().messages.back());
    return 1;  // the library is to print the message
}

void HDB_ERRPRT(const Int& lines) {
    // Lines that arrive before any message get an empty one, since back() needs an element.
    if (state().messages.empty()) state().messages.emplace_back();
    // Stops at the last whole line that fits in HDB_ERROUT, however many lines are asked for.
    for (std::size_t l = 0; l < static_cast<std::size_t>(lines) && (l + 1) * lineLength <= sizeof HDB_ERROUT;
         ++l) {
        std::string line = trimmed({HDB_ERROUT + l * lineLength, lineLength});
        // Removes the margin only if it is entirely blank. An empty line passes the test too, as
        // npos is larger than any margin, and erasing from its start does nothing.
        if (line.find_first_not_of(' ') >= margin) line.erase(0, margin);
        if (state().echo) std::cout << "      " << line << '\n';
        state().messages.back().lines.push_back(std::move(line));
    }
}

// Adds one item to the text that VLQ_FLSERR will store. Kind 0 is text: its first word is the
// number of characters, and the characters follow, four to a word, so 10 characters take (10 + 3)
// / 4 = 3 words. Any other kind is a single integer.
void VLQ_FLSMSG(const Int& kind, const Int* item, Int&) {
    if (kind == 0) {
        std::string text = unpackTrimmed(item + 1, (*item + 3) / 4);
        text.resize(*item, ' ');  // keep the blanks at the end, which separate the next item
        state().assembled += text;
    } else {
        state().assembled += std::to_string(*item);
    }
}

void VLQ_FLSERR(const char* routine, const Int& severity, const Int& number, const Int*, std::size_t length) {
    state().messages.push_back({trimmed({routine, length}), severity, number, {trimmed(state().assembled)}});
    // The next flash message must start empty, because VLQ_FLSMSG only appends.
    state().assembled.clear();
    echoHeading(state().messages.back());
    if (state().echo) std::cout << "      " << state().messages.back().lines.front() << '\n';
}

void KU_STAT01(const Int& status, const Int* texts, const Int* codes, const Int& rows, const Int&, Int& out1,
               Int& out2) {
    // Negative codes count the rows of the library's table: status -3 is row 3, whose length is at
    // texts[34] and whose text starts at texts[35]. A code without a row, or with an empty one,
    // gets the host's own text and 0 in out2.
    const Int row = -status;
    out1 = status;
    out2 = 0;
    if (row >= 1 && row <= rows && texts[(row - 1) * statusRow] > 0) {
        out2 = row;
        const Int* text = texts + (row - 1) * statusRow;
        // A positive entry in codes makes the status an error; 0 or a negative one makes it a
        // warning.
        setStatus(codes[row - 1] > 0 ? BlockStatus::Error : BlockStatus::Warning, status,
                  unpackTrimmed(text + 1, *text));
    } else {
        setStatus(status == 0 ? BlockStatus::Good : BlockStatus::Error, status, standardText(status));
    }
}

void KU_EOERR(const Int& error, Int& out1, Int& out2, const Int&) {
    out1 = error;
    out2 = 0;
    // The text shows the code with its sign reversed, so -5 reads as 5, while the stored status
    // keeps -5.
    setStatus(BlockStatus::Error, error, "EQUATION ORIENTED ERROR " + std::to_string(-error));
}
