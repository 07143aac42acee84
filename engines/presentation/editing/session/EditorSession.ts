import {
  isReadablePackage,
  type PackedArchive,
  withoutLostParts,
  writePackage
} from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { withPackage } from "../changeDeck.ts"
import { type EditorCommand, isRefusal, runCommands } from "../commands/runCommand.ts"
import { findShapeNodeBySourceHandle } from "../model/findShape.ts"
import { differentParts, type RestoredParts } from "../restoreParts.ts"
import { applyDifference, type Difference, findDifference } from "./Difference.ts"
import { PptxEditorError } from "./PptxEditorError.ts"
import { provePackage } from "./provePackage.ts"

export interface Selection {
  readonly shapeHandle: SourceHandle
}

export type OperationResult<Payload> =
  | ({ readonly ok: true } & Payload)
  | { readonly ok: false; readonly code: string; readonly message: string }

const failure = (code: string, message: string) => ({ ok: false, code, message }) as const

/** Restoring `again` does the same to the deck that was saved last: whoever goes on from there has no history of it. */
type SteppedThrough = OperationResult<{
  readonly document: PptxSourceModel
  readonly again?: RestoredParts
}>

/** A step keeps what it changed in the deck's lists, and in those of its package. */
const HISTORY_DEPTH = 3

/** The one place where a deck changes. */
export class EditorSession {
  #document: PptxSourceModel
  #selection: Selection | null = null
  /** What each step has changed. No command is ever run backwards. */
  readonly #undoStack: Difference[] = []
  readonly #redoStack: Difference[] = []
  /** Steps that are in the history of everybody who begins with the saved deck and does again what came after. */
  readonly #repeatable = new Set<Difference>()
  /** What was read, and then what was saved last. */
  #saved: PackedArchive | undefined

  constructor(source: PptxSourceModel) {
    this.#document = source
    this.#saved = source.packageGraph.packed
  }

  get document(): PptxSourceModel {
    return this.#document
  }

  get selection(): Selection | null {
    return this.#selection
  }

  get canUndo(): boolean {
    return this.#undoStack.length > 0
  }

  get canRedo(): boolean {
    return this.#redoStack.length > 0
  }

  apply(command: EditorCommand): OperationResult<{ readonly document: PptxSourceModel }> {
    return this.applyAll([command])
  }

  /**
   * One step of the history, which happens whole or not at all. What changes nothing is no step. `check` throws
   * when the deck must not become like that.
   */
  applyAll(
    commands: readonly EditorCommand[],
    check?: (after: PptxSourceModel) => void
  ): OperationResult<{ readonly document: PptxSourceModel }> {
    const before = this.#document
    let after: PptxSourceModel
    try {
      const changed = runCommands(before, commands)
      after = withPackage(changed, withoutLostParts(before.packageGraph, changed.packageGraph))
      check?.(after)
      if (!this.#isReadable(after) && this.#isReadable(before)) {
        return failure("deck-full", "The presentation would hold more than anybody could open.")
      }
    } catch (error) {
      if (!isRefusal(error)) throw error
      return failure("command-refused", error.message)
    }
    const step = findDifference(before, after, HISTORY_DEPTH)
    if (step) {
      this.#undoStack.push(step)
      this.#repeatable.add(step)
      this.#redoStack.length = 0
      this.#show(after)
    }
    return { ok: true, document: this.#document }
  }

  selectShape(handle: SourceHandle): OperationResult<{ readonly selection: Selection }> {
    if (!findShapeNodeBySourceHandle(this.#document, handle)) {
      return failure(
        "invalid-selection",
        "selectShape: shape handle was not found in PptxSourceModel source"
      )
    }
    this.#selection = { shapeHandle: handle }
    return { ok: true, selection: this.#selection }
  }

  undo(): SteppedThrough {
    const step = this.#undoStack.pop()
    if (!step) return failure("empty-undo-stack", "undo: undo history is empty")
    this.#redoStack.push(step)
    return this.#stepTo(step, "before")
  }

  redo(): SteppedThrough {
    const step = this.#redoStack.pop()
    if (!step) return failure("empty-redo-stack", "redo: redo history is empty")
    this.#undoStack.push(step)
    return this.#stepTo(step, "after")
  }

  /** Undoes the last step for good, as if nobody had taken it. */
  takeBack(): SteppedThrough {
    const undone = this.undo()
    if (undone.ok) this.#redoStack.pop()
    return undone
  }

  #stepTo(step: Difference, side: "before" | "after"): SteppedThrough {
    const before = this.#document
    const document = this.#show(applyDifference(before, step, side))
    if (this.#repeatable.has(step)) return { ok: true, document }
    // There it is a new step, behind which nothing can be done again.
    this.#repeatable.clear()
    return { ok: true, document, again: differentParts(before, document) }
  }

  /** Throws when the result could not be opened again; the session goes on as it was. */
  save(): Uint8Array<ArrayBuffer> {
    try {
      const archive = writePackage(this.#document.packageGraph, this.#saved)
      provePackage(archive, this.#saved)
      this.#saved = archive
      this.#repeatable.clear()
      return archive.bytes
    } catch (cause) {
      throw new PptxEditorError("write-failed", "Failed to write or validate PPTX output", {
        cause
      })
    }
  }

  /** A small file may unpack to more than a reader puts up with. */
  #isReadable({ packageGraph }: PptxSourceModel): boolean {
    return isReadablePackage(packageGraph, this.#saved?.bytes.length ?? 0)
  }

  /** Of the file that was read or saved last, in bytes. */
  get savedSize(): number {
    return this.#saved?.bytes.length ?? 0
  }

  /** How large the file of a deck would be that one of this session was changed to. */
  sizeOf({ packageGraph }: PptxSourceModel): number {
    return writePackage(packageGraph, this.#saved).bytes.length
  }

  /** A selection stays as long as its shape does. */
  #show(document: PptxSourceModel): PptxSourceModel {
    this.#document = document
    const { shapeHandle } = this.#selection ?? {}
    if (shapeHandle && !findShapeNodeBySourceHandle(document, shapeHandle)) this.#selection = null
    return document
  }
}

export const createEditorSession = (source: PptxSourceModel): EditorSession =>
  new EditorSession(source)
