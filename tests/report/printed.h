// The report as lines of text, independent of how the library writes them.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <sstream>
#include <string>
#include <vector>

#include "devhost/report/report.h"
#include "devhost/tower/tower.h"
#include "tests/common.h"

namespace printed {

using namespace devhost;
using namespace tower;
using Lines = std::vector<std::string>;

/// Most kinds of input in eight stages: label, furnace section, stripper with steam, pumparound, subcooled
/// condenser with a decant, a design specification. The feeds lack the flowsheet's nitrogen.
inline TowerInput smallCrudeTower() {
    TowerInput t;
    t.label = "ATMOSPHERIC";
    t.components = {lightEnd("N2"), petroleumFraction("NAPH", 380, 0.73), water(),
                    petroleumFraction("KERO", 480, 0.81), petroleumFraction("RESID", 680, 0.92)};
    t.feeds = {{"CRUDE", 0.1, {0, 0.4, 0.002, 0.3, 0.298}, 480, 5 * bar, 7, FeedPlace::Furnace},
               {"STEAM", 0.01, {}, 530, 4 * bar, 8},
               {"KEROSTM", 0.003, {}, 530, 4 * bar}};
    t.products = {{"NAPHTHA", 1}, {"WATER", 1, StreamPhase::FreeWater}, {"RESIDUE", 8}};
    t.stages = 8;
    t.condenser = Condenser::Subcooled;
    t.condenserTemperature = 320;
    t.freeWater = true;
    t.pressures = {{1, 1.5 * bar}, {8, 1.8 * bar}};
    t.distillate = {.mole = 0.04};
    t.furnace = {.type = Furnace::OwnStage, .temperature = 620, .pressure = 2 * bar};
    t.strippers = {{.id = "KEROSTR",
                    .product = "KEROSENE",
                    .stages = 2,
                    .drawStage = 4,
                    .returnStage = 3,
                    .bottoms = {.mole = 0.025},
                    .steam = "KEROSTM"}};
    t.pumparounds = {{.id = "TOPPA", .drawStage = 4, .returnStage = 3, .flow = {.mole = 0.03}, .duty = -8e5}};
    t.specifications = {{.type = "MOLE-FRAC",
                         .value = 0.02,
                         .streams = {"NAPHTHA"},
                         .components = {"KERO"},
                         .vary = {.type = "MOLE-D"}}};
    t.tolerance = 1e-10;
    return t;
}

/// A solved tower that can write any number of reports.
struct Reported : Tower {
    explicit Reported(const TowerInput& input, Flowsheet where = Flowsheet::New, Caller caller = Caller::current())
        : Tower(input, where) {
        const auto trace = traceOf(caller, "tower for a report");
        run(library());
        EXPECT_TRUE(solved(*this));
    }
};

/// Returns a new report, without the blanks at the ends of its lines.
inline Lines reportOf(Tower& tower) {
    report::clear();
    tower.report(library());
    Lines lines = report::lines();
    for (std::string& line : lines) line.erase(line.find_last_not_of(' ') + 1);
    return lines;
}

/// Compares with `stored`, which the test includes from `file`, a path below tests/report/. Under
/// scripts/store-reports, writes the file instead.
inline void expectAsStored(const Lines& lines, const char* file, const char* stored) {
    if (const char* folder = std::getenv("TOWERMOD_STORE_REPORTS_IN")) {
        std::ofstream out(std::string(folder) + '/' + file, std::ios::binary);
        out << "R\"report(\n";
        for (const std::string& line : lines) out << line << '\n';
        ASSERT_TRUE(out << ")report\"" << std::endl) << "can't write " << file;
        return;
    }
    std::istringstream text(stored);
    std::string line;
    std::getline(text, line);  // the rest of the line that opens the string
    for (std::size_t i = 0; i < lines.size(); ++i) {
        ASSERT_TRUE(std::getline(text, line)) << "more than is stored in " << file << ": " << lines[i];
        ASSERT_EQ(lines[i], line) << file << ", line " << i + 2;
    }
    EXPECT_FALSE(std::getline(text, line)) << "not in the report, but in " << file << ": " << line;
}

inline bool holds(const std::string& line, const std::string& text) {
    return line.find(text) != std::string::npos;
}

inline Lines linesWith(const Lines& lines, const std::string& text) {
    Lines found;
    std::copy_if(lines.begin(), lines.end(), std::back_inserter(found),
                 [&](const auto& line) { return holds(line, text); });
    return found;
}

/// Returns the lines from the first one with `from` up to the next one with `upTo`, without empty lines and page
/// headings.
inline Lines between(const Lines& lines, const std::string& from, const std::string& upTo) {
    Lines part;
    for (const std::string& line : lines) {
        if (!part.empty() && holds(line, upTo)) break;
        if (part.empty() ? holds(line, from) : !line.empty() && !line.starts_with(report::pageMark))
            part.push_back(line);
    }
    return part;
}

/// Joins the lines by line feeds, with single blanks between words.
inline std::string words(const Lines& lines) {
    std::string text;
    for (const std::string& line : lines) {
        text += '\n';
        for (const char c : line)
            if (c != ' ' || (text.back() != ' ' && text.back() != '\n')) text += c;
    }
    return text;
}

/// Has two strippers, so that entries in their shared lists differ.
inline TowerInput twoStrippers() {
    TowerInput t = smallCrudeTower();
    t.specifications.clear();
    t.strippers.push_back({.id = "SECOND",
                           .product = "GASOIL",
                           .stages = 2,
                           .drawStage = 5,
                           .returnStage = 4,
                           .bottoms = {.mole = 0.002},
                           .reboilerDuty = 2e4});
    return t;
}

}  // namespace printed
