import { existsSync } from "node:fs"
import { createHandleEntrance, pinByHandle } from "./enterByHandle.ts"
import { enterByPath, pinByPath } from "./enterByPath.ts"

/** A folder that was reached without following a link, held for one operation. */
export interface EnteredFolder {
  /** Where the system finds an entry of it; the folder itself has no name. */
  readonly at: (name: string) => string
  /** Fails when the folder was another one meanwhile. */
  readonly leave: () => Promise<void>
}

/** An entry that is no link, held for one operation. */
export interface PinnedEntry {
  readonly place: string
  readonly release: () => Promise<void>
}

/** How this machine makes sure that a path leads nowhere else. */
export interface DiskEntrance {
  readonly enterFolder: (diskFolder: string) => Promise<EnteredFolder>
  readonly pinEntry: (place: string) => Promise<PinnedEntry>
}

export const pathEntrance: DiskEntrance = { enterFolder: enterByPath, pinEntry: pinByPath }

export function createEntrance(): DiskEntrance {
  return process.platform === "linux" && existsSync("/proc/self/fd")
    ? { enterFolder: createHandleEntrance(), pinEntry: pinByHandle }
    : pathEntrance
}
