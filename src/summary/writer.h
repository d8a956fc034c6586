// The grammar of the summary stream, which fills the host's results browser. Every record of the block is written
// through here.
//
// The stream is a sequence of items: integers, reals and texts, each with a code that tells how it is laid out. An
// end item closes a record. There are three kinds of record:
//
//     IDSET ID_7 (TRAY_NO) (#2)               an index set with its number, kind and members
//     LSET L_4 (%ID_8 & %ID_7)                a table over sets; the host's header with its name follows
//     (300.1 <units> 352.7 <units>)           its values, the first set running fastest
//
// Numbers of sets and tables come from the host's counters and run on from block to block. Nothing tells a reader
// where a value belongs but its place: one item too many shifts all behind it.
#pragma once

#include <initializer_list>
#include <span>
#include <string_view>

#include "block/column_block.h"
#include "host/report/report_units.h"
#include "host/report/summary_codes.h"

namespace tower::summary {

// Items. A text is written with all its characters, blanks at its end included.
void integer(Int value, Code code = Plain);
void real(Real value, Code code = Plain);
void text(std::string_view characters, Code code = Plain);
/// The text cut or filled up to so many characters.
void text(std::string_view characters, std::size_t length, Code code);
/// A list that is opened or closed by a blank item.
void open();
void close();
void end();

/// The code of member i of n in a list whose own first and last member open and close it.
constexpr Code counted(Int i, Int n) {
    return Code{(i == 1 ? Opens : Plain) + (i == n ? Closes : Plain)};
}

/// Which of the host's units a physical type is shown in; 0 for none.
Int unitsIndex(Int type);
/// A value in report units, and the index of these units unless its type is none.
void value(Int type, Real converted, Code code = Plain);
/// The same of a value in internal units. Whoever has a flow or duty to scale passes scaled(value).
void convertedValue(Int type, Real internal, Code code = Plain, NumberForm form = lineForm);

/// Starts the record of an index set and answers its number; kind, members and end() are the caller's ...
Int beginSet();
/// ... or members and end() only.
Int beginSet(std::string_view kind);

// Whole sets.
Int setOfOne(std::string_view kind, Int member);
/// The numbers 1 to n.
Int numberedSet(std::string_view kind, Int n);
/// "N_STRIP": the stripper by its id, or by its number when it has none.
Int stripperSet(const BlockInput& tower, Int stripper);
/// "COMPONENTS": those of the column. When these are all of the flowsheet the host's own set serves, and nothing
/// is written.
Int componentSet(const ColumnBlock& tower);

/// What stands for the number of a set that the host has declared itself, and of one that a table goes without.
constexpr Int allComponents = -1, noSet = 0;

/// A member of a "PROPERTIES" set.
struct Property {
    enum Values { Integers = 1, Reals = 2, PlainTexts = 5, Texts = 6 };
    Int code;  // the host's
    Values values = Reals;
    Int type = PhysicalType::None;
};
/// A member's qualifier is the text "*2", or "*" joined to the integer 2. They read alike.
enum class Qualifier { Whole, Joined };
/// How a list ends: by a blank item, or with its last member. A member with units can't close a list.
enum class ListEnd { Blank, LastMember };

/// One member, for sets that propertySet() can't write.
void member(const Property& property, Code code = Plain, Qualifier qualifier = Qualifier::Whole,
            Code last = Plain);
Int propertySet(std::span<const Property> properties, Qualifier qualifier = Qualifier::Whole,
                ListEnd listEnd = ListEnd::Blank);

/// Starts the record that declares a table; its sets and end() are the caller's.
void beginTable();
/// One set of a declaration: "%ID_" and its number, which carries the code.
void setReference(Int set, Code code = Plain);
/// The whole declaration; noSet is left out.
void declareTable(std::span<const Int> sets, ListEnd listEnd = ListEnd::Blank);
/// The header of the current table, by a name of up to 12 characters; its values follow.
void tableHeader(Int block, std::string_view name);
/// Declaration and header.
void table(Int block, std::string_view name, std::initializer_list<Int> sets, ListEnd listEnd = ListEnd::Blank);

/// A table of one property with the set of that, up to the opening of its values.
void beginValues(Int block, std::string_view name, const Property& property,
                 std::initializer_list<Int> furtherSets);
/// Closes the list and ends the record.
void endValues();

}  // namespace tower::summary
