#pragma once

// The names of the summaries by which the server shows each kind of entity, for headers.
namespace com::brindle::halcyon::api::scene {
class AOIBulletSummary;
class AOICircleWallSummary;
class AOICommonStateSummary;
class AOIMercenarySummary;
class AOINpcSummary;
class AOIPetSummary;
class AOIProtectedBuildingSummary;
class AOIRailwaySummary;
class AOIRoleSummary;
class AOITrapSummary;
class AOITriggerSummary;
class AOIWildDigSummary;
}  // namespace com::brindle::halcyon::api::scene
