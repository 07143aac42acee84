import {
  countSpreadsheetRepresentedCells,
  createUniverPatchSnapshot,
  type SpreadsheetWorkbookChange,
  type WorkbookPatchSource
} from "#engines/spreadsheet/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import { captureException, logFailure } from "../../../base/telemetry/index.ts"
import { getSpreadsheetWorkbookBase64 } from "../../../documents/canvas-records/index.ts"
import { applyAutosaveWorkbookEditTransaction } from "./applyAutosaveWorkbookEditTransaction.ts"
import {
  type AutosaveQueue,
  type AutosaveTransaction,
  type CaptureFailure,
  type CapturedTransaction,
  halveTransaction,
  readLiveTransactionNow,
  recordUniverChanges
} from "./autosaveQueue.ts"
import { buildEditBatchReport } from "./buildEditBatchReport.ts"
import {
  type DropReason,
  type DropStage,
  droppedChangesResult,
  type EditBatchOrigin,
  type EditBatchReport,
  type SaveAttempt,
  type WorkbookIdentity
} from "./editBatch.ts"
import {
  type AcknowledgedSave,
  classifyIncomingWorkbook,
  type PendingSave
} from "./incomingWorkbook.ts"
import {
  describeSpreadsheetSaveFailure,
  SpreadsheetCaptureError,
  SpreadsheetEditsDiscardedError,
  SpreadsheetExportRefusalError,
  SpreadsheetExportUnavailableError,
  SpreadsheetExportWorkerError,
  SpreadsheetFolderPersistenceError,
  spreadsheetSaveFailureCode,
  withoutFileContent
} from "./saveErrors.ts"

/** What a page that ends at once leaves to the next one. More cells take too long to read at each edit. */
const MOST_KEPT_CELLS = 5000
/** After the last edit a save begins. */
const SPREADSHEET_AUTOSAVE_DEBOUNCE_MS = 1000
/** Whoever edits on and on is saved now and then all the same. */
const LONGEST_WAIT_MS = 5000
const SPREADSHEET_EXPORT_INFRASTRUCTURE_ATTEMPTS = 3

export interface PersistedWorkbook extends Pick<WorkbookIdentity, "canvaId" | "canvaVersion"> {
  readonly folder: CanvasFolder
}

/** Edits that no file has yet, with what they put into the cells. */
export type UnsavedEdits = Pick<CapturedTransaction, "changes" | "patchSnapshot">

export interface SpreadsheetAutosaveServices {
  /** The page may end before the next save. Null once all edits are in the file. */
  readonly keep: (edits: UnsavedEdits | null) => void
  /** Takes the patched workbook over, with the one that was edited. Throws when it can't. */
  readonly persist: (folder: CanvasFolder, edited: CanvasFolder) => void
  readonly onReport: (report: EditBatchReport) => void
  /** The grid has to show the persisted workbook anew: it shows edits that nobody can save. */
  readonly onRollback: (
    dropped: readonly SpreadsheetWorkbookChange[],
    persisted: PersistedWorkbook
  ) => void
}

const toIdentity = ({ canvaId, canvaVersion, folder }: PersistedWorkbook): WorkbookIdentity => ({
  canvaId,
  canvaVersion,
  contentBase64: getSpreadsheetWorkbookBase64(folder) ?? ""
})

/** Writes what people change in the grid into the workbook's file, a moment later. It outlives the grid. */
export class SpreadsheetAutosave {
  #persisted: PersistedWorkbook
  #queue: AutosaveQueue = []
  #patchSource: WorkbookPatchSource | null = null
  #saving: Promise<void> | null = null
  /** Saves whose workbook hasn't come back with the document yet. */
  #acknowledged: readonly AcknowledgedSave[] = []
  #pendingSave: PendingSave | null = null
  #isRollingBack = false
  /** The last save could not begin. */
  #isStuck = false
  /** Edits that nobody can save, until the grid shows the file again. */
  #lost: readonly SpreadsheetWorkbookChange[] = []
  #willKeep = false
  #timer: ReturnType<typeof setTimeout> | undefined
  #editedSince: number | null = null
  readonly #attempts = new WeakMap<AutosaveTransaction, number>()
  readonly #services: SpreadsheetAutosaveServices
  readonly #listeners = new Listeners()

  constructor(persisted: PersistedWorkbook, services: SpreadsheetAutosaveServices) {
    this.#persisted = persisted
    this.#services = services
  }

  readonly subscribe = this.#listeners.subscribe

  /** Edits that are in the grid alone. */
  readonly hasUnsaved = (): boolean => this.#queue.length > 0

  /** The workbook that the file holds now. */
  get persisted(): PersistedWorkbook {
    return this.#persisted
  }

  /** The grid that edits are read from. */
  attach(patchSource: WorkbookPatchSource): void {
    this.#patchSource = patchSource
  }

  /** The grid is about to go: what it alone knows is read now, and saved without it. */
  detach(): void {
    const last = this.#queue.at(-1)
    if (last?.exportMode === "univer-live") {
      this.#takeRead(readLiveTransactionNow(this.#queue, last, this.#patchSource))
    }
    clearTimeout(this.#timer)
    this.#patchSource = null
    if (this.#queue.length > 0) void this.flush()
  }

  /** Whether the document has got another workbook than the one that is edited here. */
  isOther(file: PersistedWorkbook): boolean {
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

  /** Another workbook is shown from now on. All edits of the one before are saved. */
  show(persisted: PersistedWorkbook): void {
    this.#persisted = persisted
    this.#acknowledged = []
  }

  /** Throws a `RangeError` for an edit that no save can hold. */
  record(changes: readonly SpreadsheetWorkbookChange[]): void {
    if (!this.#patchSource) return
    const { failure, queue, reachesLimits } = recordUniverChanges(
      this.#queue,
      changes,
      this.#patchSource
    )
    this.#takeRead({ failure, queue })
    this.#keepSoon()
    if (reachesLimits) void this.flush()
    else this.#saveSoon()
  }

  /** Saves what an earlier page has kept. Within one version no row moves, so its places are still the same. */
  async restore({ changes, patchSnapshot }: UnsavedEdits): Promise<boolean> {
    const representedCells = countSpreadsheetRepresentedCells(changes)
    const transaction = { changes, patchSnapshot, representedCells } as const
    this.#setQueue([{ exportMode: "univer-captured", ...transaction }, ...this.#queue])
    return await this.settle()
  }

  /** An edit that was taken back: the file can't hold it. */
  reportRejected(reason: string): void {
    const { canvaId, canvaVersion } = this.#persisted
    this.#services.onReport(
      buildEditBatchReport(droppedChangesResult("edit_rejected", "capture", [], reason), {
        attempt: null,
        canva: { canvaId, canvaVersion },
        exporter: "univer"
      })
    )
  }

  /** Saves now. Tells whether the file has all edits. */
  readonly flush = async (): Promise<boolean> => {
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

  /** Saves until nothing is left, also of what is typed meanwhile. Tells whether it could. */
  readonly settle = async (): Promise<boolean> => {
    while (!(await this.flush())) if (this.#isStuck) return false
    return true
  }

  /** One edit is told in several changes. */
  #keepSoon(): void {
    if (this.#willKeep) return
    this.#willKeep = true
    queueMicrotask(() => {
      this.#willKeep = false
      this.#keep()
    })
  }

  #keep(): void {
    const changes = this.#queue.flatMap((transaction) => transaction.changes)
    if (changes.length === 0) {
      this.#services.keep(null)
      return
    }
    const patchSource = this.#patchSource
    if (!patchSource || countSpreadsheetRepresentedCells(changes) > MOST_KEPT_CELLS) return
    this.#services.keep({ changes, patchSnapshot: createUniverPatchSnapshot(patchSource, changes) })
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
    this.#timer = setTimeout(() => void this.flush(), wait)
  }

  #takeRead({
    failure,
    queue
  }: {
    readonly failure: CaptureFailure | null
    readonly queue: AutosaveQueue
  }): void {
    this.#setQueue(queue)
    if (failure) this.#dropUnsavable(failure.error, failure.dropped, this.#originWithoutAttempt())
  }

  #originWithoutAttempt(): EditBatchOrigin {
    const { canvaId, canvaVersion } = this.#persisted
    return { attempt: null, canva: { canvaId, canvaVersion }, exporter: "univer" }
  }

  async #saveOldest(): Promise<void> {
    const [oldest] = this.#queue
    if (oldest?.exportMode === "univer-live") {
      this.#takeRead(readLiveTransactionNow(this.#queue, oldest, this.#patchSource))
    }
    const [transaction] = this.#queue
    if (transaction?.exportMode !== "univer-captured") return
    this.#isStuck = false
    const source = this.#persisted
    const base = toIdentity(source)
    const startedAt = performance.now()
    const attempt: Omit<SaveAttempt, "exportDurationMs"> = {
      base,
      edits: transaction.changes,
      exporter: "univer",
      startedAt
    }
    const toOrigin = (saved?: WorkbookIdentity): EditBatchOrigin => ({
      attempt: {
        ...attempt,
        exportDurationMs: performance.now() - startedAt,
        ...(saved && { saved })
      },
      canva: source,
      exporter: "univer"
    })
    try {
      const applied = await applyAutosaveWorkbookEditTransaction({
        baseWorkbookBase64: base.contentBase64,
        folder: source.folder,
        transaction
      })
      this.#setQueue(this.#queue.filter((other) => other !== transaction))
      if (applied.status === "applied") this.#persist(applied.folder, source)
      this.#keep()
      if (applied.status === "unchanged") return
      const saved = toIdentity({ ...source, folder: applied.folder })
      this.#services.onReport(buildEditBatchReport(applied.applyResult, toOrigin(saved)))
    } catch (error) {
      this.#fail(error, transaction, toOrigin())
    }
  }

  #persist(folder: CanvasFolder, source: PersistedWorkbook): void {
    const superseded = toIdentity(source)
    const saved = toIdentity({ ...source, folder })
    this.#pendingSave = { candidateWorkbookBase64: saved.contentBase64, source: superseded }
    try {
      this.#services.persist(folder, source.folder)
    } catch (cause) {
      throw new SpreadsheetFolderPersistenceError(
        "refused",
        "The patched workbook was not taken over.",
        { cause }
      )
    } finally {
      this.#pendingSave = null
    }
    this.#acknowledged = [...this.#acknowledged, { saved, superseded }]
    this.#persisted = { ...this.#persisted, folder }
  }

  #fail(error: unknown, transaction: CapturedTransaction, origin: EditBatchOrigin): void {
    const isInfrastructure =
      error instanceof SpreadsheetExportWorkerError ||
      error instanceof SpreadsheetExportUnavailableError
    this.#isStuck = isInfrastructure
    if (isInfrastructure && !this.#isLastAttempt(transaction, error)) {
      // The edits stay where they are, and the next save tries again.
      this.#timer = setTimeout(() => void this.flush(), SPREADSHEET_AUTOSAVE_DEBOUNCE_MS)
      return
    }
    if (isInfrastructure) {
      this.#report("serialization_failed", "apply_failure", transaction.changes, origin, error)
      return
    }
    if (error instanceof SpreadsheetExportRefusalError && transaction.changes.length > 1) {
      const halves = halveTransaction(transaction)
      this.#setQueue(this.#queue.flatMap((other) => (other === transaction ? halves : other)))
      return
    }
    this.#setQueue(this.#queue.filter((other) => other !== transaction))
    this.#dropUnsavable(error, transaction.changes, origin)
  }

  #isLastAttempt(transaction: AutosaveTransaction, error: unknown): boolean {
    if (error instanceof SpreadsheetExportUnavailableError) return false
    const attempts = (this.#attempts.get(transaction) ?? 0) + 1
    this.#attempts.set(transaction, attempts)
    return attempts >= SPREADSHEET_EXPORT_INFRASTRUCTURE_ATTEMPTS
  }

  #report(
    reason: DropReason,
    stage: DropStage,
    changes: readonly SpreadsheetWorkbookChange[],
    origin: EditBatchOrigin,
    error: unknown
  ): void {
    const code = spreadsheetSaveFailureCode(error)
    captureException(withoutFileContent(error, code), {
      tags: { code, changes: String(changes.length) }
    })
    const result = droppedChangesResult(reason, stage, changes, code)
    this.#services.onReport(
      buildEditBatchReport(
        reason === "persistence_failed" ? { ...result, droppedChangeCount: 0 } : result,
        origin
      )
    )
  }

  #dropUnsavable(
    error: unknown,
    changes: readonly SpreadsheetWorkbookChange[],
    origin: EditBatchOrigin
  ): void {
    const isCapture = error instanceof SpreadsheetCaptureError
    logFailure(
      isCapture
        ? "Reading the spreadsheet edits from the grid failed."
        : "Spreadsheet workbook autosave failed.",
      { failure: describeSpreadsheetSaveFailure(error) }
    )
    if (error instanceof SpreadsheetFolderPersistenceError) {
      this.#report("persistence_failed", "after_apply", changes, origin, error)
    } else if (isCapture) this.#report("capture_failed", "capture", changes, origin, error)
    else this.#report("serialization_failed", "apply_failure", changes, origin, error)
    this.#lost = [...this.#lost, ...changes]
    this.#keepSoon()
    if (!this.#isRollingBack) void this.#rollBack()
  }

  /** Saves what else there is, and then shows the file as it is. */
  async #rollBack(): Promise<void> {
    this.#isRollingBack = true
    clearTimeout(this.#timer)
    // The grid is in the middle of a command.
    await Promise.resolve()
    await this.#settlePending()
    const lost = this.#lost
    this.#lost = []
    this.#isRollingBack = false
    this.#services.onRollback(lost, this.#persisted)
  }

  async #settlePending(): Promise<void> {
    if (await this.settle()) return
    await new Promise((resolve) => setTimeout(resolve, SPREADSHEET_AUTOSAVE_DEBOUNCE_MS))
    if (await this.settle()) return
    const left = this.#queue.flatMap(({ changes }) => changes)
    this.#setQueue([])
    this.#report(
      "save_failed_before_remount",
      "pending_queue",
      left,
      this.#originWithoutAttempt(),
      new SpreadsheetEditsDiscardedError("Edits were unsaved when the workbook was shown anew.")
    )
    this.#lost = [...this.#lost, ...left]
  }
}
