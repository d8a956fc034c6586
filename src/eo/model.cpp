#include "eo/model.h"

#include "block/vary_list.h"
#include "host/cu.h"
#include "host/pool.h"

namespace tower {

ModelSpec::ModelSpec(const ColumnBlock& tower, Int number)
    : tower_(&tower), number_(number), count_(CU_NTCM10[Ntcm10::DesignSpecs]) {}

Int ModelSpec::code() const {
    return tower_->ints(SpecType)[number_];
}

Int ModelSpec::varyCode() const {
    return VaryList(*tower_).codes[number_];
}

bool ModelSpec::onCooler() const {
    if (type().model.group != SpecGroup::Duty) return false;
    Int local = stage();
    for (Int k = 0; k <= ColumnSection(*tower_, 0).strippers().count(); ++k) {
        const ColumnSection section(*tower_, k);
        if (local <= section.stages()) return section.coolerOn(local) != 0;
        local -= section.stages();
    }
    return false;
}

Int ModelSpec::stage() const {
    return tower_->iworkAt(CU_NTCM11[Ntcm11::SpecStage])[number_];
}

Int ModelSpec::component(Int j) const {
    return tower_->iworkAt(CU_NTCM11[Ntcm11::SpecComponents])[number_ + count_ * j];
}

Int ModelSpec::streamList(Int list, Int j) const {
    return tower_->iworkAt(CU_NTCM11[Ntcm11::SpecStreams])[number_ + count_ * (list - 1 + 3 * j)];
}

Int ModelSpec::baseList(Int list, Int j) const {
    return tower_->iworkAt(CU_NTCM11[Ntcm11::SpecBase])[number_ + count_ * (list - 1 + 3 * j)];
}

const Int* ModelSpec::propertySet() const {
    return &tower_->iworkAt(CU_NTCM11[Ntcm11::PropertyRecords])[16 * (number_ - 1) + 1];
}

Model::Model(const ColumnBlock& block) : tower(block), name(unpackText(block.host.id, 2)) {}

bool Model::newtonSolve() const {
    return isTrue(CU_NTCM23[Ntcm23::NewtonSolve]);
}

Counts Model::offset(Int number) const {
    Counts before;
    for (Int k = 0; k < number; ++k) before += section(k).size().own;
    return before;
}

Counts Model::specificationOffset() const {
    return connectionOffset() += {0, size().connections, 2 * size().connections};
}

Int Model::stageOffset(Int number) const {
    Int before = 0;
    for (Int k = 0; k < number; ++k) before += section(k).stages();
    return before;
}

List<ConnectionPair> Model::pairs() const {
    const Int limit = tower.integer(configuration::PairsPerBlock) * tower.integer(configuration::PairBlocks);
    return recordsAt<ConnectionPair>(tower.ints(configuration::ConnectionPairs), 0, limit);
}

List<ConnectionBlock> Model::blocks() const {
    return recordsAt<ConnectionBlock>(tower.ints(configuration::ConnectionBlocks), 0,
                                      tower.integer(configuration::ConnectionBlockLimit));
}

Int Model::specifications() const {
    return BlockInput::count(CU_NTCM10[Ntcm10::DesignSpecs]);
}

Counts Model::total() const {
    return {tower.count(ModelVariables), tower.count(ModelEquations), tower.count(ModelNonzeros)};
}

Counts Model::capacity() const {
    auto room = [&](Int array) { return tower.location(array + 1) - tower.location(array); };
    return {room(work::Variables), room(work::Residuals), room(work::NonzeroRows)};
}

Int& Model::groupCount() const {
    return poolInt(tower.integer(configuration::GroupBlockLocation));
}

List<Int> Model::columnGroups() const {
    return poolInts(tower.integer(configuration::GroupBlockLocation) + 1, total().nonzeros);
}

List<Int> Model::rowStarts() const {
    return poolInts(tower.integer(configuration::RowStartLocation), total().nonzeros);
}

}  // namespace tower
