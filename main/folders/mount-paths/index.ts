export { lookUpNameFoldings, readNameFoldings } from "./changeSetFoldings.ts"
export { createRealNames, type DiskResolver, type RealNames } from "./createRealNames.ts"
export {
  isCanonicalPathAtOrUnder,
  isWindowsDiskPath,
  isWindowsNativePath,
  rulesOf
} from "./diskPaths.ts"
export {
  createMountedFolders,
  type FoldedSegment,
  type FolderLevel,
  matchFolders,
  toFoldedSegments,
  toFolderLevels,
  toSegments
} from "./folderNames.ts"
export {
  checkMountPath,
  isLocalMountPath,
  namesOf,
  requireFolderDiskPath,
  toDiskPath,
  toFolderDiskPath,
  toFolderPath,
  toLocalMountPath,
  toMountPath
} from "./mountPaths.ts"
export { foldFully, foldName, type FoldingIn, isSameName } from "./nameFolding.ts"
export { hasSameIdentity, probeNameFolding } from "./probeNameFolding.ts"
export { createSessionVolumes, type SessionVolumes } from "./sessionVolumes.ts"
