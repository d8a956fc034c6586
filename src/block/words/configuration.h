// The words that locate the configuration of the equation-oriented model in INT. The host arranges its tables;
// eo/section.h and eo/model.h are views of them.
//
// The tables of column sections have one slice for each section, the main column's first. A record table has a
// word for its width and one for its slots; its slices have width times slots words. In the tables of draws,
// pumparounds, heaters and coolers, the input of the main column must leave the last slot free.
#pragma once

#include "block/words/kinds.h"

namespace tower::configuration {

// One word for each section.
constexpr IntList ComponentCounts{1554};
constexpr IntList FeedCounts{1555};
constexpr IntList VapourDrawCounts{1556};
constexpr IntList LiquidDrawCounts{1557};
constexpr IntList WaterDrawCounts{1558};
constexpr IntList HeaterCounts{1559};
constexpr IntList CoolerCounts{1560};
constexpr IntList PumparoundCounts{1561};
constexpr IntList StripperCounts{1562};
constexpr IntList PressureStageCounts{1563};
constexpr IntList StageEfficiencyCounts{1564};
constexpr IntList ThermalEfficiencyCounts{1565};
constexpr IntList StageCounts{1567};
constexpr IntList DryStageMethods{1568};  // water K-value method of a stage without free water
constexpr IntList StripperMethods{1569};  // the method that the main column passes to its strippers
constexpr IntList WetStageMethods{1570};  // water K-value method of a stage with free water
constexpr IntList PhaseCodes{1571};
constexpr IntList WaterPositions{1572};
constexpr IntList RatedSectionCounts{1573};
constexpr IntList NumberingFlags{1581};
constexpr IntList DiagnosticLevels{1584};
constexpr IntList DutyCounts{1585};
constexpr IntList CondenserFlags{1588};
constexpr IntList ComponentEfficiencyCounts{1589};
constexpr RealList MassFlowFactors{1592};
constexpr RealList DutyFactors{1593};
constexpr RealList VapourVolumeFactors{1594};
constexpr RealList LiquidVolumeFactors{1595};
constexpr IntList WaterDissolvesFlags{1601};
constexpr IntList NormalisedEnthalpyFlags{1602};

/// The three words of a table of records.
struct RecordTable {
    IntWord width, slots;
    IntList start;
};
constexpr RecordTable RatedSectionTable{IntWord{1619}, IntWord{1620}, IntList{1622}};
constexpr RecordTable FeedTable{IntWord{1641}, IntWord{1642}, IntList{1644}};
constexpr RecordTable VapourDrawTable{IntWord{1646}, IntWord{1647}, IntList{1649}};
constexpr RecordTable LiquidDrawTable{IntWord{1651}, IntWord{1652}, IntList{1654}};
constexpr RecordTable WaterDrawTable{IntWord{1656}, IntWord{1657}, IntList{1659}};
constexpr RecordTable PumparoundTable{IntWord{1661}, IntWord{1662}, IntList{1664}};
constexpr RecordTable StripperTable{IntWord{1666}, IntWord{1667}, IntList{1669}};

/// A list with the same number of words for each section.
struct WordTable {
    IntWord words;
    IntList start;
};
constexpr WordTable ComponentListTable{IntWord{1637}, IntList{1639}};  // space for all components of the host
constexpr WordTable HeaterTable{IntWord{1671}, IntList{1673}};
/// Assumed: the host has space for one more cooler for each inner stage with a heat stream and a duty.
constexpr WordTable CoolerTable{IntWord{1675}, IntList{1677}};
constexpr WordTable StageEfficiencyTable{IntWord{1679}, IntList{1681}};
constexpr WordTable ThermalEfficiencyTable{IntWord{1683}, IntList{1685}};
constexpr WordTable PressureStageTable{IntWord{1691}, IntList{1693}};  // 2 words more than a section's stage limit
constexpr WordTable ThermoTable{IntWord{1695}, IntList{1697}};
constexpr WordTable OptionTable{IntWord{1699}, IntList{1701}};
constexpr WordTable ComponentEfficiencyTable{IntWord{1703},
                                             IntList{1706}};  // words for each component of the host
constexpr IntWord ComponentEfficiencyBlocks{1704};            // the host's component count
constexpr WordTable SizeTable{IntWord{1710}, IntList{1712}};
constexpr IntList FurnaceRecords{1688};
constexpr IntList SectionRecords{1716};  // EQXSEC50, which only the host reads
constexpr Int sectionRecordWords = 50;
constexpr IntWord FeedPartStages{2035};  // length of a section's slice in the next two lists
constexpr IntList VapourPartCounts{2037};
constexpr IntList LiquidPartCounts{2038};

// The connections between the sections.
constexpr IntList FirstConnectionBlocks{1586};
constexpr IntWord ConnectionBlockLimit{1719};
constexpr IntList ConnectionBlocks{1720};
constexpr IntWord PairsPerBlock{1723};  // the number of pairs is limited to the product of these two
constexpr IntWord PairBlocks{1724};
constexpr IntList ConnectionPairs{1725};

// The design specifications; the specification index changes fastest in each table.
constexpr IntWord ActiveSpecs{1566};
constexpr IntList SpecSlots{1625};
constexpr IntList SpecVariables{1626};  // two columns: the specification's variable, then its manipulated variable
constexpr IntList SpecEquations{1627};
constexpr IntList SpecStreamVariables{1631};
constexpr IntList SpecBaseVariables{1635};

// Data that are kept from one request to the next.
/// The pool word at which the kept model starts, or 0 without a kept model. If missing, the next request must also
/// compare the configuration with the input.
constexpr IntWord KeptModel{32};
constexpr IntWord ConfigureCount{35};
constexpr IntWord GroupBlockHandle{1753};  // the number of column groups, then the group of each variable
constexpr IntWord GroupBlockLocation{1754};
constexpr IntWord RowStartHandle{1755};
constexpr IntWord RowStartLocation{1756};
constexpr IntList KeptFlashCodes{1761};  // per inlet, from the configuration with ConfigureCount 1

}  // namespace tower::configuration
