import { statfs } from "node:fs/promises"
import { posix } from "node:path"
import type { ChangeSet, ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { traitsOf } from "#shared/desktop/files-layer/changeSetEntryTraits.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import {
  isLocalMountPath,
  rulesOf,
  type SessionVolumes,
  toDiskPath
} from "../../mount-paths/index.ts"

/** Volumes by the mount paths that lie on them. */
export interface SpaceVolumes {
  /** Null when none does. */
  readonly volumeHolding: (mountPath: string) => string | null
  readonly readFreeBytes: (volume: string) => Promise<number>
}

/** The first volume that can't take what a change set brings. Null when all can. */
export async function findSpaceShortage({
  changeSet,
  volumes,
  readSize
}: {
  readonly changeSet: ChangeSet
  readonly volumes: SpaceVolumes
  readonly readSize: (mountPath: string) => Promise<number>
}): Promise<{ readonly newBytes: number } | null> {
  const totals = new Map<string, number>()
  for (const entry of changeSet.entries) {
    const bytes = await readLandedBytes(entry, volumes, readSize)
    const volume = bytes > 0 ? volumes.volumeHolding(entry.path) : null
    if (volume !== null) totals.set(volume, (totals.get(volume) ?? 0) + bytes)
  }
  for (const [volume, newBytes] of totals) {
    const freeBytes = await volumes.readFreeBytes(volume)
    // What is no number is no promise of room.
    if (!(freeBytes >= newBytes)) return { newBytes }
  }
  return null
}

async function readLandedBytes(
  entry: ChangeSetEntry,
  { volumeHolding }: SpaceVolumes,
  readSize: (mountPath: string) => Promise<number>
): Promise<number> {
  if (entry.type !== "moved") return traitsOf(entry).newBytes(entry)
  if (entry.kind !== "file" || !isLocalMountPath(entry.from)) return 0
  return volumeHolding(entry.from) === volumeHolding(entry.path) ? 0 : readSize(entry.from)
}

export function createSpaceVolumes(
  diskRoot: MountedRoot,
  volumes: Pick<SessionVolumes, "volumeHolding">
): SpaceVolumes {
  /** A folder on each volume, by which the system knows it. */
  const folders = new Map<string, string>()
  /** Entries of one folder lie on one volume, unless one of them is a volume itself. */
  const known = new Map<string, string | null>()
  return {
    volumeHolding(mountPath) {
      const folder = posix.dirname(mountPath)
      const before = known.get(folder)
      if (before !== undefined) return before
      const diskPath = toDiskPath(folder, diskRoot)
      const volume = diskPath === null ? null : volumes.volumeHolding(diskPath)
      if (volume !== null && diskPath !== null) folders.set(volume, diskPath)
      known.set(folder, volume)
      return volume
    },
    async readFreeBytes(volume) {
      for (let folder = folders.get(volume) ?? ""; ; folder = rulesOf(folder).dirname(folder)) {
        try {
          const { bavail, bsize } = await statfs(folder)
          return bavail * bsize
        } catch (error) {
          // The change set makes the folder only later.
          if (rulesOf(folder).dirname(folder) === folder) throw error
        }
      }
    }
  }
}
