/*
 * Keeps the tools that a page registers and serves them in two directions through one frame
 * bridge. Calls from the page that register, list or run tools read their arguments first, pass a
 * check of window and permission, and then go to the bridge; listing and running never read the
 * local map directly. Requests that the bridge brings in reach that map through callbacks, which
 * narrow it to what the caller's origin may see.
 */
import { EventHandlers } from "./EventHandlers.ts"
import { FrameBridge } from "./FrameBridge.ts"
import type { ModelContext } from "./ModelContext.ts"
import { parseOrigins } from "./parseOrigins.ts"
import {
  isObject,
  readToolDefinition,
  serializeObject,
  toMembers,
  toText,
  type ExecuteTool,
  type Members
} from "./readToolDefinition.ts"
import { runError } from "./runErrors.ts"
import { ToolActivatedEvent, ToolCancelEvent } from "./ToolEvents.ts"
import type { ToolMetadata } from "./ToolMetadata.ts"
import { findActiveSource, readToolState, ToolPolyfill } from "./ToolPolyfill.ts"
import { readAncestorToolsPolicy, requireActiveWindow } from "./toolsPolicy.ts"

interface StoredTool {
  readonly metadata: ToolMetadata
  readonly execute: ExecuteTool
  /** Origins that see the tool besides the document's own. */
  readonly exposedTo: readonly string[]
}

/** `document.modelContext` where the browser has none: the tools that a page offers to an assistant. */
export class ModelContextPolyfill extends EventTarget implements ModelContext {
  readonly #document: Document
  readonly #bridge: FrameBridge | undefined
  /** By name, in the order of their registration. */
  readonly #tools = new Map<string, StoredTool>()
  readonly #handlers = new EventHandlers(this)

  constructor(document: Document) {
    super()
    this.#document = document
    const window = document.defaultView
    this.#bridge =
      window === null
        ? undefined
        : new FrameBridge(window, {
            listTools: (callerOrigin) =>
              this.#findShown(callerOrigin).map(({ metadata }) => metadata),
            runTool: (...call) => this.#runTool(...call),
            // The timer lets the page's listeners run in a task of their own, not inside the
            // bridge's work.
            toolsChanged: () => void setTimeout(() => this.dispatchEvent(new Event("toolchange")))
          })
  }

  async registerTool(tool: unknown, options?: unknown): Promise<void> {
    // The function is split off here, since the metadata is posted to other frames and a function
    // cannot be cloned.
    const { execute, ...shown } = readToolDefinition(tool)
    const { exposedTo, signal } = readOptions(options)
    const origins = readTexts(exposedTo, "exposedTo")
    const whileWanted = readSignal(signal)
    const bridge = await this.#requireBridge()
    const { name, description } = shown
    if (!/^[\w.-]{1,128}$/.test(name)) throw invalidState("Invalid tool name")
    if (description === "") throw invalidState("Description is required")
    // Each registration gets a fresh id, so a tool listed earlier does not run a later one that
    // took over its name.
    const metadata = { id: crypto.randomUUID(), ...shown }
    const stored = { metadata, execute, exposedTo: parseOrigins(origins) }
    // No await stands between this check and the `set` below, so of two calls racing for one name
    // the second finds the first.
    if (this.#tools.has(name)) throw invalidState("Duplicate tool name")
    // An abort during the await above would go unnoticed otherwise: a listener added to an aborted
    // signal is not called, and the tool would stay.
    whileWanted.throwIfAborted()
    this.#tools.set(name, stored)
    void bridge.notify(stored.exposedTo)
    const unregister = () => {
      this.#tools.delete(name)
      void bridge.notify(stored.exposedTo)
    }
    whileWanted.addEventListener("abort", unregister, { once: true })
  }

  async getTools(options?: unknown): Promise<readonly ToolPolyfill[]> {
    const fromOrigins = readTexts(readOptions(options).fromOrigins, "fromOrigins")
    const bridge = await this.#requireBridge()
    const snapshots = await bridge.getTools(parseOrigins(fromOrigins))
    await laterTask()
    return snapshots.toSorted(byName).map((snapshot) => new ToolPolyfill(snapshot))
  }

  async executeTool(tool: unknown, input: unknown = {}, options?: unknown): Promise<string> {
    const state = readToolState(tool)
    // Turned into text before the first await, so what the page does to the object afterwards no
    // longer reaches the tool.
    const serializedInput = serializeObject(input, "input")
    const signal = readSignal(readOptions(options).signal)
    const bridge = await this.#requireBridge()
    signal.throwIfAborted()
    const source = findActiveSource(state)
    if (!source) throw runError("InvalidStateError")
    return bridge.execute(source, state.origin, state.documentId, state.id, serializedInput, signal)
  }

  /** Pages may say when their tools are ready. Nothing waits for it: later ones are heard of anyway. */
  waitForToolsUntil(...given: readonly unknown[]): void {
    if (given.length === 0) throw new TypeError("waitForToolsUntil() requires a promise")
    const ready = Promise.resolve(given[0])
    requireActiveWindow(this.#document)
    // Only a plain false refuses. This method answers at once and cannot await the bridge's
    // permission as the others do.
    if (readAncestorToolsPolicy(this.#document) === false) throw runError("NotAllowedError")
    // Keeps a rejected promise from being reported as unhandled.
    ready.catch(() => undefined)
  }

  get ontoolchange(): object | null {
    return this.#handlers.get("toolchange")
  }
  set ontoolchange(handler: unknown) {
    this.#handlers.set("toolchange", handler)
  }
  get ontoolactivated(): object | null {
    return this.#handlers.get("toolactivated")
  }
  set ontoolactivated(handler: unknown) {
    this.#handlers.set("toolactivated", handler)
  }
  get ontoolcancel(): object | null {
    return this.#handlers.get("toolcancel")
  }
  set ontoolcancel(handler: unknown) {
    this.#handlers.set("toolcancel", handler)
  }

  /**
   * Rejects with InvalidStateError without a bridge and NotAllowedError without permission.
   * Success comes only after an await, so callers have to check again what may have changed, such
   * as an aborted signal.
   */
  async #requireBridge(): Promise<FrameBridge> {
    requireActiveWindow(this.#document)
    if (!this.#bridge) throw runError("InvalidStateError")
    if (!(await this.#bridge.allowed())) throw runError("NotAllowedError")
    return this.#bridge
  }

  #findShown(callerOrigin: string): readonly StoredTool[] {
    const { origin } = requireActiveWindow(this.#document)
    const tools = [...this.#tools.values()]
    return tools.filter((tool) => callerOrigin === origin || tool.exposedTo.includes(callerOrigin))
  }

  async #runTool(
    callerOrigin: string,
    toolId: string,
    serializedInput: string,
    signal: AbortSignal
  ): Promise<string> {
    // Searched among the shown tools only, so knowing an id is not enough to run a hidden tool,
    // and hidden and missing ones give the same error.
    const tool = this.#findShown(callerOrigin).find(({ metadata }) => metadata.id === toolId)
    if (!tool) throw runError("OperationError")
    const toolName = tool.metadata.name
    this.dispatchEvent(new ToolActivatedEvent("toolactivated", { toolName }))
    const cancel = () => this.dispatchEvent(new ToolCancelEvent("toolcancel", { toolName }))
    try {
      const output = tool.execute(JSON.parse(serializedInput), { signal })
      // Added once the tool has started and removed below, so toolcancel comes only between its
      // start and its end.
      signal.addEventListener("abort", cancel)
      return serializeOutput(await output)
    } catch (cause) {
      // The caller learns nothing of it, the page's author should.
      if (!signal.aborted) console.error("WebMCP: a tool failed.", cause)
      throw runError("OperationError")
    } finally {
      signal.removeEventListener("abort", cancel)
    }
  }
}

const invalidState = (message: string) => new DOMException(message, "InvalidStateError")

const laterTask = () => new Promise((resolve) => setTimeout(resolve))

/** By code units, the same in every language. */
const byName = (a: { readonly name: string }, b: { readonly name: string }): number =>
  a.name === b.name ? 0 : a.name < b.name ? -1 : 1

const serializeOutput = (output: unknown): string =>
  typeof output === "string" ? output : toText(JSON.stringify(output))

const readOptions = (options: unknown): Members =>
  toMembers(options ?? {}, "The options must be an object")

function readTexts(value: unknown, name: string): readonly string[] {
  if (value === undefined) return []
  // A bare string is refused rather than taken apart into characters; a Set passes.
  if (!isObject(value) || !(Symbol.iterator in value)) throw new TypeError(`${name} must be a list`)
  return Array.from(value as Iterable<unknown>, toText)
}

/** One of another realm is no instance of ours. */
function readSignal(value: unknown): AbortSignal {
  // Nobody holds this controller, so the signal never aborts and callers need no case for a
  // missing one.
  if (value === undefined) return new AbortController().signal
  if (isObject(value) && "throwIfAborted" in value) return value as AbortSignal
  throw new TypeError("signal must be an AbortSignal")
}
