export {
  ApplyRecordsDamaged,
  fileChangeSet,
  readChangeSet,
  unfileChangeSet,
  updateChangeSet
} from "./changeSetFile.ts"
export { describeNewBytes, digestPiece } from "./describeNewBytes.ts"
export { followChangeSets } from "./followChangeSets.ts"
export { areRecordsHeld, holdRecords } from "./holdRecords.ts"
export { keepPreviousVersion } from "./keepPreviousVersion.ts"
export { type LandingNotes, openLandingNotes, readLandingNotes } from "./landingNotes.ts"
export {
  type ApplyRecords,
  type JournaledStep,
  openApplyRecords,
  readMountedRoot,
  syncEntries,
  syncFolders,
  toApplyRecordsName
} from "./openApplyRecords.ts"
export { readApplyJournal } from "./readApplyJournal.ts"
export { type EntryState, readEntryState } from "./readEntryState.ts"
export { readLanding } from "./readLandings.ts"
export { type FiledApply, readUndoFolder } from "./readUndoFolder.ts"
export { removeRecords, toStagePrefix } from "./removeRecords.ts"
export { readSealState } from "./seal.ts"
export { createStandings, type Standing, type Standings } from "./standings.ts"
export { openUndoProgress, readUndoProgress } from "./undoProgress.ts"
