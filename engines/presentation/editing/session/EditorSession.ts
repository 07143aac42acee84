import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { findShapeNodeBySourceHandle } from "../model/changeShape.ts"
import { runCommand, type EditorCommand } from "./commands.ts"

export interface Selection {
  readonly shapeHandle: SourceHandle
}

/** What a step of the history leads from and to. Whole models: no command is ever run backwards. */
interface HistoryEntry {
  readonly before: PptxSourceModel
  readonly after: PptxSourceModel
}

export type OperationResult<Payload> =
  | ({ readonly ok: true } & Payload)
  | { readonly ok: false; readonly code: string; readonly message: string }

const failure = (code: string, message: string) => ({ ok: false, code, message }) as const

/** The one place where a deck changes. */
export class EditorSession {
  #document: PptxSourceModel
  #selection: Selection | null = null
  readonly #undoStack: HistoryEntry[] = []
  readonly #redoStack: HistoryEntry[] = []

  constructor(source: PptxSourceModel) {
    this.#document = source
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

  /** One step of the history, which happens whole or not at all. What changes nothing is no step. */
  applyAll(
    commands: readonly EditorCommand[]
  ): OperationResult<{ readonly document: PptxSourceModel }> {
    const before = this.#document
    let after = before
    try {
      for (const command of commands) after = runCommand(after, command)
    } catch (error) {
      return failure("command-refused", error instanceof Error ? error.message : String(error))
    }
    if (after !== before) {
      this.#undoStack.push({ before, after })
      this.#redoStack.length = 0
      this.#show(after)
    }
    return { ok: true, document: after }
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

  undo(): OperationResult<{ readonly document: PptxSourceModel }> {
    const entry = this.#undoStack.pop()
    if (!entry) return failure("empty-undo-stack", "undo: undo history is empty")
    this.#redoStack.push(entry)
    return { ok: true, document: this.#show(entry.before) }
  }

  redo(): OperationResult<{ readonly document: PptxSourceModel }> {
    const entry = this.#redoStack.pop()
    if (!entry) return failure("empty-redo-stack", "redo: redo history is empty")
    this.#undoStack.push(entry)
    return { ok: true, document: this.#show(entry.after) }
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
