import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import { updateSpreadsheetWorkbookBase64 } from "../../../documents/canvas-records/index.ts"
import { contentOf, type SpreadsheetFile } from "../reading/SpreadsheetFile.ts"
import type { WorkbookIdentity } from "./editBatch.ts"
import {
  type AcknowledgedSave,
  classifyIncomingWorkbook,
  type PendingSave
} from "./incomingWorkbook.ts"

/** The file that edits go into. Its document brings it back after each save, and sometimes that of somebody else. */
export class EditedFile {
  /** With all that is saved. */
  #current: SpreadsheetFile
  /** As the document has it. */
  #document: SpreadsheetFile
  /** Saves whose workbook hasn't come back with the document yet. */
  #acknowledged: readonly AcknowledgedSave[] = []
  #pendingSave: PendingSave | null = null

  constructor(file: SpreadsheetFile) {
    this.#current = file
    this.#document = file
  }

  get current(): SpreadsheetFile {
    return this.#current
  }

  /** An earlier page may have saved more than this one was given. */
  restore(workbookBase64: string): void {
    const { folder } = this.#current
    const restored = updateSpreadsheetWorkbookBase64({ folder, workbookBase64 })
    this.#current = { ...this.#current, folder: restored }
    this.#document = this.#current
  }

  /** Takes note of the document as it is now. Tells whether it has got another workbook than this one. */
  follow(file: SpreadsheetFile): boolean {
    this.#document = file
    if (this.#isOther(file)) return true
    // The first save of a version makes another one.
    const { canvaId, canvaVersion } = file
    this.#current = { ...this.#current, canvaId, canvaVersion }
    return false
  }

  /** Goes on with the document's workbook. False when that is this one. */
  replace(): boolean {
    if (!this.#isOther(this.#document)) return false
    this.#current = this.#document
    this.#acknowledged = []
    return true
  }

  /** The document has the workbook from now on, whatever the service says to it. Gives what `persist` does. */
  save<Answer>(
    folder: CanvasFolder,
    persist: (folder: CanvasFolder, edited: CanvasFolder) => Answer
  ): Answer {
    const edited = this.#current
    const superseded = toIdentity(edited)
    const saved = toIdentity({ ...edited, folder })
    // The document may bring it back before `persist` has ended.
    this.#pendingSave = { candidateWorkbookBase64: saved.contentBase64, source: superseded }
    const answer = persist(folder, edited.folder)
    this.#pendingSave = null
    this.#acknowledged = [...this.#acknowledged, { saved, superseded }]
    this.#current = { ...edited, folder }
    this.#document = this.#current
    return answer
  }

  #isOther(file: SpreadsheetFile): boolean {
    const known = {
      acknowledged: this.#acknowledged,
      displayed: toIdentity(this.#current),
      pendingSave: this.#pendingSave
    }
    const incoming = classifyIncomingWorkbook(known, toIdentity(file))
    if (incoming.kind === "acknowledged") this.#acknowledged = incoming.acknowledged
    return incoming.kind === "new"
  }
}

export const toIdentity = (file: SpreadsheetFile): WorkbookIdentity => ({
  canvaId: file.canvaId,
  canvaVersion: file.canvaVersion,
  contentBase64: contentOf(file)
})
