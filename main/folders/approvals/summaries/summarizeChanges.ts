/*
 * Builds what an approval prompt says about a change set, and the shorter title used for undoing
 * it. Both go through summarizeTitle, which turns entries into changes, absorbs the contents of
 * folders and makes a title. An approval then adds folder lines where the title leaves names out,
 * protected files, and the kept bytes when they are many.
 */
import type { ApprovalSummary } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { ChangeTitle } from "#shared/desktop/computer-access/ChangeTitle.ts"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { readKeptBytes } from "#shared/desktop/files-layer/readKeptBytes.ts"
import { absorbFolderContents } from "./absorbFolderContents.ts"
import { type Change, type IsOutside, toChanges } from "./Change.ts"
import { fillFolderLines } from "./fillFolderLines.ts"
import { createToPlace, type ToPlace } from "./places.ts"
import { foldersRoom } from "./promptLengths.ts"
import { toProtectedFiles } from "./protectedFiles.ts"
import { type Title, toTitle } from "./toTitle.ts"

interface ChangesToTell {
  readonly entries: readonly ChangeSetEntry[]
  readonly mountedRoot: MountedRoot
  readonly homeRealPath: string
}

/** Whoever deletes so much may want the room. */
const MANY_BYTES = 1_000_000_000

/** What a person reads to decide: names, places, and what is lost. */
export function summarizeForApproval(
  changeSet: ChangesToTell & {
    readonly isOutside: IsOutside
    /** As an approval for more than once names them. */
    readonly chatFolders: readonly string[]
  }
): ApprovalSummary {
  const { changes, toPlace, title } = summarizeTitle(changeSet)
  const protectedFiles = toProtectedFiles(changeSet)
  const keptBytes = readKeptBytes(changeSet.entries)
  // A title line has a name only when it stands for one change. With as many named lines as
  // changes and none merely counted, folder lines would repeat the title.
  const isAllNamed =
    title.otherChanges === null &&
    title.changes.length === changes.length &&
    title.changes.every(({ name }) => name !== null)
  // protectedFiles and keptBytes are left out as keys when they don't apply. Exactly 1,000,000,000
  // bytes still count as many.
  return {
    ...title,
    ...(isAllNamed
      ? { folders: [], otherFolderCount: 0 }
      : fillFolderLines(changes, toPlace, foldersRoom(title, changeSet.chatFolders))),
    ...(protectedFiles && { protectedFiles }),
    ...(keptBytes >= MANY_BYTES && { keptBytes })
  }
}

/** What the same changes are called once they are made. */
export function summarizeForUndo(changeSet: ChangesToTell): ChangeTitle {
  // Picking the two fields keeps outsideFolderCount out of the result, as ChangeTitle is the type
  // promised here.
  const { changes, otherChanges } = summarizeTitle({ ...changeSet, isOutside: () => false }).title
  return { changes, otherChanges }
}

function summarizeTitle({
  entries,
  mountedRoot,
  homeRealPath,
  isOutside
}: ChangesToTell & { readonly isOutside: IsOutside }): {
  readonly changes: readonly Change[]
  readonly toPlace: ToPlace
  readonly title: Title
} {
  // Absorbing comes before grouping, so the title and the folder lines count the same changes.
  const changes = absorbFolderContents(toChanges(entries, { mountedRoot, isOutside }))
  const toPlace = createToPlace(homeRealPath)
  return { changes, toPlace, title: toTitle(changes, toPlace) }
}
