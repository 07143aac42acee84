export type {
  LocalBridgeOpening,
  LocalBridges,
  WaitingPrompts
} from "./createFolderAccessChannels.ts"
export type { OwnerReads } from "./createOwnerReads.ts"
export {
  type ComputerAccessDebugEvent,
  DesktopFolderAccessDebugEvents
} from "./DesktopFolderAccessDebugEvents.ts"
export {
  type ChatOffer,
  type FolderOffers,
  type OfferedFolder,
  offerProjectFolders,
  type ProjectOffer
} from "./effective/createFolderOffers.ts"
export {
  type FolderSnapshot,
  type FolderSnapshots,
  listGrantedFolders
} from "./effective/createFolderSnapshots.ts"
export { readSessionFolders, type SessionFolders } from "./effective/readSessionFolders.ts"
export { FolderAccess } from "./FolderAccess.ts"
export { listOskaDataFolders } from "./listOskaDataFolders.ts"
export { folderAccessRpcs } from "./rpc.ts"
export { AuthorizedFolders, type ChatProject } from "./store/AuthorizedFolders.ts"
