import {
  countSpreadsheetRepresentedCells,
  createUniverWorkbookDataPatchSource,
  type SpreadsheetWorkbookChange,
  type WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import type { Draft } from "../../../service/text-drafts/index.ts"
import type { EditEvidence } from "../capture/CapturedWorkbook.ts"
import type { MountedSpreadsheet } from "../mount/MountedSpreadsheet.ts"
import { contentOf, type SpreadsheetFile } from "../reading/SpreadsheetFile.ts"
import {
  type AppliedTransaction,
  applyAutosaveWorkbookEditTransaction
} from "./applyAutosaveWorkbookEditTransaction.ts"
import { AwaitedResults, findEdited } from "./AwaitedResults.ts"
import { buildEditBatchReport } from "./buildEditBatchReport.ts"
import {
  droppedChangesResult,
  type EditBatchOrigin,
  type EditBatchReport,
  type PersistRefusal
} from "./editBatch.ts"
import { EditedFile, toIdentity } from "./EditedFile.ts"
import { EditQueue } from "./EditQueue.ts"
import { holdsOnlyCells } from "./legacy/holdsOnlyCells.ts"
import { listEdits } from "./listEdits.ts"
import {
  beginAttempt,
  reportDroppedChanges,
  reportOnceAnswered,
  reportUnsavable
} from "./reportSaves.ts"
import {
  isExportUnavailable,
  SpreadsheetEditsDiscardedError,
  SpreadsheetExportRefusalError,
  SpreadsheetExportUnavailableError,
  SpreadsheetExportWorkerError
} from "./saveErrors.ts"
import { SaveTimer, SPREADSHEET_AUTOSAVE_DEBOUNCE_MS } from "./SaveTimer.ts"
import {
  type AutosaveTransaction,
  type CapturedTransaction,
  canHalve,
  halveTransaction,
  type LegacyTransaction
} from "./transactions.ts"
import { type LeftEdits, readUnsavedEdits, type UnsavedEdits } from "./unsavedEdits.ts"

const SPREADSHEET_EXPORT_INFRASTRUCTURE_ATTEMPTS = 3

export interface SpreadsheetAutosaveServices {
  /** The page may end before the next save. Null once all edits are in the file. */
  readonly keep: (edits: UnsavedEdits | null) => void
  /** Takes the patched workbook over at once, with the one that was edited. Settles when the service has answered. */
  readonly persist: (folder: CanvasFolder, edited: CanvasFolder) => Promise<PersistRefusal | null>
  readonly onReport: (report: EditBatchReport) => void
}

type EditedGrid = Pick<
  MountedSpreadsheet,
  "patchSource" | "readUnfinishedCell" | "endCellEdit" | "formulas"
>

/** A workbook for the grid, and what has brought it there. */
export interface ShownWorkbook extends SpreadsheetFile {
  readonly source: "opened" | "replaced" | "rollback"
}

export interface AutosaveState {
  /** Another one each time the grid has to begin anew. Null until all earlier edits are in the file. */
  readonly shown: ShownWorkbook | null
  /** The grid is about to begin anew: it takes no edits. */
  readonly isRestoring: boolean
  /** Edits that nobody could save, to copy. */
  readonly dropped: string
}

/** Writes what people change in the grid into the workbook's file, a moment later. It outlives the grid. */
export class SpreadsheetAutosave implements Draft {
  readonly #file: EditedFile
  #state: AutosaveState = { shown: null, isRestoring: false, dropped: "" }
  #grid: EditedGrid | null = null
  readonly #queue = new EditQueue({
    getGridSource: () => this.#getGridSource(),
    onChange: () => this.#listeners.tell(),
    onCaptureFailure: ({ error, dropped }) =>
      this.#dropUnsavable(error, dropped, this.#originWithoutAttempt(), this.#getGridSource())
  })
  #services: SpreadsheetAutosaveServices
  #saving: Promise<void> | null = null
  /** Null once what an earlier page has left is known. */
  #restoring: Promise<void> | null = null
  /** Only the newest one lets the grid begin anew. */
  #recovery: symbol | null = null
  /** What keeps the oldest edits where they are. */
  #obstacle: unknown = null
  #willKeep = false
  /** What formulas came to before anybody has changed anything. Null from the first edit on. */
  #firstResults: (readonly SpreadsheetWorkbookChange[])[] | null = []
  readonly #awaited = new AwaitedResults(() => {
    this.keepSoon()
    this.#listeners.tell()
  })
  /** Of a grid that nobody sees any more. */
  #lastResults: Promise<void> | null = null
  readonly #timer = new SaveTimer(() => void this.#saveNow())
  #typedAt = 0
  readonly #save: typeof applyAutosaveWorkbookEditTransaction
  readonly #attempts = new WeakMap<AutosaveTransaction, number>()
  readonly #listeners = new Listeners()

  constructor(
    file: SpreadsheetFile,
    services: SpreadsheetAutosaveServices,
    save = applyAutosaveWorkbookEditTransaction
  ) {
    this.#file = new EditedFile(file)
    this.#services = services
    this.#save = save
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getState = (): AutosaveState => this.#state

  /** Edits that are in the grid alone, or whose totals are about to come. */
  readonly hasUnsaved = (): boolean => this.#queue.length > 0 || this.#awaited.areSoonThere

  /** Formulas have not followed the last edits for a while. */
  readonly hasOldTotals = (): boolean => this.#awaited.areLate

  /** When somebody has last typed, by the page's clock. Who writes in a cell is not done yet. */
  readonly getTypedAt = (): number =>
    this.#grid?.readUnfinishedCell() ? performance.now() : this.#typedAt

  /** The next viewer of the same document brings its own. */
  serve(services: SpreadsheetAutosaveServices): void {
    this.#services = services
  }

  /**
   * Goes on with what an earlier page could not write into the file. Within one version no row moves, so its places
   * are still the same.
   */
  restore(left: Promise<LeftEdits>): void {
    const takeOver = async (): Promise<void> => {
      const { workbookBase64, edits } = await left
      this.#file.restore(workbookBase64)
      if (!edits) return
      const { changes, patchSnapshot, awaited = {} } = edits
      this.#awaited.add(awaited)
      if (!patchSnapshot) return
      const representedCells = countSpreadsheetRepresentedCells(changes)
      const captured = { changes, patchSnapshot, representedCells }
      this.#queue.restore({ exportMode: "univer-captured", ...captured })
    }
    this.#restoring = takeOver()
      .catch(captureException)
      .finally(() => {
        this.#restoring = null
      })
  }

  /** Somebody opens the workbook. */
  open(): void {
    this.#set({ shown: null })
    void this.#recover("opened")
  }

  /** The document as it is now. While somebody writes in a cell, no other workbook takes the place of this one. */
  follow(file: SpreadsheetFile, isWriting: boolean): void {
    const isOther = this.#file.follow(file)
    if (isOther && !isWriting && !this.#recovery) void this.#recover("replaced")
  }

  /** The grid that edits are read from. */
  attach(grid: EditedGrid): void {
    this.#grid = grid
    const awaited = this.#awaited
    // The file has old totals then.
    this.#firstResults = awaited.isEmpty ? [] : null
    grid.formulas.watch(
      () => awaited.begin(),
      () => awaited.end()
    )
    if (!awaited.isEmpty) grid.formulas.computeAfter(awaited.edited)
  }

  /** The grid is about to go: what it alone knows is read now, and saved without it. */
  detach(): void {
    this.#queue.readGrid()
    this.#timer.stop()
    const hasEdits = this.#queue.length > 0
    // The page may end before the save.
    if (hasEdits) this.#keep()
    this.#grid = null
    if (hasEdits) void this.#saveNow()
  }

  /**
   * Nobody sees the grid any more. What was edited in it is saved at once, and what formulas make of that a moment later:
   * the file would have old totals beside new numbers. The grid may go after that.
   */
  async leave(): Promise<void> {
    if (this.#grid && !this.#firstResults) {
      this.#keep()
      void this.#saveNow()
      this.#lastResults = this.#grid.formulas.waitForResults()
      await this.#lastResults
      this.#lastResults = null
    }
    this.detach()
  }

  /** What edits have to tell, for the way in which they are saved. */
  readonly getEditEvidence = (): EditEvidence =>
    this.#queue.exporter === "legacy" ? "values" : "places"

  /** Throws a `RangeError` for an edit that no save can hold. */
  record(changes: readonly SpreadsheetWorkbookChange[]): void {
    this.#typedAt = performance.now()
    this.#recordNow(changes)
    if (this.#grid?.formulas.hasAny()) this.#awaited.add(findEdited(changes))
    const firstResults = this.#firstResults ?? []
    this.#firstResults = null
    for (const results of firstResults) this.#recordNow(results)
  }

  /**
   * What formulas came to. Whoever only looks at a workbook changes nothing in it. With the first edit all go into the file:
   * some programs write none, and others would find old totals beside new numbers.
   */
  recordResults(changes: readonly SpreadsheetWorkbookChange[]): void {
    if (this.#firstResults) this.#firstResults.push(changes)
    else this.#recordNow(changes)
  }

  #recordNow(changes: readonly SpreadsheetWorkbookChange[]): void {
    if (!this.#grid) return
    const isFull = this.#queue.add(changes, this.#grid.patchSource, this.#saving !== null)
    this.keepSoon()
    if (isFull) void this.#saveNow()
    else this.#timer.start()
  }

  /** An edit that was taken back: the file can't hold it. */
  reportRejected(reason: string): void {
    const result = droppedChangesResult("edit_rejected", "capture", [], reason)
    this.#services.onReport(buildEditBatchReport(result, this.#originWithoutAttempt()))
  }

  /** Saves until nothing is left, also of what is typed meanwhile. Tells whether it could. */
  readonly settle = async (): Promise<boolean> => {
    await this.#restoring
    await this.#lastResults
    if (!(await this.#saveAll())) return false
    if (!this.#grid || !this.#awaited.areSoonThere) return true
    // Whoever reads the file next wants the new totals, too.
    await this.#waitForResults()
    return await this.#saveAll()
  }

  /** False as long as something would be lost with it. */
  readonly flush = async (): Promise<boolean> => (await this.settle()) && this.#state.dropped === ""

  readonly keepUnsaved = (): void => this.#keep()

  /** One edit is told in several changes. */
  keepSoon(): void {
    if (this.#willKeep) return
    this.#willKeep = true
    queueMicrotask(() => {
      this.#willKeep = false
      this.#keep()
    })
  }

  /** The document itself is held, which sends nothing then. */
  hold(): void {}

  readonly forgetDropped = (): void => this.#set({ dropped: "" })

  /** Settles when formulas have followed all edits, or take too long. */
  async #waitForResults(): Promise<void> {
    const { promise, resolve } = Promise.withResolvers<void>()
    const stopListening = this.subscribe(() => {
      if (!this.#awaited.areSoonThere) resolve()
    })
    await promise
    stopListening()
  }

  /** False when something keeps edits out of the file. */
  async #saveAll(): Promise<boolean> {
    while (!(await this.#saveNow())) if (this.#obstacle) return false
    return true
  }

  /** Tells whether the file has all edits. */
  async #saveNow(): Promise<boolean> {
    this.#timer.stop()
    if (this.#saving) await this.#saving
    let before = -1
    while (this.#queue.length > 0 && this.#queue.length !== before) {
      before = this.#queue.length
      this.#saving ??= this.#saveOldest().finally(() => {
        this.#saving = null
      })
      await this.#saving
    }
    return this.#queue.length === 0
  }

  /** After a save, what was kept before may be older than the file. */
  #keep({ isAfterSave = false } = {}): void {
    if (this.#restoring) return
    const unfinished = this.#grid?.readUnfinishedCell() ?? null
    const { changes } = this.#queue
    if (changes.length === 0 && !unfinished) {
      this.#keepAwaited()
      return
    }
    if (!this.#grid) return
    const edits = readUnsavedEdits(this.#grid, changes, unfinished, this.#awaited.edited)
    if (edits) this.#services.keep(edits)
    else if (isAfterSave) this.#keepAwaited()
  }

  /** All edits are in the file. Their totals may not be. */
  #keepAwaited(): void {
    const { isEmpty, edited: awaited } = this.#awaited
    this.#services.keep(isEmpty ? null : { changes: [], patchSnapshot: null, awaited })
  }

  #set(change: Partial<AutosaveState>): void {
    this.#state = { ...this.#state, ...change }
    this.#listeners.tell()
  }

  #getGridSource(): WorkbookPatchSource | null {
    return this.#grid?.patchSource ?? null
  }

  #originWithoutAttempt(): EditBatchOrigin {
    return { attempt: null, canva: this.#file.current, exporter: this.#queue.exporter }
  }

  async #saveOldest(): Promise<void> {
    const transaction = this.#queue.readOldest()
    if (!transaction) return
    this.#obstacle = null
    const source = this.#file.current
    const base = toIdentity(source)
    const toOrigin = beginAttempt(base, transaction)
    let applied: AppliedTransaction
    try {
      applied = await this.#save({
        baseWorkbookBase64: base.contentBase64,
        folder: source.folder,
        transaction
      })
    } catch (error) {
      if (!isExportUnavailable(error) || !this.#goOnWithoutWorker()) {
        this.#fail(error, transaction, toOrigin())
      }
      return
    }
    const origin = toOrigin()
    this.#queue.replace(transaction)
    if (applied.status === "applied") {
      const saved = toIdentity({ ...source, folder: applied.folder })
      const report = buildEditBatchReport(applied.applyResult, toOrigin(saved))
      const answer = this.#file.save(applied.folder, (...folders) =>
        this.#services.persist(...folders)
      )
      void reportOnceAnswered(this.#services.onReport, report, answer, origin)
    }
    this.#keep({ isAfterSave: true })
    this.#showMissing(applied, transaction)
  }

  /** An older way of saving leaves out what it can't write. Nobody may take that for saved. */
  #showMissing(
    applied: AppliedTransaction,
    { exportMode, changes }: CapturedTransaction | LegacyTransaction
  ): void {
    if (exportMode !== "legacy") return
    const missing =
      applied.status === "unchanged"
        ? changes
        : applied.applyResult.failedChanges.map(({ changeIndex }) => changes[changeIndex]!)
    if (missing.length > 0) this.#takeBack(missing, this.#getGridSource())
  }

  /** False for a workbook that has more than an older way of saving can write. */
  #goOnWithoutWorker(): boolean {
    const canGoOn =
      this.#queue.exporter !== "legacy" && holdsOnlyCells(contentOf(this.#file.current))
    if (!canGoOn) return false
    this.#queue.goOnWithoutWorker()
    this.#timer.start()
    return true
  }

  #fail(
    error: unknown,
    transaction: CapturedTransaction | LegacyTransaction,
    origin: EditBatchOrigin
  ): void {
    const isInfrastructure =
      error instanceof SpreadsheetExportWorkerError ||
      error instanceof SpreadsheetExportUnavailableError
    if (isInfrastructure && !this.#isLastAttempt(transaction, error)) {
      // The edits stay where they are, and the next save tries again.
      this.#obstacle = error
      this.#timer.start()
      return
    }
    if (isExportUnavailable(error)) {
      // Another page may be able to.
      this.#obstacle = error
      const { changes } = transaction
      const dropped = { reason: "serialization_failed", stage: "apply_failure", changes } as const
      reportDroppedChanges(this.#services.onReport, { ...dropped, error }, origin)
      return
    }
    const { changes } = transaction
    const isRefused = error instanceof SpreadsheetExportRefusalError
    if (isRefused && transaction.exportMode === "univer-captured" && canHalve(transaction)) {
      this.#queue.replace(transaction, halveTransaction(transaction))
      return
    }
    this.#queue.replace(transaction)
    this.#dropUnsavable(error, changes, origin, this.#sourceOf(transaction))
  }

  /** Says what was in the cells when they were edited, as far as anybody knows. */
  #sourceOf(transaction: AutosaveTransaction): WorkbookPatchSource | null {
    return transaction.exportMode === "univer-captured"
      ? createUniverWorkbookDataPatchSource(transaction.patchSnapshot)
      : this.#getGridSource()
  }

  #isLastAttempt(transaction: AutosaveTransaction, error: unknown): boolean {
    if (error instanceof SpreadsheetExportUnavailableError) return false
    const attempts = (this.#attempts.get(transaction) ?? 0) + 1
    this.#attempts.set(transaction, attempts)
    return attempts >= SPREADSHEET_EXPORT_INFRASTRUCTURE_ATTEMPTS
  }

  #dropUnsavable(
    error: unknown,
    changes: readonly SpreadsheetWorkbookChange[],
    origin: EditBatchOrigin,
    source: WorkbookPatchSource | null
  ): void {
    reportUnsavable(this.#services.onReport, error, changes, origin)
    this.#takeBack(changes, source)
  }

  /** Shows the file without the edits, and beside it what they were. */
  #takeBack(
    changes: readonly SpreadsheetWorkbookChange[],
    source: WorkbookPatchSource | null
  ): void {
    const dropped = [this.#state.dropped, listEdits(changes, source)].filter(Boolean).join("\n")
    this.#set({ dropped })
    this.keepSoon()
    if (!this.#recovery) void this.#recover("rollback")
  }

  /** Saves what there is, and then lets the grid begin anew with the file as it is. */
  async #recover(source: ShownWorkbook["source"]): Promise<void> {
    const recovery = Symbol(source)
    this.#recovery = recovery
    this.#timer.stop()
    this.#set({ isRestoring: true })
    // The grid may be in the middle of a command.
    await Promise.resolve()
    this.#grid?.endCellEdit()
    const isSettled = await this.#settlePending()
    if (recovery !== this.#recovery) return
    this.#recovery = null
    const isReplaced = isSettled && this.#file.replace()
    if (isReplaced) this.#queue.tryWorkerAgain()
    // What was typed meanwhile may have become the document's text again.
    const isSame = source === "replaced" && !isReplaced
    this.#set({ isRestoring: false, ...(!isSame && { shown: { ...this.#file.current, source } }) })
  }

  /** False when the edits have to wait for a page that can write workbooks. */
  async #settlePending(): Promise<boolean> {
    if (await this.settle()) return true
    this.#timer.stop()
    await new Promise((resolve) => setTimeout(resolve, SPREADSHEET_AUTOSAVE_DEBOUNCE_MS))
    if (await this.settle()) return true
    if (isExportUnavailable(this.#obstacle)) return false
    const left = this.#queue.empty()
    const dropped = {
      reason: "save_failed_before_remount",
      stage: "pending_queue",
      changes: left.flatMap(({ changes }) => changes),
      error: new SpreadsheetEditsDiscardedError("They were unsaved when the grid began anew.")
    } as const
    reportDroppedChanges(this.#services.onReport, dropped, this.#originWithoutAttempt())
    for (const transaction of left) {
      this.#takeBack(transaction.changes, this.#sourceOf(transaction))
    }
    return true
  }
}
