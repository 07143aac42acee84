import {
  getChangedRange,
  type SpreadsheetRange,
  type SpreadsheetWorkbookChange
} from "#engines/spreadsheet/index.ts"

/** So long nobody wonders that totals take their time. */
const PATIENCE_MS = 4000

/** Around all cells that were edited, by the names of their sheets. */
export type EditedRanges = Readonly<Record<string, SpreadsheetRange>>

/** Edits that formulas have not followed yet: neither the screen nor the file has what they come to. */
export class AwaitedResults {
  readonly #onChange: () => void
  /** What the next calculation takes in, and what the one takes in that runs. */
  #next: EditedRanges = {}
  #running: EditedRanges = {}
  #timer: ReturnType<typeof setTimeout> | undefined
  #areLate = false

  constructor(onChange: () => void) {
    this.#onChange = onChange
  }

  get edited(): EditedRanges {
    return joinEdited(this.#running, this.#next)
  }

  get isEmpty(): boolean {
    return Object.keys(this.edited).length === 0
  }

  /** Whoever looks at totals now takes old ones for new. */
  get areLate(): boolean {
    return this.#areLate
  }

  /** It is worth to wait for them. */
  get areSoonThere(): boolean {
    return !this.isEmpty && !this.#areLate
  }

  add(edited: EditedRanges): void {
    const isFirst = this.isEmpty
    this.#next = joinEdited(this.#next, edited)
    if (isFirst) this.#beginToWait()
  }

  /** A calculation that was stopped is begun anew, with all that it had. */
  begin(): void {
    this.#running = this.edited
    this.#next = {}
  }

  end(): void {
    this.#running = {}
    this.#beginToWait()
    this.#onChange()
  }

  #beginToWait(): void {
    clearTimeout(this.#timer)
    this.#areLate = false
    if (this.isEmpty) return
    this.#timer = setTimeout(() => {
      this.#areLate = true
      this.#onChange()
    }, PATIENCE_MS)
  }
}

export function joinEdited(one: EditedRanges, other: EditedRanges): EditedRanges {
  const joined = { ...one }
  for (const [sheetName, range] of Object.entries(other)) {
    const before = joined[sheetName] ?? range
    joined[sheetName] = {
      startRow: Math.min(before.startRow, range.startRow),
      startColumn: Math.min(before.startColumn, range.startColumn),
      endRow: Math.max(before.endRow, range.endRow),
      endColumn: Math.max(before.endColumn, range.endColumn)
    }
  }
  return joined
}

/** Where the changes have put something else into cells. */
export function findEdited(changes: readonly SpreadsheetWorkbookChange[]): EditedRanges {
  let edited: EditedRanges = {}
  for (const change of changes) {
    if (change.type !== "set-cell-content") continue
    edited = joinEdited(edited, { [change.sheetName]: getChangedRange(change) })
  }
  return edited
}
