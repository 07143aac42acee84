import {
  countSpreadsheetRepresentedCells,
  createUniverPatchSnapshot,
  createUniverWorkbookDataPatchSource,
  type SpreadsheetWorkbookChange,
  type WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import { captureException, logFailure } from "../../../base/telemetry/index.ts"
import { updateSpreadsheetWorkbookBase64 } from "../../../documents/canvas-records/index.ts"
import type { Draft } from "../../../service/text-drafts/index.ts"
import type { EditEvidence } from "../capture/captureCommand.ts"
import type { MountedSpreadsheet } from "../mount/mountSpreadsheet.ts"
import { contentOf, type SpreadsheetFile } from "../viewer/SpreadsheetFile.ts"
import {
  type AppliedTransaction,
  applyAutosaveWorkbookEditTransaction
} from "./applyAutosaveWorkbookEditTransaction.ts"
import {
  type AutosaveQueue,
  type AutosaveTransaction,
  type CaptureFailure,
  type CapturedTransaction,
  canHalve,
  halveTransaction,
  type LegacyTransaction,
  readLiveTransactionNow,
  recordUniverChanges
} from "./autosaveQueue.ts"
import { buildEditBatchReport } from "./buildEditBatchReport.ts"
import {
  droppedChangesResult,
  type EditBatchOrigin,
  type EditBatchReport,
  type PersistRefusal,
  type SaveAttempt,
  type WorkbookIdentity
} from "./editBatch.ts"
import { holdsOnlyCells } from "./holdsOnlyCells.ts"
import {
  type AcknowledgedSave,
  classifyIncomingWorkbook,
  type PendingSave
} from "./incomingWorkbook.ts"
import { recordLegacyChanges } from "./legacyTransactions.ts"
import { listEdits } from "./listEdits.ts"
import { readWithUnfinishedCell } from "./readWithUnfinishedCell.ts"
import { reportDroppedChanges, reportOnceAnswered } from "./reportSaves.ts"
import {
  describeSpreadsheetSaveFailure,
  isExportUnavailable,
  SpreadsheetCaptureError,
  SpreadsheetEditsDiscardedError,
  SpreadsheetExportRefusalError,
  SpreadsheetExportUnavailableError,
  SpreadsheetExportWorkerError
} from "./saveErrors.ts"
import { toLegacyChanges } from "./toLegacyChanges.ts"

/** What a page that ends at once leaves to the next one. More cells take too long to read at each edit. */
const MOST_KEPT_CELLS = 5000
/** After the last edit a save begins. */
const SPREADSHEET_AUTOSAVE_DEBOUNCE_MS = 1000
/** Whoever edits on and on is saved now and then all the same. */
const LONGEST_WAIT_MS = 5000
const SPREADSHEET_EXPORT_INFRASTRUCTURE_ATTEMPTS = 3

/** Edits that no file has yet, with what they put into the cells. */
export type UnsavedEdits = Pick<CapturedTransaction, "changes" | "patchSnapshot">

/** What an earlier page has left. */
export interface LeftEdits {
  /** As the document has it now. */
  readonly workbookBase64: string
  /** Null when all of them are in it. */
  readonly edits: UnsavedEdits | null
}

export interface SpreadsheetAutosaveServices {
  /** The page may end before the next save. Null once all edits are in the file. */
  readonly keep: (edits: UnsavedEdits | null) => void
  /** Takes the patched workbook over at once, with the one that was edited. Settles when the service has answered. */
  readonly persist: (folder: CanvasFolder, edited: CanvasFolder) => Promise<PersistRefusal | null>
  readonly onReport: (report: EditBatchReport) => void
}

export type EditedGrid = Pick<
  MountedSpreadsheet,
  "patchSource" | "readUnfinishedCell" | "endCellEdit" | "waitForResults"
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

const toIdentity = (file: SpreadsheetFile): WorkbookIdentity => ({
  canvaId: file.canvaId,
  canvaVersion: file.canvaVersion,
  contentBase64: contentOf(file)
})

/** Writes what people change in the grid into the workbook's file, a moment later. It outlives the grid. */
export class SpreadsheetAutosave implements Draft {
  /** With all that is saved. */
  #persisted: SpreadsheetFile
  /** As the document has it, which others may change. */
  #document: SpreadsheetFile
  #state: AutosaveState = { shown: null, isRestoring: false, dropped: "" }
  #queue: AutosaveQueue = []
  #grid: EditedGrid | null = null
  #services: SpreadsheetAutosaveServices
  /** No worker writes, but what the workbook has can be written without one. */
  #isLegacy = false
  #saving: Promise<void> | null = null
  /** Saves whose workbook hasn't come back with the document yet. */
  #acknowledged: readonly AcknowledgedSave[] = []
  #pendingSave: PendingSave | null = null
  /** Null once what an earlier page has left is known. */
  #restoring: Promise<void> | null = null
  /** Only the newest one lets the grid begin anew. */
  #recovery: symbol | null = null
  /** What keeps the oldest edits where they are. */
  #obstacle: unknown = null
  #willKeep = false
  /** What formulas came to before anybody has changed anything. Null from the first edit on. */
  #firstResults: (readonly SpreadsheetWorkbookChange[])[] | null = []
  /** Of a grid that nobody sees any more. */
  #lastResults: Promise<void> | null = null
  #timer: ReturnType<typeof setTimeout> | undefined
  #editedSince: number | null = null
  readonly #save: typeof applyAutosaveWorkbookEditTransaction
  readonly #attempts = new WeakMap<AutosaveTransaction, number>()
  readonly #listeners = new Listeners()

  constructor(
    file: SpreadsheetFile,
    services: SpreadsheetAutosaveServices,
    save = applyAutosaveWorkbookEditTransaction
  ) {
    this.#persisted = file
    this.#document = file
    this.#services = services
    this.#save = save
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getState = (): AutosaveState => this.#state

  /** Edits that are in the grid alone. */
  readonly hasUnsaved = (): boolean => this.#queue.length > 0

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
      const { folder } = this.#persisted
      this.#persisted = {
        ...this.#persisted,
        folder: updateSpreadsheetWorkbookBase64({ folder, workbookBase64 })
      }
      this.#document = this.#persisted
      if (!edits) return
      const representedCells = countSpreadsheetRepresentedCells(edits.changes)
      this.#setQueue([{ exportMode: "univer-captured", ...edits, representedCells }])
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
    this.#document = file
    if (this.#isOther(file)) {
      if (!isWriting && !this.#recovery) void this.#recover("replaced")
    } else {
      // The first save of a version makes another one.
      const { canvaId, canvaVersion } = file
      this.#persisted = { ...this.#persisted, canvaId, canvaVersion }
    }
  }

  /** The grid that edits are read from. */
  attach(grid: EditedGrid): void {
    this.#grid = grid
    this.#firstResults = []
  }

  /** The grid is about to go: what it alone knows is read now, and saved without it. */
  detach(): void {
    this.#readOpenTransaction()
    clearTimeout(this.#timer)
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
      this.#lastResults = this.#grid.waitForResults()
      await this.#lastResults
      this.#lastResults = null
    }
    this.detach()
  }

  /** What edits have to tell, for the way in which they are saved. */
  readonly getEditEvidence = (): EditEvidence => (this.#isLegacy ? "values" : "places")

  /** Throws a `RangeError` for an edit that no save can hold. */
  record(changes: readonly SpreadsheetWorkbookChange[]): void {
    this.#recordNow(changes)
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
    if (this.#isLegacy) {
      // The oldest ones may be on their way.
      const begun = this.#saving ? this.#queue.slice(0, 1) : []
      const waiting = this.#queue.slice(begun.length)
      this.#setQueue([...begun, ...this.#recordLegacy(waiting, changes)])
      this.keepSoon()
      this.#saveSoon()
      return
    }
    const { patchSource } = this.#grid
    const { failure, queue, reachesLimits } = recordUniverChanges(this.#queue, changes, patchSource)
    this.#takeRead({ failure, queue })
    this.keepSoon()
    if (reachesLimits) void this.#saveNow()
    else this.#saveSoon()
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
    while (!(await this.#saveNow())) if (this.#obstacle) return false
    return true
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

  /** Tells whether the file has all edits. */
  async #saveNow(): Promise<boolean> {
    clearTimeout(this.#timer)
    this.#editedSince = null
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
    const changes = this.#queue.flatMap((transaction) => transaction.changes)
    if (changes.length === 0 && !unfinished) {
      this.#services.keep(null)
      return
    }
    if (!this.#grid) return
    const isShort =
      changes.length <= MOST_KEPT_CELLS &&
      countSpreadsheetRepresentedCells(changes) <= MOST_KEPT_CELLS
    if (isShort) {
      const { patchSource } = this.#grid
      this.#services.keep(
        unfinished
          ? readWithUnfinishedCell(patchSource, changes, unfinished)
          : { changes, patchSnapshot: createUniverPatchSnapshot(patchSource, changes) }
      )
    } else if (isAfterSave) this.#services.keep(null)
  }

  #set(change: Partial<AutosaveState>): void {
    this.#state = { ...this.#state, ...change }
    this.#listeners.tell()
  }

  #setQueue(queue: AutosaveQueue): void {
    this.#queue = queue
    this.#listeners.tell()
  }

  #saveSoon(): void {
    clearTimeout(this.#timer)
    const now = performance.now()
    this.#editedSince ??= now
    const left = this.#editedSince + LONGEST_WAIT_MS - now
    const wait = Math.max(0, Math.min(SPREADSHEET_AUTOSAVE_DEBOUNCE_MS, left))
    this.#timer = setTimeout(() => void this.#saveNow(), wait)
  }

  #readOpenTransaction(): void {
    const last = this.#queue.at(-1)
    if (last?.exportMode !== "univer-live") return
    this.#takeRead(readLiveTransactionNow(this.#queue, last, this.#getGridSource()))
  }

  readonly #getGridSource = (): WorkbookPatchSource | null => this.#grid?.patchSource ?? null

  #takeRead({
    failure,
    queue
  }: {
    readonly failure: CaptureFailure | null
    readonly queue: AutosaveQueue
  }): void {
    this.#setQueue(queue)
    if (!failure) return
    const { error, dropped } = failure
    this.#dropUnsavable(error, dropped, this.#originWithoutAttempt(), this.#getGridSource())
  }

  #originWithoutAttempt(): EditBatchOrigin {
    const exporter = this.#isLegacy ? "legacy" : "univer"
    return { attempt: null, canva: this.#persisted, exporter }
  }

  async #saveOldest(): Promise<void> {
    if (this.#queue[0]?.exportMode === "univer-live") this.#readOpenTransaction()
    const [transaction] = this.#queue
    if (!transaction || transaction.exportMode === "univer-live") return
    this.#obstacle = null
    const source = this.#persisted
    const base = toIdentity(source)
    const startedAt = performance.now()
    const exporter = transaction.exportMode === "legacy" ? "legacy" : "univer"
    const attempt: Omit<SaveAttempt, "exportDurationMs"> = {
      base,
      edits: transaction.changes,
      exporter,
      startedAt
    }
    const toOrigin = (saved?: WorkbookIdentity): EditBatchOrigin => ({
      attempt: {
        ...attempt,
        exportDurationMs: performance.now() - startedAt,
        ...(saved && { saved })
      },
      canva: source,
      exporter
    })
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
    this.#setQueue(this.#queue.filter((other) => other !== transaction))
    if (applied.status === "applied") {
      const saved = toIdentity({ ...source, folder: applied.folder })
      const report = buildEditBatchReport(applied.applyResult, toOrigin(saved))
      const answer = this.#persist(applied.folder)
      void reportOnceAnswered(this.#services.onReport, report, answer, origin)
    }
    this.#keep({ isAfterSave: true })
    this.#showMissing(applied, transaction)
  }

  /** The document has the workbook from now on, whatever the service says to it. */
  #persist(folder: CanvasFolder): Promise<PersistRefusal | null> {
    const edited = this.#persisted
    const superseded = toIdentity(edited)
    const saved = toIdentity({ ...edited, folder })
    this.#pendingSave = { candidateWorkbookBase64: saved.contentBase64, source: superseded }
    const answer = this.#services.persist(folder, edited.folder)
    this.#pendingSave = null
    this.#acknowledged = [...this.#acknowledged, { saved, superseded }]
    this.#persisted = { ...edited, folder }
    this.#document = this.#persisted
    return answer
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
    if (this.#isLegacy || !holdsOnlyCells(contentOf(this.#persisted))) return false
    this.#readOpenTransaction()
    this.#isLegacy = true
    let queue: AutosaveQueue = []
    for (const transaction of this.#queue) {
      if (transaction.exportMode !== "univer-captured") continue
      queue = this.#recordLegacy(queue, toLegacyChanges(transaction))
    }
    this.#setQueue(queue)
    this.#saveSoon()
    return true
  }

  #recordLegacy(
    queue: AutosaveQueue,
    changes: readonly SpreadsheetWorkbookChange[]
  ): AutosaveQueue {
    const payloadBytes = new TextEncoder().encode(JSON.stringify(changes)).length
    return recordLegacyChanges(queue, changes, payloadBytes, this.#getGridSource)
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
      this.#timer = setTimeout(() => void this.#saveNow(), SPREADSHEET_AUTOSAVE_DEBOUNCE_MS)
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
      const halves = halveTransaction(transaction)
      this.#setQueue(this.#queue.flatMap((other) => (other === transaction ? halves : other)))
      return
    }
    this.#setQueue(this.#queue.filter((other) => other !== transaction))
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
    const isCapture = error instanceof SpreadsheetCaptureError
    logFailure(
      isCapture
        ? "Reading the spreadsheet edits from the grid failed."
        : "Spreadsheet workbook autosave failed.",
      { failure: describeSpreadsheetSaveFailure(error) }
    )
    const why = isCapture
      ? ({ reason: "capture_failed", stage: "capture" } as const)
      : ({ reason: "serialization_failed", stage: "apply_failure" } as const)
    reportDroppedChanges(this.#services.onReport, { ...why, changes, error }, origin)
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
    clearTimeout(this.#timer)
    this.#set({ isRestoring: true })
    // The grid may be in the middle of a command.
    await Promise.resolve()
    this.#grid?.endCellEdit()
    const isSettled = await this.#settlePending()
    if (recovery !== this.#recovery) return
    this.#recovery = null
    const isReplaced = isSettled && this.#isOther(this.#document)
    if (isReplaced) {
      this.#persisted = this.#document
      this.#acknowledged = []
      this.#isLegacy = false
    }
    // What was typed meanwhile may have become the document's text again.
    const isSame = source === "replaced" && !isReplaced
    this.#set({ isRestoring: false, ...(!isSame && { shown: { ...this.#persisted, source } }) })
  }

  /** Whether the document has got another workbook than the one that is edited here. */
  #isOther(file: SpreadsheetFile): boolean {
    const incoming = classifyIncomingWorkbook(
      {
        acknowledged: this.#acknowledged,
        displayed: toIdentity(this.#persisted),
        pendingSave: this.#pendingSave
      },
      toIdentity(file)
    )
    if (incoming.kind === "acknowledged") this.#acknowledged = incoming.acknowledged
    return incoming.kind === "new"
  }

  /** False when the edits have to wait for a page that can write workbooks. */
  async #settlePending(): Promise<boolean> {
    if (await this.settle()) return true
    clearTimeout(this.#timer)
    await new Promise((resolve) => setTimeout(resolve, SPREADSHEET_AUTOSAVE_DEBOUNCE_MS))
    if (await this.settle()) return true
    if (isExportUnavailable(this.#obstacle)) return false
    const left = this.#queue
    this.#setQueue([])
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
