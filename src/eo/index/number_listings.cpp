// Lists a section's variable numbers and row numbers, item by item. The listing of the variables also shows the
// tables of the configuration.
#include <initializer_list>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>

#include "eo/index/listings.h"
#include "eo/index/rated_trays.h"
#include "eo/index/table.h"
#include "host/text/records.h"

namespace tower {

namespace {

// Prints the numbers that a section's variables or rows got, from the feeds and draws through the
// pressures to the stages and rated trays. One template serves both listings: a step names a range
// of variable arrays and a range of row arrays, and lines() keeps the range that fits Array and
// looks up the numbers in the index. Steps that concern one listing only test ofVariables. The
// numbers must have been assigned before; an item that got none shows the 0 of the zeroed arrays.
// The section and the index are held by reference, so both must outlive the object.
template <class Array>
class Listing {
  public:
    Listing(Int unit, const ColumnSection& section, const SectionIndex& index)
        : unit_(unit), section_(section), index_(index) {}

    void all() {
        listBanner(unit_, ofVariables ? "VARIABLE POINTER DEBUG" : "EQUATION POINTER DEBUG");
        text("Feeds and Draws");
        text("---------------");
        feeds();
        // Numbering::reflux() assigns nothing without a condenser, so the group is left out then.
        if (section_.hasCondenser()) group("Reflux  Stream:", {IXRFL_W, IXRFL_HN}, {IRRFL_W, IRRFL_HN});
        vapourDraws();
        liquidDraws();
        waterDraws();
        pressuresAndDuties();
        distillateAndFurnace();
        // Efficiencies are given quantities: they have variables but no rows.
        if constexpr (ofVariables) efficiencies();
        for (Int s = 1; s <= section_.stages(); ++s) stage(s);
        for (Int r = 1; r <= section_.ratedSections().count(); ++r) ratedSection(r);
    }

  private:
    static constexpr bool ofVariables = std::is_same_v<Array, VariableArray>;

    /// A range of arrays that follow each other in the index block.
    template <class A>
    struct Range {
        A first{};
        // One name makes a range of one array. Empty braces give the value 0, which matches no
        // table entry because arrays count from 1, so lines() writes nothing for them.
        A last = first;
    };
    using Variables = Range<VariableArray>;
    using Rows = Range<RowArray>;

    void blank() const { writeList(unit_, {}); }
    void text(std::string_view line) const { writeList(unit_, {line}); }
    void value(std::string_view label, Int number) const { writeList(unit_, {label, number}); }
    void heading(std::string_view line) const {
        blank();
        text(line);
    }

    /// Writes the lines of one item, from the range that fits this listing.
    void lines(Variables variables, Rows rows, Int item = 1) const {
        // The two range types differ, so std::get can choose by type; the other range is dropped.
        const auto range = std::get<Range<Array>>(std::tuple(variables, rows));
        bool within = false;
        for (const auto& entry : tableOf(Array{})) {
            // This is set before the line is written, and the test for the last array comes after
            // it, so both ends of the range are listed. What counts is the order of the table: if
            // the last array stood ahead of the first there, the loop would stop with nothing
            // written.
            within = within || entry.array == range.first;
            // An array without a number label gets no line, but can still begin or end a range.
            if (within && !entry.numberLabel.empty()) value(entry.numberLabel, index_(entry.array, item));
            if (entry.array == range.last) break;
        }
    }
    void group(std::string_view title, Variables variables, Rows rows, Int item = 1) const {
        heading(title);
        lines(variables, rows, item);
    }
    void eachItem(VariableArray variable, RowArray row, Int items) const {
        for (Int item = 1; item <= items; ++item) lines({variable}, {row}, item);
    }

    void stagesAndTypes(std::string_view head, const auto& records) const {
        // The listing of the rows leaves these tables out; they show the configuration, not
        // assigned numbers.
        if (!ofVariables) return;
        heading(head);
        for (Int i = 1; i <= records.count(); ++i)
            write(unit_, "(5(I3,3X))", {i, records[i].stage, Int{records[i].type}});
    }

    void feeds() const {
        stagesAndTypes(" #   Tray  Type", section_.feeds());
        // Pads the labels by six characters in the listing of the variables; the rows use them
        // unpadded.
        const std::string gap(ofVariables ? 6 : 0, ' ');
        for (Int i = 1; i <= section_.feeds().count(); ++i) {
            const FeedRecord& feed = section_.feeds()[i];
            blank();
            value("Feed stream " + gap, i);
            value("Feed tray   " + gap, feed.stage);
            value("Type code   " + gap, feed.type);
            value("Flash code  " + gap, feed.flash);
            value("PA/SS draw  " + gap, feed.drawStage);
            lines({IXFD_M, IXFD_HN}, {IRFD_DP, IRFD_HN}, i);
            // For a pumparound return, feed() in rows.cpp numbers a whole stream state, which
            // these lines show.
            if (!ofVariables && feed.type == FeedRecord::PumparoundReturn) {
                text("Mix equations for pumparounds:");
                lines({}, {IRFD_M, IRFD_Z}, i);
            }
            // Without a flash, feed() in rows.cpp assigns no rows to the total, vapour and liquid
            // streams, so their lines would hold nothing but zeros.
            if (!ofVariables && !feed.flashed()) continue;
            text("Total stream:");
            // Each call scans the table from its top, so separate calls fix the order of the
            // lines: IRFDT_H comes first here, whatever its place in the table.
            lines({IXFDT_T, IXFDT_EFF}, {IRFDT_H}, i);
            lines({}, {IRFDT_MV}, i);
            lines({}, {IRFDT_VLE}, i);
            text("Vapor stream:");
            lines({IXFDV_M, IXFDV_HN}, {IRFDV_M, IRFDV_HN}, i);
            text("Liquid stream:");
            lines({IXFDL_M, IXFDL_HN}, {IRFDL_M, IRFDL_HN}, i);
        }
    }

    void vapourDraws() const {
        stagesAndTypes(" #    Tray  Type", section_.vapourDraws());
        for (Int j = 1; j <= section_.vapourDraws().count(); ++j) {
            const DrawRecord& draw = section_.vapourDraws()[j];
            blank();
            value("Vapor draw number ", j);
            value("Draw tray         ", draw.stage);
            value("Type code         ", draw.type);
            value("PA number         ", draw.outletWater);  // always 0: no pumparound draws vapour
            lines({IXVD_W, IXVD_HN}, {IRVD_W, IRVD_HN}, j);
        }
    }

    void liquidDraws() const {
        stagesAndTypes(" #    Tray  Type", section_.liquidDraws());
        for (Int j = 1; j <= section_.liquidDraws().count(); ++j) {
            const DrawRecord& draw = section_.liquidDraws()[j];
            blank();
            value("Liquid draw number ", j);
            value("Draw tray          ", draw.stage);
            value("Type code          ", draw.type);
            value("PA/SS number       ", draw.target);
            // A draw without an exchanger still gets its exchanger lines. In the listing of the
            // rows they show 0, because liquidDraw() in rows.cpp returns before it numbers them.
            lines({IXLD_W, IXLDX_X}, {IRLD_W, IRLDX_X}, j);
            lines({IXLDX_VF}, {IRLDX_VLE}, j);
            lines({IXLDX_Q, IXLDX_DT}, {IRLDX_DT}, j);
            lines({IXLDXV_M, IXLDXL_FC}, {IRLDXV_M, IRLDXL_FC}, j);
        }
    }

    void waterDraws() const {
        for (Int j = 1; j <= section_.waterDraws().count(); ++j) {
            blank();
            value("Water draw number ", j);
            value("Draw tray          ", section_.waterDraws()[j].stage);
            value("Type code          ", section_.waterDraws()[j].type);
            lines({IXWD_W, IXWD_HN}, {IRWD_W, IRWD_HN}, j);
        }
    }

    void pressuresAndDuties() const {
        const Int points = section_.pressureStages().count();
        heading("Pressures");
        // There is one row fewer than there are pressure stages: four stages give variables for
        // items 1 to 4, but rows for items 1 to 3. With one stage or none, a loop up to points - 1
        // doesn't run.
        eachItem(IXPRES, IRPRES, ofVariables ? points : points - 1);
        if (!ofVariables) return;
        heading("Pressure drops");
        eachItem(IXDP, {}, points - 1);
        heading("Coolers");
        eachItem(IXCOOL, {}, section_.coolers().count());
        heading("Heaters");
        eachItem(IXHEAT, {}, section_.heaters().count());
        // This table shows stages and links from the configuration, not entries of the index.
        heading(" #   Drw   Rtrn  Next");
        for (Int p = 1; p <= section_.pumparounds().count(); ++p) {
            const PumparoundRecord& pumparound = section_.pumparounds()[p];
            write(unit_, "(5(I3,3X))", {p, pumparound.drawStage, pumparound.returnStage, pumparound.next});
        }
    }

    void distillateAndFurnace() const {
        group("Total distillate:", {IXD_W, IXD_M}, {IRD_W, IRD_M});
        group("Vapor distillate to total distillate:", {IXDVD_W, IXDVD_M}, {IRDVD_W, IRDVD_M});
        // IXFRN_Q has no row array. Numbering::distillateAndFurnace() stops ahead of the furnace
        // groups if there is no furnace; they are listed all the same, with zeros.
        if (ofVariables) group("Furnace:", {IXFRN_Q}, {});
        group("Furnace feed:", {IXFRN_W, IXFRN_Z}, {IRFRN_W, IRFRN_Z});
        group("Overflash:", {IXOFL_W, IXOFL_M}, {IROFL_W, IROFL_M});
        group("Fractional overflash:", {IXFOFL_W, IXFOFL_M}, {IRFOFL_W, IRFOFL_M});
    }

    // The title is a list of fields so that a caller can put a number after the text, as for the
    // components below. The table is read at every stage from 1 on, so it needs an entry for each.
    void efficiencyTable(std::initializer_list<Field> title, List<EfficiencyRecord> table) const {
        blank();
        writeList(unit_, title);
        blank();
        heading("             No    Start Eff   Entry");
        text(" Tray  Flag  Trays Tray  Index #");
        for (Int s = 1; s <= section_.stages(); ++s)
            write(unit_, "(6(I4,2X))",
                  {s, table[s].kind, table[s].span, table[s].from, table[s].entry, table[s].givenHere});
    }

    void efficiencies() const {
        if (section_.stageEfficiencies() > 0)
            efficiencyTable({"Stage Efficiencies"}, section_.stageEfficiencyTable());
        eachItem(IXEFF, {}, section_.stageEfficiencies());
        // Each component has its own table over the stages, but the numbers form a single list:
        // with 3 components, three tables come first, then items 1 to componentEfficiencies()
        // once.
        if (section_.componentEfficiencies() > 0)
            for (Int c = 1; c <= section_.components(); ++c)
                efficiencyTable({"Component Efficiencies for ", c}, section_.componentEfficiencyTable(c));
        eachItem(IXCEFF, {}, section_.componentEfficiencies());
        if (section_.thermalEfficiencies() > 0)
            efficiencyTable({"Thermal efficiencies"}, section_.thermalEfficiencyTable());
        eachItem(IXTHEFF, {}, section_.thermalEfficiencies());
    }

    // Writes the same groups for every stage, whether they apply or not. In the listing of the
    // rows, a stage without free water shows 0 in the total and water groups, since stage() in
    // rows.cpp calls stageTotal() and freeWater() only for wet stages.
    void stage(Int s) const {
        blank();
        value("TRAY = ", s);
        text("---------------");
        group("Tray total quantities(water tray only):", {IXTRAY_M, IXTOTL_L}, {IRTRAY_M, IRTOTL_L}, s);
        group("Tray vapor quantities:", {IXTRAY_VF, IXVAP_FC}, {IRVAP_W, IRVAP_FC}, s);
        group("Tray liquid quantities:", {IXLIQ_W, IXLIQ_FC}, {IRLIQ_W, IRLIQ_FC}, s);
        blank();
        // IRVLE has no counterpart here among the variables, so their listing gets just the empty
        // line.
        lines({}, {IRVLE}, s);
        writeList(unit_, {"Tray vapor equilibrium quantities ", "(if vapor therm efficiency only):"});
        lines({IXVEQ_M, IXVEQ_Y}, {IRVEQ_M, IRVEQ_Y}, s);
        blank();
        writeList(unit_, {"Tray liquid equilibrium quantities ", "(if liquid therm efficiency only):"});
        lines({IXLEQ_M, IXLEQ_X}, {IRLEQ_M, IRLEQ_X}, s);
        // The row is 0 unless the stage has a thermal efficiency.
        paragraph({IXDTVL}, {IRDTVL}, s);
        group("Tray water quantities (water tray only):", {IXWAT_M, IXWAT_MVF}, {IRWAT_M, IRWAT_MVF}, s);
        blank();
        writeList(unit_, {ofVariables ? "Efficiency variables " : "Efficiency equations ",
                          "(zero if no efficiency here:)"});
        lines({IXTRAY_EFFY}, {IRTRAY_EFFY}, s);
    }

    void paragraph(Variables variables, Rows rows, Int item) const {
        blank();
        lines(variables, rows, item);
    }

    // IXTPA is looked up by the rated section, the other arrays by the tray number, which runs on
    // through the sections: if section 1 has 3 trays and section 2 has 2, section 2 lists trays 4
    // and 5.
    void ratedSection(Int r) const {
        if (ofVariables) {
            blank();
            value("SZRAT Section = ", r);
            lines({IXTPA}, {}, r);
        }
        forEachRatedTray(section_, r, [&](const RatedTray& tray) {
            const Int k = tray.number;
            blank();
            value(ofVariables ? "SZRAT Index = " : "SZRAT = ", k);
            paragraph({IXTPVAP_M, IXTPVAP_X}, {IRTPVAP_M, IRTPVAP_X}, k);
            // Of these liquid quantities, ratedTray() in rows.cpp numbers the flow alone, and only
            // if a draw takes part of it; hence a single row array against a range of variables.
            paragraph({IXTPLIQ_M, IXTPLIQ_X}, {IRTPLIQ_M}, k);
            paragraph({IXTPVAP_W, IXTPVAP_VS}, {IRTPVAP_W, IRTPVAP_VS}, k);
            paragraph({IXTPLIQ_W, IXTPLIQ_ST}, {IRTPLIQ_W, IRTPLIQ_ST}, k);
            paragraph({IXTPFP, IXTPLH}, {IRTPFP, IRTPLH}, k);
            // Shows 0 on the last stage and in sections that don't update the pressure.
            if (!ofVariables) paragraph({}, {IRTPCXN}, k);
        });
    }

    Int unit_;
    const ColumnSection& section_;
    const SectionIndex& index_;
};

}  // namespace

void listVariables(Int unit, const ColumnSection& section, const SectionIndex& index) {
    Listing<VariableArray>(unit, section, index).all();
}

void listRows(Int unit, const ColumnSection& section, const SectionIndex& index) {
    Listing<RowArray>(unit, section, index).all();
}

}  // namespace tower
