export type { LocalBridgeOpening, LocalBridges } from "./createFolderAccessChannels.ts"
export {
  type ComputerAccessDebugEvent,
  DesktopFolderAccessDebugEvents
} from "./DesktopFolderAccessDebugEvents.ts"
export { type FolderOffers, offerProjectFolders } from "./effective/createFolderOffers.ts"
export {
  type FolderSnapshot,
  type FolderSnapshots,
  listGrantedFolders
} from "./effective/createFolderSnapshots.ts"
export type { SessionFolders } from "./effective/readSessionFolders.ts"
export { FolderAccess } from "./FolderAccess.ts"
export { listOskaDataFolders } from "./listOskaDataFolders.ts"
export { folderAccessRpcs } from "./rpc.ts"
export { AuthorizedFolders } from "./store/AuthorizedFolders.ts"
