#include "devhost/host/streams.h"

#include <algorithm>
#include <functional>
#include <numeric>
#include <span>
#include <sstream>
#include <stdexcept>

#include "block/words/results.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/parts.h"
#include "devhost/host/pool.h"
#include "devhost/host/strict.h"
#include "devhost/host/text.h"
#include "host/hdb.h"
#include "host/ku.h"
#include "host/pool_records.h"
#include "host/report/heat_curves.h"
#include "host/streams/xst.h"

namespace devhost {

namespace {

enum StreamClass : Int { MaterialClass = 1, HeatClass = 2 };

// Words of the descriptor, counted from its location. The library itself writes further ones (13, 29).
constexpr Int classWord = 1, idWord = tower::StreamRecord::Id, idWords = 2, descriptorWords = 40;

Int vectorWords(Int streamClass) {
    return streamClass == MaterialClass ? model().size() + tower::streamTail : 1;
}

struct Stream {
    Int descriptor, streamClass;
    Real* vector;

    explicit Stream(Int reference) : descriptor(HDB_LOCATI(reference)) {
        if (descriptor == 0) throw std::invalid_argument("there is no stream " + std::to_string(reference));
        streamClass = HDB_PLEX[descriptor + classWord - 1];
        vector = reinterpret_cast<Real*>(HDB_PLEX + descriptor + descriptorWords - 1);
    }
    Real& tail(tower::StreamWord word) const { return streamWord(vector, word); }
    void setMissing() const { std::fill_n(vector, vectorWords(streamClass), tower::missingReal()); }
};

Int create(const std::string& id, StreamClass streamClass) {
    const pool::Block record = pool::allocate(descriptorWords + vectorWords(streamClass));
    if (record.handle == 0) throw std::runtime_error("the pool has no space for stream " + id);
    std::fill_n(HDB_PLEX + record.location - 1, descriptorWords, 0);
    HDB_PLEX[record.location + classWord - 1] = streamClass;
    packText(id, HDB_PLEX + record.location + idWord - 1, idWords);
    pool::placeReals(record.handle, descriptorWords);
    Stream(record.handle).setMissing();
    return record.handle;
}

Int scratchStreams[2];  // one of each class

}  // namespace

void layOutScratchStreams() {
    scratchStreams[MaterialClass - 1] = create("SCRATCH", MaterialClass);
    scratchStreams[HeatClass - 1] = create("SCRATCH", HeatClass);
}

namespace streams {

Int material(const std::string& id) {
    return create(id, MaterialClass);
}

Int material(const std::string& id, const std::vector<Real>& flows, Real T, Real P) {
    const Int reference = material(id);
    setFlows(reference, flows, T, P);
    return reference;
}

void setFlows(Int reference, const std::vector<Real>& flows, Real T, Real P) {
    const Stream stream(reference);
    const std::size_t n = model().size();
    if (flows.size() != n)
        throw std::invalid_argument("stream " + id(reference) + " needs a flow for each component");
    const Real total = std::accumulate(flows.begin(), flows.end(), 0.0);
    stream.setMissing();
    std::ranges::copy(flows, stream.vector);
    stream.tail(tower::StreamWord::TotalFlow) = total;
    if (!(total > 0)) return;
    const FlashResult flash = flashTP(model(), flows, T, P);
    if (!flash.converged) {
        std::ostringstream sentence;
        sentence << "stream " << id(reference) << " has no state at " << T << " K and " << P
                 << " Pa: devhost needs " << coldest << " to " << hottest << " K, and a pressure above 0";
        throw std::invalid_argument(sentence.str());
    }
    describeState(stream.vector, flash);
}

Int heat(const std::string& id) {
    return create(id, HeatClass);
}

Int heat(const std::string& id, Real duty) {
    const Int reference = heat(id);
    setDuty(reference, duty);
    return reference;
}

std::string id(Int stream) {
    return unpackTrimmed(HDB_PLEX + Stream(stream).descriptor + idWord - 1, idWords);
}

bool isMaterial(Int stream) {
    return Stream(stream).streamClass == MaterialClass;
}

bool calculated(Int stream) {
    const Stream s(stream);
    return tower::given(s.streamClass == MaterialClass ? s.tail(tower::StreamWord::TotalFlow) : *s.vector);
}

Material read(Int reference) {
    using enum tower::StreamWord;
    const Stream s(reference);
    if (s.streamClass != devhost::MaterialClass) throw std::invalid_argument(id(reference) + " is a heat stream");
    Material m;
    m.flows.assign(s.vector, s.vector + model().size());
    m.total = s.tail(TotalFlow);
    m.T = s.tail(Temperature);
    m.P = s.tail(Pressure);
    m.vapourFraction = s.tail(VapourFraction);
    m.entropy = s.tail(Entropy);
    m.density = s.tail(Density);
    m.molarMass = s.tail(MolarMass);
    m.enthalpy = m.total > 0 ? m.total * m.molarMass * s.tail(Enthalpy) : 0;
    return m;
}

Real duty(Int stream) {
    return *Stream(stream).vector;
}

void setDuty(Int stream, Real duty) {
    *Stream(stream).vector = duty;
}

}  // namespace streams

void describeState(Real* vector, const FlashResult& flash) {
    using enum tower::StreamWord;
    const auto tail = [&](tower::StreamWord word) -> Real& { return streamWord(vector, word); };
    Real mass = 0;
    for (int c = 0; c < model().size(); ++c) mass += vector[c] * model()[c].molarMass;
    const Real molarMass = mass / tail(TotalFlow);
    tail(Temperature) = flash.T;
    tail(Pressure) = flash.P;
    tail(Enthalpy) = flash.enthalpy / molarMass;
    tail(VapourFraction) = flash.vapourFraction;
    tail(LiquidFraction) = 1 - flash.vapourFraction;
    tail(Entropy) = flash.entropy / molarMass;
    tail(Density) = molarMass / flash.volume;
    tail(MolarMass) = molarMass;
}

}  // namespace devhost

using devhost::Stream;

void XST_LOCATS(const Int& stream, Int& descriptor, Int& vector, Int& streamClass, Int& out) {
    descriptor = HDB_LOCATI(stream);
    out = 0;
    vector = descriptor == 0 ? 0 : descriptor + devhost::descriptorWords;
    streamClass = descriptor == 0 ? 0 : Stream(stream).streamClass;
}

// Only the first substream has contents, and its vector has offset 0.
Int XST_NPHASE(const Int&) {
    return devhost::answers().substreams;
}
Int XST_LPHASE(const Int&, const Int&) {
    return 0;
}
void XST_STRVEC(const Int& streamClass, const Int& substreams, Int* vectors1, Int* vectors2) {
    std::fill_n(vectors1, substreams, 0);
    std::fill_n(vectors2, substreams, streamClass);
}

void XST_SMISSO(const Int& outlets, const Int* outletList) {
    for (Int o = 0; o < outlets; ++o)
        if (HDB_LOCATI(outletList[o]) != 0) Stream(outletList[o]).setMissing();
}

void XST_SCPACK(const Int& feeds, const Int* feedList, Int& components, Int* componentList) {
    components = 0;
    for (Int c = 0; c < devhost::model().size(); ++c) {
        const bool fed = std::any_of(feedList, feedList + feeds, [&](Int reference) {
            if (HDB_LOCATI(reference) == 0) return false;
            const Stream feed(reference);
            return feed.streamClass == devhost::MaterialClass && feed.vector[c] > 0 &&
                   tower::given(feed.vector[c]);
        });
        if (fed) componentList[components++] = c + 1;
    }
}

void XST_SDUMMY(const Int& streamClass, Int& vector, Int& scratchClass) {
    devhost::calls::record("XST_SDUMMY", streamClass);
    const Int scratch = devhost::scratchStreams[streamClass - 1];
    Stream(scratch).setMissing();
    vector = HDB_LOCATI(scratch) + devhost::descriptorWords;
    scratchClass = streamClass;
}

void XST_APSCPY(const Int& streamClass, const Int& from, const Int& to) {
    std::copy_n(HDB_PLEX + from - 1, devhost::vectorWords(streamClass), HDB_PLEX + to - 1);
}

void HDB_COPY(const Int* from, Int* to, const Int& words) {
    std::copy_n(from, words, to);
}

namespace {
Real* vectorAt(Int poolWord) {
    return reinterpret_cast<Real*>(HDB_PLEX + poolWord - 1);
}
}  // namespace

void XST_SMISS(const Int& streamClass, const Int& vector) {
    std::fill_n(vectorAt(vector), devhost::vectorWords(streamClass), tower::missingReal());
    if (streamClass == devhost::MaterialClass) std::fill_n(vectorAt(vector), devhost::model().size() + 1, 0.0);
}

Real XST_SAVEMW(const Int& vector) {
    Real moles = 0, mass = 0;
    for (int c = 0; c < devhost::model().size(); ++c) {
        moles += vectorAt(vector)[c];
        mass += vectorAt(vector)[c] * devhost::model()[c].molarMass;
    }
    return moles > 0 ? mass / moles : tower::missingReal();
}

/// Mixes streams at the lowest of their pressures.
void XST_SMIX(const Int& count, const Int* list, const Int& streamClass, const Int& vector, const Int& workStart,
              Int* workList, const Int& workLength, Int* work, Int*) {
    using namespace devhost;
    strict::require(workLength >= 2 * count + 2 && tower::given(workStart), "XST_SMIX: not enough work space");
    std::copy_n(list, count, workList);
    std::fill_n(work, workLength, 0);
    XST_SMISS(streamClass, vector);
    Real* const mixed = vectorAt(vector);
    Real &total = mixed[model().size()], enthalpy = 0, P = tower::missingReal();
    for (const Int reference : std::span(list, count)) {
        const streams::Material part = streams::read(reference);
        if (!streams::calculated(reference) || part.total <= 0) continue;
        std::transform(part.flows.begin(), part.flows.end(), mixed, mixed, std::plus{});
        total += part.total;
        enthalpy += part.enthalpy;
        P = std::min(P, part.P);
    }
    if (total > 0) describeState(mixed, flashPH(model(), {mixed, mixed + model().size()}, P, enthalpy / total));
}

void KU_SMULT(const Int& inlet, const Real& factor) {
    const Stream stream(inlet);
    if (stream.streamClass != devhost::MaterialClass) return;
    for (Int c = 0; c < devhost::model().size(); ++c) stream.vector[c] *= factor;
    stream.tail(tower::StreamWord::TotalFlow) *= factor;
}
