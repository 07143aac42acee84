import {
  countSpreadsheetRepresentedCells,
  SPREADSHEET_CHANGE_LIMITS,
  type SpreadsheetCellStyle,
  type SpreadsheetWorkbookChange,
  type WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import type { AutosaveQueue, LegacyTransaction } from "../transactions.ts"

type GetPatchSource = () => WorkbookPatchSource | null

/** `payloadBytes`: how long the changes are as JSON. They join the last ones while one save can hold both. */
export function recordLegacyChanges(
  queue: AutosaveQueue,
  changes: readonly SpreadsheetWorkbookChange[],
  payloadBytes: number,
  getPatchSource: GetPatchSource
): AutosaveQueue {
  const batch: LegacyTransaction = {
    exportMode: "legacy",
    changes,
    payloadBytes,
    representedCells: countSpreadsheetRepresentedCells(changes),
    richTextFontCells: getRichTextFontCells(changes, getPatchSource)
  }
  const open = queue.at(-1)
  const joined = open?.exportMode === "legacy" ? joinLegacyAutosaveBatches(open, batch) : null
  return joined ? [...queue.slice(0, -1), joined] : [...queue, batch]
}

/** Null when no save can hold both. */
export function joinLegacyAutosaveBatches(
  batch: LegacyTransaction,
  next: LegacyTransaction
): LegacyTransaction | null {
  const changes = [...batch.changes, ...next.changes]
  const representedCells = batch.representedCells + next.representedCells
  // Of two lists in brackets one is left, and a comma comes in between.
  const payloadBytes = batch.payloadBytes + next.payloadBytes - 1
  const { maxChanges, maxRepresentedCells, maxBatchBytes } = SPREADSHEET_CHANGE_LIMITS
  const isTooLarge =
    changes.length > maxChanges ||
    representedCells > maxRepresentedCells ||
    payloadBytes > maxBatchBytes
  if (isTooLarge) return null
  const richTextFontCells = new Set([...batch.richTextFontCells, ...next.richTextFontCells])
  return { exportMode: "legacy", changes, payloadBytes, representedCells, richTextFontCells }
}

/** Texts with several looks that get another font. Without a grid to ask, any cell may hold one. */
export function getRichTextFontCells(
  changes: readonly SpreadsheetWorkbookChange[],
  getPatchSource: GetPatchSource
): ReadonlySet<string> {
  const cells = changes.flatMap((change) =>
    change.type === "set-cell-style"
      ? listCells(change).filter(({ entry }) => entry !== undefined && setsFont(entry))
      : []
  )
  const source = cells.length > 0 ? getPatchSource() : null
  const isRichText = ({ sheetName, row, column }: CellOfChange<unknown>): boolean =>
    !source || source.getWorksheet(sheetName)?.getCellData(row, column)?.p != null
  return new Set(cells.filter(isRichText).map(toKey))
}

/** Each piece of such a text has a font of its own, which only its content brings into the file. */
export function setsRichTextCellFont({
  changes,
  richTextFontCells
}: Pick<LegacyTransaction, "changes" | "richTextFontCells">): boolean {
  if (richTextFontCells.size === 0) return false
  const written = new Set(
    changes.flatMap((change) =>
      change.type === "set-cell-content" ? listCells<unknown>(change).map(toKey) : []
    )
  )
  return ![...richTextFontCells].every((cell) => written.has(cell))
}

const setsFont = (style: SpreadsheetCellStyle): boolean =>
  [
    style.bold,
    style.italic,
    style.underline,
    style.strikethrough,
    style.fontColor,
    style.fontFamily,
    style.fontSize
  ].some((value) => value != null)

interface CellOfChange<Entry> {
  readonly sheetName: string
  readonly row: number
  readonly column: number
  readonly entry: Entry
}

const listCells = <Entry>({
  sheetName,
  startRow,
  startColumn,
  cells
}: {
  readonly sheetName: string
  readonly startRow: number
  readonly startColumn: number
  readonly cells: readonly (readonly Entry[])[]
}): readonly CellOfChange<Entry>[] =>
  cells.flatMap((entries, down) =>
    entries.map((entry, across) => ({
      sheetName,
      row: startRow + down,
      column: startColumn + across,
      entry
    }))
  )

const toKey = ({ sheetName, row, column }: CellOfChange<unknown>): string =>
  JSON.stringify([sheetName, row, column])
