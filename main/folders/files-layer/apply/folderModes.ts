import type {
  ChangeSet,
  ChangeSetEntry,
  ChangeSetEntryOf
} from "#shared/desktop/files-layer/ChangeSet.ts"
import { type DiskFolder, PERMISSION_BITS } from "../../disk-access/index.ts"
import { toFolderPath } from "../../mount-paths/index.ts"
import { setMetadata } from "./copyOnDisk.ts"
import type { PathMap } from "./createPathMap.ts"
import { depthOf } from "./upwards.ts"

const GROUP_AND_OTHERS = 0o077

/**
 * Takes the rights of group and others away at once that they are to lose: what lands in the folder is not
 * meant for them. Gives the mode from before, or null when nothing had to be taken away.
 */
export async function tightenFolder({
  folder,
  entry,
  begin = () => {}
}: {
  readonly folder: DiskFolder
  readonly entry: ChangeSetEntryOf<"metadata_changed">
  readonly begin?: () => void
}): Promise<number | null> {
  if (entry.mode === undefined) return null
  const path = toFolderPath(entry.path)
  const stat = await folder.lstat(path)
  if (stat === null) return null
  const current = stat.mode & PERMISSION_BITS
  const lost = readLostRights(current, entry.mode)
  if (lost === 0) return null
  begin()
  await folder.setMode(path, current & ~lost)
  return current
}

/** What group and others may do now and not with another mode. */
export function readLostRights(current: number, wanted: number): number {
  return current & ~wanted & GROUP_AND_OTHERS
}

/** Runs when all else is done, from the inside out: a folder may become one that nobody can change. */
export function listFolderModes(
  {
    changeSet,
    folder,
    madeFolders,
    paths
  }: {
    readonly changeSet: ChangeSet
    readonly folder: DiskFolder
    /** Those that this apply has made: one that was found keeps its own. */
    readonly madeFolders: { readonly has: (entry: ChangeSetEntry) => boolean }
    readonly paths: PathMap
  },
  /** By the paths from before the apply. */
  folderChanges: readonly ChangeSetEntryOf<"metadata_changed">[]
): readonly { readonly entry: ChangeSetEntry; readonly run: () => Promise<void> }[] {
  const made = changeSet.entries.flatMap((entry) =>
    entry.type === "folder_created"
      ? [
          {
            entry,
            run: async () => {
              if (madeFolders.has(entry)) await setMetadata(folder, toFolderPath(entry.path), entry)
            }
          }
        ]
      : []
  )
  const changed = folderChanges.map(paths.place).map((entry) => ({
    entry,
    run: () => setMetadata(folder, toFolderPath(entry.path), entry)
  }))
  return [...made, ...changed]
    .map((mode) => ({ mode, depth: depthOf(mode.entry.path) }))
    .toSorted((left, right) => right.depth - left.depth)
    .map(({ mode }) => mode)
}
