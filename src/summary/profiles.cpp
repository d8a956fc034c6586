/*
 * Keeps values by stage as profiles that can be created and thinned out together. byComponent and
 * byStage list the members by pointer, and both the constructor and select work through these
 * lists. A new profile must be added to one of them, or it is neither sized nor reduced.
 */
#include "summary/profiles.h"

#include "host/hdb.h"

namespace tower {

Profile Profile::select(std::span<const Int> stages) const {
    Profile chosen(0, 0, width_);
    // Copies the whole width of a stage, in the order given: with width 2, stages 1 and 3 give
    // values 1, 2, 5 and 6.
    for (const Int stage : stages) chosen.values_.insert(chosen.values_.end(), from(stage), from(stage + 1));
    return chosen;
}

std::vector<Profile*> StageProfiles::byComponent() {
    return {&liquid,  &vapour,           &firstLiquid,      &equilibrium,
            &kValues, &kVapourOverWater, &kWaterOverLiquid, &efficiencies};
}

std::vector<Profile*> StageProfiles::byStage() {
    std::vector<Profile*> profiles = {&temperature,
                                      &pressure,
                                      &duty,
                                      &liquidTemperature,
                                      &vapourTemperature,
                                      &liquidEnthalpy,
                                      &vapourEnthalpy,
                                      &firstLiquidEnthalpy,
                                      &waterEnthalpy,
                                      &waterMolarDensity,
                                      &equilibriumLiquidEnthalpy,
                                      &equilibriumVapourEnthalpy};
    for (PhaseDetails* phase : {&liquidDetails, &vapourDetails, &firstLiquidDetails, &equilibriumLiquidDetails,
                                &equilibriumVapourDetails})
        profiles.insert(profiles.end(), {&phase->molarDensity, &phase->molarMass});
    for (auto& ofBasis : flows_)
        for (Profile& profile : ofBasis) profiles.push_back(&profile);
    return profiles;
}

StageProfiles::StageProfiles(Int stageCount, Int components) : stages(stageCount) {
    // Until a value is set, it reads as missing.
    for (Profile* profile : byComponent()) *profile = Profile(stages, missingReal(), components);
    for (Profile* profile : byStage()) *profile = Profile(stages, missingReal());
}

StageProfiles StageProfiles::select(std::span<const Int> chosen) const {
    // The lists must come from the copy, since their pointers lead to the object's own members;
    // the original stays unchanged.
    StageProfiles result = *this;
    result.stages = static_cast<Int>(chosen.size());
    for (const auto& profiles : {result.byComponent(), result.byStage()})
        for (Profile* profile : profiles) *profile = profile->select(chosen);
    return result;
}

}  // namespace tower
