export {
  type ComputerAccessPolicy,
  readComputerAccessPolicy,
  readScopeSettings,
  resolveComputerAccessPolicy,
  resolveRequestReadScope
} from "./access-policy/computerAccessPolicy.ts"
export { narrowReadScope, READ_SCOPES, type ReadScope } from "./access-policy/readScopes.ts"
export {
  captureChangeIdentities,
  readEntryPaths
} from "./excluded-paths/captureChangeIdentities.ts"
export {
  type ApprovedProtectedFiles,
  createApprovedProtectedFiles
} from "./excluded-paths/createApprovedProtectedFiles.ts"
export {
  admitChangeSet,
  type ChangeAdmission,
  createChangeAdmission
} from "./excluded-paths/createChangeAdmission.ts"
export {
  createExcludedPaths,
  type EntryLocation,
  type ExcludedPaths
} from "./excluded-paths/createExcludedPaths.ts"
export {
  createExclusionChecks,
  type ExclusionChecks
} from "./excluded-paths/createExclusionChecks.ts"
export { DATA_VOLUME_NAMES } from "./excluded-paths/excludedNames.ts"
export { ExcludedPathError, refuseExcludedPath } from "./excluded-paths/ExcludedPathError.ts"
export type { Exclusion, ExclusionCause } from "./excluded-paths/Exclusion.ts"
export {
  describeDeclinedReads,
  describeExcludedNote,
  describeProtectedPaths
} from "./excluded-paths/protectedPathNotes.ts"
export { refuseLeavingProtectedPlace } from "./excluded-paths/refuseLeavingProtectedPlace.ts"
export type { WindowsDefaults, WindowsReadDescriptors } from "./excluded-paths/windowsNames.ts"
export { createFolderGrants, type FolderGrants } from "./grants/createFolderGrants.ts"
export type { FolderGrant, GrantableFolder, StoredFolder } from "./grants/FolderGrant.ts"
export type { WindowsFolders } from "./grants/readNativeWindowsGrant.ts"
export {
  type CheckedFolder,
  type EffectiveFolders,
  type ShownFolder,
  toShownEffectiveFolders,
  toShownFolders
} from "./grants/shownFolders.ts"
export { toDisplayPath } from "./grants/toDisplayPath.ts"
export {
  isProtectedWindowsGrant,
  isTooBroadByPath,
  type WindowsSystemLocations
} from "./grants/tooBroadFolders.ts"
export {
  parseWindowsFolderCapturePath,
  sameWindowsFolderDescriptor,
  windowsFolderDescriptorPath
} from "./grants/windowsFolders.ts"
export { addNote } from "./rulings/addNote.ts"
export {
  describeFolderAuthorization,
  describeReadRejection,
  describeRejection,
  describeWhatAsksAgain
} from "./rulings/approvalNotes.ts"
export { listChangedPaths, readTouchedPaths } from "./rulings/changedPaths.ts"
export {
  type ChangeSetDecision,
  type ReadDecision,
  toChangeSetDecision,
  toReadDecision
} from "./rulings/decisions.ts"
export { CHANGE_SET_FAILURE_CODES } from "./rulings/failureCodes.ts"
export { readChangeSetTier, type TieredFolder, touchesFolder } from "./rulings/folderTiers.ts"
export {
  type ChangeSetRuling,
  createOutsideCheck,
  ruleOnChangeSet
} from "./rulings/ruleOnChangeSet.ts"
export { collectProtectedReads } from "./read-scope/collectProtectedReads.ts"
export {
  createReadScopeCheck,
  type ReadScopeCheck,
  ReadScopeError
} from "./read-scope/createReadScopeCheck.ts"
export { listReadableFolders } from "./read-scope/listReadableFolders.ts"
export {
  listReadScopeRefusals,
  type ReadScopeRefusal,
  readRunningShellCall,
  recordReadScopeRefusal,
  runAsCommand,
  runShellCall,
  type ShellCall
} from "./read-scope/shellCall.ts"
