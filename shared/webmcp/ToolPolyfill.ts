import { isObject } from "./readToolDefinition.ts"
import type { ToolAnnotations } from "./ToolMetadata.ts"
import type { ToolSnapshot } from "./toToolSnapshots.ts"

/** Where a listed tool is to be found. Weak, so that a list keeps no frame alive. */
export interface ToolState {
  readonly id: string
  readonly documentId: string
  readonly origin: string
  readonly source: WeakRef<Window>
  readonly sourceDocument?: WeakRef<Document>
}

/** Frames of one origin hand each other tools, which are then of another realm's class. */
const foreignStateKey = Symbol.for("webmcp.toolState")

/** A tool as a page gets it listed. */
export class ToolPolyfill {
  readonly #snapshot: Omit<ToolSnapshot, "source" | "sourceDocument">
  readonly #state: ToolState

  constructor({ source, sourceDocument, ...snapshot }: ToolSnapshot) {
    this.#snapshot = snapshot
    this.#state = {
      id: snapshot.id,
      documentId: snapshot.documentId,
      origin: snapshot.origin,
      source: new WeakRef(source),
      ...(sourceDocument && { sourceDocument: new WeakRef(sourceDocument) })
    }
  }

  get name(): string {
    return this.#snapshot.name
  }
  get title(): string {
    return this.#snapshot.title
  }
  get description(): string {
    return this.#snapshot.description
  }
  get inputSchema(): object | undefined {
    return this.#snapshot.inputSchema
  }
  get outputSchema(): object | undefined {
    return this.#snapshot.outputSchema
  }
  get origin(): string {
    return this.#snapshot.origin
  }
  get annotations(): ToolAnnotations | null {
    return this.#snapshot.annotations
  }
  /** The window that holds the tool, for as long as it shows that document. */
  get source(): Window | null {
    return findActiveSource(this.#state)
  }

  get [foreignStateKey](): ToolState {
    return this.#state
  }

  static readState(value: object): ToolState | undefined {
    return #state in value ? value.#state : undefined
  }
}

export function readToolState(value: unknown): ToolState {
  if (isObject(value)) {
    const state = ToolPolyfill.readState(value) ?? readForeignState(value)
    if (isToolState(state)) return state
  }
  throw new TypeError("The value is not a tool")
}

/** Null once the frame is gone, or shows another document as far as that can be seen from here. */
export function findActiveSource({ source, sourceDocument }: ToolState): Window | null {
  const window = source.deref()
  if (!window?.top) return null
  return sourceDocument && !sourceDocument.deref()?.defaultView ? null : window
}

function readForeignState(value: object): unknown {
  try {
    return (value as { readonly [foreignStateKey]?: unknown })[foreignStateKey]
  } catch {
    return undefined
  }
}

function isToolState(value: unknown): value is ToolState {
  if (!isObject(value)) return false
  const { id, documentId, origin, source, sourceDocument } = value as Partial<ToolState>
  return (
    typeof id === "string" &&
    typeof documentId === "string" &&
    typeof origin === "string" &&
    isWeakReference(source) &&
    (sourceDocument === undefined || isWeakReference(sourceDocument))
  )
}

/** One of another realm is no instance of ours. */
const isWeakReference = (value: unknown): boolean =>
  isObject(value) && typeof (value as Partial<WeakRef<object>>).deref === "function"
