/*
 * Turns the flat items of the summary stream into tokens in a single pass. Table headers and ends
 * of records become one token each, while any other item goes to scanPiece, which may take several
 * items for one token or make several tokens of one item. All steps share the position and the
 * token list, so an item is consumed once. A NoMore token marks the end of a successful scan, and
 * an item that doesn't fit raises an exception instead.
 */
#include "devhost/summary/tokens.h"

#include <stdexcept>

#include "devhost/host/text.h"
#include "host/hdb.h"
#include "host/report/summary_codes.h"

namespace devhost::summary {
namespace {

using Content = std::variant<Int, Real, std::string>;

using Code = tower::summary::Code;
using enum Code;

// Good for one scan, since the position isn't set back. It refers to the items without copying
// them, so they must outlive it.
class Scanner {
  public:
    explicit Scanner(const std::vector<report::Item>& items) : items_(items) {}

    std::vector<Token> scan() {
        while (at_ < items_.size()) {
            const report::Item& item = items_[at_];
            if (const auto* header = std::get_if<report::TableHeader>(&item.content)) {
                tokens_.push_back({.kind = Token::Header, .header = *header});
                ++at_;
            } else if (std::holds_alternative<report::EndOfRecord>(item.content)) {
                tokens_.push_back({Token::End});
                ++at_;
            } else {
                scanPiece();
            }
        }
        tokens_.push_back({Token::NoMore});
        return tokens_;
    }

  private:
    struct Piece {
        Int code;
        Content content;
        // Compares kind and content exactly: a number never equals a text, and a parenthesis
        // followed by a blank isn't a parenthesis.
        bool is(const char* text) const { return content == Content(text); }
    };

    // Throws at a header, an end of record or the end of the items. As scan checks the first item
    // of a piece, this happens only while a joined text or phrase still needs more.
    Piece next() {
        if (at_ < items_.size()) {
            const report::Item& item = items_[at_++];
            if (const Int* number = std::get_if<Int>(&item.content)) return {item.code, *number};
            if (const Real* number = std::get_if<Real>(&item.content)) return {item.code, *number};
            if (const auto* text = std::get_if<std::string>(&item.content)) return {item.code, *text};
        }
        throw std::runtime_error("a record ends within a text");
    }

    /// Adds the words up to a quotation mark, or up to the value that ends a labelled group.
    void addPhrase(std::string phrase) {
        for (Piece piece = next(); !piece.is("\""); piece = next()) {
            // The piece with LabelEnd is still added before the loop stops, whereas a closing
            // quotation mark is not. FLOW and RATE between quotation marks become one quoted
            // value, FLOW RATE.
            if (piece.code != Gap) phrase += (phrase.empty() ? "" : " ") + trimmed(shown(piece.content));
            if (piece.code == LabelEnd) break;
        }
        tokens_.push_back({Token::Value, phrase, true});
    }

    void add(Token::Kind kind, Content content, bool quoted = false) {
        if (auto* text = std::get_if<std::string>(&content)) *text = trimmed(*text);
        tokens_.push_back({kind, content, quoted});
    }

    void scanPiece() {
        Piece piece = next();
        // With TextValue a parenthesis is data, so the code must be checked before it counts as
        // structure.
        if (piece.code != TextValue && piece.is("(")) return tokens_.push_back({Token::Open});
        if (piece.code != TextValue && piece.is(")")) return tokens_.push_back({Token::Close});
        // Must come before the joining below, which would otherwise glue the quotation mark to the
        // first word.
        if (piece.code == Joined && piece.is("\"")) return addPhrase("");
        while (piece.code == Joined) {
            const Piece more = next();
            // The joined text takes the code of its last piece, which decides its further
            // treatment: ID_ with Joined and 7 with Plain become ID_7 with Plain.
            piece = {more.code, shown(piece.content) + shown(more.content)};
        }
        switch (piece.code) {
            case Plain:
            case Opens:
            case Closes:
            case Alone:
                // The codes are tested as bits, so one item can open a list, give a value and
                // close the list. A lone blank gives no value unless its code is Plain, where it
                // stands for an empty text.
                if (piece.code & Opens) tokens_.push_back({Token::Open});
                if (piece.code == Plain || !piece.is(" ")) add(Token::Value, piece.content);
                if (piece.code & Closes) tokens_.push_back({Token::Close});
                return;
            case TextValue:
                return add(Token::Value, piece.content, true);
            case Label:
                return addPhrase(shown(piece.content));
            case Units:
                return add(Token::Units, piece.content);
            case StageStart:
                return add(Token::Stage, piece.content);
            case GroupName:
                return add(Token::Phase, piece.content);
            // Gap and LabelEnd have a meaning only within a phrase and end up here outside one.
            default:
                throw std::runtime_error("an item with the code " + std::to_string(piece.code) +
                                         " stands by itself");
        }
    }

    const std::vector<report::Item>& items_;
    std::size_t at_ = 0;
    std::vector<Token> tokens_;
};

}  // namespace

std::vector<Token> tokensOf(const std::vector<report::Item>& items) {
    return Scanner(items).scan();
}

// A missing integer appears as a word instead of its marker number, also when it is joined to a
// text.
std::string shown(const Content& value) {
    if (const Int* number = std::get_if<Int>(&value))
        return tower::given(*number) ? std::to_string(*number) : "MISSING";
    if (const Real* number = std::get_if<Real>(&value)) return report::shortText(*number);
    return std::get<std::string>(value);
}

}  // namespace devhost::summary
