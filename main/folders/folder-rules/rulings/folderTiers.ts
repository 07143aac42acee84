/*
 * Weighs a change set against the folders for which the user has set a tier, and tells whether a
 * change set reaches a given folder. Entries become disk paths first, then each path is matched
 * with its innermost holding folder. A single read-only match decides for the whole set, while
 * auto approval needs every path to be in such a folder. Where the folding of names is unknown,
 * the checks that protect a folder fold fully.
 */
import { FOLDER_TIERS, type FolderTier } from "#shared/desktop/files-layer/approvals.ts"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { FULL_FOLDING, type MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { foldName, type FoldingIn, toFoldedSegments, toSegments } from "../../mount-paths/index.ts"
import {
  DATA_VOLUME_NAMES,
  isOnDataVolume,
  withoutDataVolume
} from "../excluded-paths/excludedNames.ts"
import {
  type ChangedPath,
  listChangedPaths,
  readTouchedPaths,
  toStagingEntries
} from "./changedPaths.ts"
import { holdsChange, toHoldingFolder } from "./findHolders.ts"

/** A folder for which the user has set something. */
export interface TieredFolder {
  /** Of the disk. */
  readonly folder: string
  readonly tier: FolderTier
}

export type ChangeSetTier =
  | { readonly type: typeof FOLDER_TIERS.readOnly; readonly folder: string }
  | { readonly type: typeof FOLDER_TIERS.autoApprove | typeof FOLDER_TIERS.ask }

/** What the user's settings say of a change set. Of folders in each other the inner one decides. */
export function readChangeSetTier({
  entries,
  stagingFolders,
  mountedRoot,
  tieredFolders,
  foldingIn
}: {
  readonly entries: readonly ChangeSetEntry[]
  readonly stagingFolders: readonly string[]
  readonly mountedRoot: MountedRoot
  readonly tieredFolders: readonly TieredFolder[]
  readonly foldingIn: FoldingIn
}): ChangeSetTier {
  // A move within the mount gives two paths, so taking an entry out of a read-only folder is found
  // by its source. Staging folders count too, because the apply writes there.
  const changedPaths = [...entries, ...toStagingEntries(stagingFolders)].flatMap((entry) =>
    listChangedPaths(entry, mountedRoot)
  )
  // Auto approval rests on this lookup alone, so a match found only by assuming full folding
  // approves nothing.
  const findExact = createHolderLookup(tieredFolders, foldingIn)
  // Where nobody knows whether "Notes" is "notes", what is kept from changes is kept in both.
  const findFolded = createHolderLookup(
    tieredFolders,
    (folder) => foldingIn(folder) ?? FULL_FOLDING
  )
  // A set without changed paths ends as `ask`.
  let isAutoApproved = changedPaths.length > 0
  for (const changed of changedPaths) {
    const exact = findExact(changed)
    // Both are needed. Say "/a" is read-only, "/a/notes" is auto-approved, and "/a/Notes/x"
    // changes: full folding finds the inner folder, and only a lookup that keeps the two spellings
    // apart finds "/a".
    const readOnly = [findFolded(changed), exact].find(
      (holder) => holder?.tier === FOLDER_TIERS.readOnly
    )
    if (readOnly) return { type: FOLDER_TIERS.readOnly, folder: readOnly.folder }
    // A path in no tiered folder lands here as well. The loop goes on, since a later path may
    // still be in a read-only folder.
    if (exact?.tier !== FOLDER_TIERS.autoApprove) isAutoApproved = false
  }
  return { type: isAutoApproved ? FOLDER_TIERS.autoApprove : FOLDER_TIERS.ask }
}

function createHolderLookup(
  tieredFolders: readonly TieredFolder[],
  foldingIn: FoldingIn
): (changed: ChangedPath) => TieredFolder | undefined {
  // Sorted once by depth, "/a/b" before "/a", so the first match is the innermost. Folders without
  // a holder, such as "/", are left out.
  const fromInnermost = tieredFolders
    .flatMap((tiered) => {
      const holder = toHoldingFolder(tiered.folder, foldingIn)
      return holder === null ? [] : [{ tiered, holder }]
    })
    .toSorted((one, other) => other.holder.segments.length - one.holder.segments.length)
  return (changed) => fromInnermost.find(({ holder }) => holdsChange(holder, changed))?.tiered
}

/** Whether a change set reaches a folder: in it, the folder itself, or one above that goes as a whole. */
export function touchesFolder({
  entries,
  mountedRoot,
  folder,
  foldingIn
}: {
  readonly entries: readonly ChangeSetEntry[]
  readonly mountedRoot: MountedRoot
  readonly folder: string
  readonly foldingIn: FoldingIn
}): boolean {
  const segments = toFoldedSegments(folder, (holder) => foldingIn(holder) ?? FULL_FOLDING)
  // The data volume's prefix is taken off both sides, so a place compares equal whether or not it
  // is spelled with it.
  const line = isOnDataVolume(segments.map(({ name }) => name))
    ? segments.slice(DATA_VOLUME_NAMES.length)
    : segments
  return entries.some((entry) =>
    readTouchedPaths(entry, mountedRoot).some((path) => {
      const names = withoutDataVolume(toSegments(path))
      // Compares only as many names as both have. For the folder "/a/b", the paths "/a/b/c" and
      // "/a" match, and "/a/x" fails at the second name.
      return line
        .slice(0, names.length)
        .every(({ folding, folded }, index) => foldName(names[index]!, folding) === folded)
    })
  )
}
