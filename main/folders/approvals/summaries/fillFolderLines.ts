import type { ApprovalSummary, FolderLine } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { Change } from "./Change.ts"
import type { ToPlace } from "./places.ts"
import { FOLDER_LINE_LENGTHS, folderLineLength } from "./promptLengths.ts"
import { toShownName } from "./shownText.ts"
import { toCommonNoun } from "./toTitle.ts"

type Filled = Pick<ApprovalSummary, "folders" | "otherFolderCount">

interface OpenLine {
  readonly changes: readonly Change[]
  readonly place: ReturnType<ToPlace>
  readonly names: string[]
}

/** Names what changes in which folder, as far as there is room: first the folders, then more of each one's names. */
export function fillFolderLines(
  changes: readonly Change[],
  toPlace: ToPlace,
  room: number
): Filled {
  const byFolder = Map.groupBy(changes, ({ folder }) => folder)
  let left = room - FOLDER_LINE_LENGTHS.otherFolders
  const lines: OpenLine[] = []
  for (const [folder, inFolder] of byFolder) {
    const place = toPlace(folder)
    const names = [toShownName(inFolder[0]!.name)]
    const length = folderLineLength({ displayPath: place.displayPath, names, otherCount: 1 })
    // A prompt that names nothing at all helps nobody.
    if (length > left && lines.length > 0) break
    left -= length
    lines.push({ changes: inFolder, place, names })
  }
  addNames(lines, left)
  return {
    folders: lines.map(({ changes: inFolder, place, names }): FolderLine => ({
      ...place,
      names,
      otherCount: inFolder.length - names.length,
      noun: toCommonNoun(inFolder)
    })),
    otherFolderCount: byFolder.size - lines.length
  }
}

/** One more for each folder in turn, until none has room. */
function addNames(lines: readonly OpenLine[], room: number): void {
  let left = room
  let open = lines
  while (open.length > 0) {
    open = open.filter(({ changes, names }) => {
      const next = changes[names.length]
      if (!next) return false
      const name = toShownName(next.name)
      const length = name.length + FOLDER_LINE_LENGTHS.nameSeparator
      if (length > left) return false
      left -= length
      names.push(name)
      return true
    })
  }
}
