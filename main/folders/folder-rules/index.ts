export {
  type ComputerAccessPolicy,
  readComputerAccessPolicy,
  readScopeSettings,
  resolveRequestReadScope
} from "./access-policy/computerAccessPolicy.ts"
export { captureChangeIdentities } from "./excluded-paths/captureChangeIdentities.ts"
export {
  type ApprovedProtectedFiles,
  createApprovedProtectedFiles
} from "./excluded-paths/createApprovedProtectedFiles.ts"
export { admitChangeSet } from "./excluded-paths/createChangeAdmission.ts"
export { createExcludedPaths, type ExcludedPaths } from "./excluded-paths/createExcludedPaths.ts"
export {
  createExclusionChecks,
  type ExclusionChecks
} from "./excluded-paths/createExclusionChecks.ts"
export { withoutDataVolume } from "./excluded-paths/excludedNames.ts"
export { ExcludedPathError } from "./excluded-paths/ExcludedPathError.ts"
export {
  describeDeclinedReads,
  describeProtectedPaths
} from "./excluded-paths/protectedPathNotes.ts"
export type {
  WindowsDefaults,
  WindowsReadDescriptors,
  WindowsRootBinding
} from "./excluded-paths/windowsNames.ts"
export { createFolderGrants, type FolderGrants } from "./grants/createFolderGrants.ts"
export type { GrantableFolder } from "./grants/FolderGrant.ts"
export type { WindowsFolders } from "./grants/readNativeWindowsGrant.ts"
export { realpathOfNearest } from "./grants/realpathOfNearest.ts"
export {
  type CheckedFolder,
  type EffectiveFolders,
  toShownEffectiveFolders,
  toShownFolders
} from "./grants/shownFolders.ts"
export { toDisplayPath } from "./grants/toDisplayPath.ts"
export { isTooBroadByPath, type WindowsSystemLocations } from "./grants/tooBroadFolders.ts"
export {
  hasSameRoot,
  parseWindowsFolderCapturePath,
  sameWindowsFolderDescriptor,
  windowsFolderDescriptorPath,
  windowsFoldersUpwards
} from "./grants/windowsFolders.ts"
export { addNote } from "./rulings/addNote.ts"
export {
  describeFolderAuthorization,
  describeReadRejection,
  describeRejection
} from "./rulings/approvalNotes.ts"
export { listChangedPaths } from "./rulings/changedPaths.ts"
export { type ChangeSetDecision, toChangeSetDecision, toReadDecision } from "./rulings/decisions.ts"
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
export {
  listReadScopeRefusals,
  type ReadScopeRefusal,
  runAsCommand,
  runShellCall
} from "./read-scope/shellCall.ts"
