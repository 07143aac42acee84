export { checkDisk } from "./checkDisk.ts"
export { entryPath } from "./entryPath.ts"
export { measuredFreed } from "./measuredFreed.ts"
export type { StorageSnapshot } from "./StorageSnapshot.ts"
