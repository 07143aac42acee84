import {
  countSpreadsheetRepresentedCells,
  createUniverPatchSnapshot,
  createUniverWorkbookDataPatchSource,
  getChangedRange,
  SPREADSHEET_CHANGE_LIMITS,
  type SpreadsheetWorkbookChange,
  type UniverPatchSnapshot,
  type WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import { createCellPlaces } from "../capture/ranges.ts"
import { SpreadsheetCaptureError } from "./saveErrors.ts"

/** Edits whose places are known. What is in them the grid says when they are saved. */
export interface LiveTransaction {
  readonly exportMode: "univer-live"
  readonly changes: readonly SpreadsheetWorkbookChange[]
  readonly patchSource: WorkbookPatchSource
  readonly representedCells: number
}

/** Edits as they were read from the grid. */
export interface CapturedTransaction {
  readonly exportMode: "univer-captured"
  readonly changes: readonly SpreadsheetWorkbookChange[]
  readonly patchSnapshot: UniverPatchSnapshot
  readonly representedCells: number
}

/** Edits that say themselves what is in the cells, for saves that write the workbook anew. */
export interface LegacyTransaction {
  readonly exportMode: "legacy"
  readonly changes: readonly SpreadsheetWorkbookChange[]
  /** Of the changes as JSON. */
  readonly payloadBytes: number
  readonly representedCells: number
  /** Cells that get another font, and whose text has several already. */
  readonly richTextFontCells: ReadonlySet<string>
}

export type AutosaveTransaction = LiveTransaction | CapturedTransaction | LegacyTransaction

/** The oldest first. Only the last one, of the grid that is shown, takes more edits. */
export type AutosaveQueue = readonly AutosaveTransaction[]

export interface CaptureFailure {
  readonly error: unknown
  readonly dropped: readonly SpreadsheetWorkbookChange[]
}

const fitsOneSave = (changeCount: number, representedCells: number): boolean =>
  changeCount <= SPREADSHEET_CHANGE_LIMITS.maxChanges &&
  representedCells <= SPREADSHEET_CHANGE_LIMITS.maxRepresentedCells

/** Near the limits the next edit would begin another save. */
const reachesLimits = ({ changes, representedCells }: LiveTransaction): boolean =>
  changes.length >= SPREADSHEET_CHANGE_LIMITS.maxChanges / 2 ||
  representedCells >= SPREADSHEET_CHANGE_LIMITS.maxRepresentedCells / 2

/** Throws when no save could hold the edit. */
export function recordUniverChanges(
  queue: AutosaveQueue,
  changes: readonly SpreadsheetWorkbookChange[],
  patchSource: WorkbookPatchSource
): {
  readonly failure: CaptureFailure | null
  readonly queue: AutosaveQueue
  readonly reachesLimits: boolean
} {
  const representedCells = countSpreadsheetRepresentedCells(changes)
  if (!fitsOneSave(changes.length, representedCells)) {
    throw new RangeError("No single spreadsheet save can hold this edit.")
  }
  const last = queue.at(-1)
  const open = last?.exportMode === "univer-live" && last.patchSource === patchSource ? last : null
  const extended: LiveTransaction | null = open && {
    ...open,
    changes: [...open.changes, ...changes],
    representedCells: open.representedCells + representedCells
  }
  if (extended && fitsOneSave(extended.changes.length, extended.representedCells)) {
    return {
      failure: null,
      queue: [...queue.slice(0, -1), extended],
      reachesLimits: reachesLimits(extended)
    }
  }
  const captured = open
    ? readLiveTransactionNow(queue, open, patchSource, changes)
    : { failure: null, queue }
  if (captured.failure) return { ...captured, reachesLimits: false }
  const next: LiveTransaction = {
    exportMode: "univer-live",
    changes,
    patchSource,
    representedCells
  }
  return {
    failure: null,
    queue: [...captured.queue, next],
    reachesLimits: reachesLimits(next)
  }
}

/** Reads the edits from the grid. `readableSource` is that of the grid that is shown. */
export function readLiveTransaction(
  { changes, patchSource, representedCells }: LiveTransaction,
  readableSource: WorkbookPatchSource | null
): CapturedTransaction {
  try {
    if (readableSource !== patchSource) throw new GridUnavailableError()
    const patchSnapshot = createUniverPatchSnapshot(patchSource, changes)
    return { exportMode: "univer-captured", changes, patchSnapshot, representedCells }
  } catch (cause) {
    throw new SpreadsheetCaptureError(
      "snapshot-failed",
      "The spreadsheet's edits could not be read from the grid.",
      { cause }
    )
  }
}

class GridUnavailableError extends Error {
  override readonly name = "GridUnavailableError"

  constructor() {
    super("The grid no longer shows the workbook that was edited.")
  }
}

/** The same within the queue. When it fails, nothing that came later can be trusted either. */
export function readLiveTransactionNow(
  queue: AutosaveQueue,
  transaction: LiveTransaction,
  patchSource: WorkbookPatchSource | null,
  unrecorded: readonly SpreadsheetWorkbookChange[] = []
): { readonly failure: CaptureFailure | null; readonly queue: AutosaveQueue } {
  const place = queue.indexOf(transaction)
  try {
    const captured = readLiveTransaction(transaction, patchSource)
    return { failure: null, queue: queue.with(place, captured) }
  } catch (error) {
    const dropped = queue.slice(place).flatMap(({ changes }) => changes)
    return {
      failure: { error, dropped: [...dropped, ...unrecorded] },
      queue: queue.slice(0, place)
    }
  }
}

/** In two, so that what the file can take doesn't fall with what it can't. The grid isn't asked again. */
export function halveTransaction({
  changes,
  patchSnapshot
}: CapturedTransaction): readonly CapturedTransaction[] {
  const source = createUniverWorkbookDataPatchSource(patchSnapshot)
  const parts = changes.length === 1 ? halveChange(changes[0]!) : changes
  const middle = Math.ceil(parts.length / 2)
  return [parts.slice(0, middle), parts.slice(middle)].map((half) => ({
    exportMode: "univer-captured",
    changes: half,
    patchSnapshot: createUniverPatchSnapshot(source, half),
    representedCells: countSpreadsheetRepresentedCells(half)
  }))
}

export const canHalve = ({ changes }: CapturedTransaction): boolean =>
  changes.length > 1 || halveChange(changes[0]!).length > 1

/** A larger block falls as a whole: finding each cell at fault could take as many saves. */
const MOST_HALVED_CELLS = 1000

/** The upper and the lower half of its cells, or the left and the right one of a row. */
function halveChange(change: SpreadsheetWorkbookChange): readonly SpreadsheetWorkbookChange[] {
  if (change.type !== "set-cell-content") return [change]
  const { sheetName, cells } = change
  const [height, width] = [cells.length, cells[0]!.length]
  if (height * width === 1 || height * width > MOST_HALVED_CELLS) return [change]
  const range = getChangedRange(change)
  const row = range.startRow + Math.ceil(height / 2)
  const column = range.startColumn + Math.ceil(width / 2)
  const halves =
    height > 1
      ? [
          { ...range, endRow: row - 1 },
          { ...range, startRow: row }
        ]
      : [
          { ...range, endColumn: column - 1 },
          { ...range, startColumn: column }
        ]
  return halves.map((half) => createCellPlaces(change.type, sheetName, half))
}
