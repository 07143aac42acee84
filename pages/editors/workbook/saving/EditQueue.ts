import type { SpreadsheetWorkbookChange, WorkbookPatchSource } from "#engines/spreadsheet/index.ts"
import type { SpreadsheetExporter } from "./editBatch.ts"
import { recordLegacyChanges } from "./legacy/legacyTransactions.ts"
import { toLegacyChanges } from "./legacy/toLegacyChanges.ts"
import {
  type AutosaveQueue,
  type AutosaveTransaction,
  type CaptureFailure,
  type CapturedTransaction,
  type LegacyTransaction,
  readLiveTransactionNow,
  recordUniverChanges
} from "./transactions.ts"

interface QueueOptions {
  /** Of the grid that is shown. */
  readonly getGridSource: () => WorkbookPatchSource | null
  readonly onChange: () => void
  /** The grid didn't say what is in the cells. The edits are no longer in the queue. */
  readonly onCaptureFailure: (failure: CaptureFailure) => void
}

/** Edits on their way into the file, in the form that the way of saving them wants. */
export class EditQueue {
  readonly #options: QueueOptions
  #transactions: AutosaveQueue = []
  /** No worker writes, but what the workbook has can be written without one. */
  #isLegacy = false

  constructor(options: QueueOptions) {
    this.#options = options
  }

  get length(): number {
    return this.#transactions.length
  }

  get changes(): readonly SpreadsheetWorkbookChange[] {
    return this.#transactions.flatMap(({ changes }) => changes)
  }

  get exporter(): SpreadsheetExporter {
    return this.#isLegacy ? "legacy" : "univer"
  }

  /**
   * Tells whether the next save can hold no more. While one is under way, the oldest edits take no others. Throws a
   * `RangeError` for an edit that no save can hold.
   */
  add(
    changes: readonly SpreadsheetWorkbookChange[],
    patchSource: WorkbookPatchSource,
    isSaving: boolean
  ): boolean {
    if (this.#isLegacy) {
      const begun = isSaving ? this.#transactions.slice(0, 1) : []
      const waiting = this.#transactions.slice(begun.length)
      this.#set([...begun, ...this.#addLegacy(waiting, changes)])
      return false
    }
    const recorded = recordUniverChanges(this.#transactions, changes, patchSource)
    this.#take(recorded)
    return recorded.reachesLimits
  }

  /** Asks the grid what is in the cells, before it goes or changes. */
  readGrid(): void {
    const last = this.#transactions.at(-1)
    if (last?.exportMode !== "univer-live") return
    this.#take(readLiveTransactionNow(this.#transactions, last, this.#options.getGridSource()))
  }

  /** Those that are saved next. */
  readOldest(): CapturedTransaction | LegacyTransaction | null {
    if (this.#transactions[0]?.exportMode === "univer-live") this.readGrid()
    const [oldest] = this.#transactions
    return !oldest || oldest.exportMode === "univer-live" ? null : oldest
  }

  /** Puts others in the place of some edits, or none. */
  replace(transaction: AutosaveTransaction, others: readonly AutosaveTransaction[] = []): void {
    this.#set(this.#transactions.flatMap((own) => (own === transaction ? others : own)))
  }

  /** Gives all that were left. */
  empty(): AutosaveQueue {
    const left = this.#transactions
    this.#set([])
    return left
  }

  restore(transaction: CapturedTransaction): void {
    this.#set([transaction])
  }

  /** From now on, edits say themselves what is in the cells. */
  goOnWithoutWorker(): void {
    this.readGrid()
    this.#isLegacy = true
    let queue: AutosaveQueue = []
    for (const transaction of this.#transactions) {
      if (transaction.exportMode !== "univer-captured") continue
      queue = this.#addLegacy(queue, toLegacyChanges(transaction))
    }
    this.#set(queue)
  }

  /** For another workbook. */
  tryWorkerAgain(): void {
    this.#isLegacy = false
  }

  #addLegacy(queue: AutosaveQueue, changes: readonly SpreadsheetWorkbookChange[]): AutosaveQueue {
    const payloadBytes = new TextEncoder().encode(JSON.stringify(changes)).length
    return recordLegacyChanges(queue, changes, payloadBytes, this.#options.getGridSource)
  }

  #take({
    failure,
    queue
  }: {
    readonly failure: CaptureFailure | null
    readonly queue: AutosaveQueue
  }): void {
    this.#set(queue)
    if (failure) this.#options.onCaptureFailure(failure)
  }

  #set(transactions: AutosaveQueue): void {
    this.#transactions = transactions
    this.#options.onChange()
  }
}
