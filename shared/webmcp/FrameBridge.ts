import { isRecord } from "../helpers/values/isRecord.ts"
import { answerFrame } from "./answerFrame.ts"
import { askFrame, type Answer } from "./askFrame.ts"
import { childAllowed } from "./frameAdmission.ts"
import { deadline, hello, present, protocol, type FrameRequest } from "./frameMessages.ts"
import { OpenExchanges } from "./OpenExchanges.ts"
import { isRunError, runError } from "./runErrors.ts"
import { readToolList, type ToolMetadata } from "./ToolMetadata.ts"
import { readAncestorToolsPolicy, readDocument } from "./toolsPolicy.ts"
import { toToolSnapshots, type ToolSnapshot } from "./toToolSnapshots.ts"

/** What the model context of this window does for those who ask through the bridge. */
export interface ContextHandlers {
  readonly listTools: (callerOrigin: string) => readonly ToolMetadata[]
  readonly runTool: (
    callerOrigin: string,
    toolId: string,
    serializedInput: string,
    signal: AbortSignal
  ) => Promise<string>
  readonly toolsChanged: () => void
}

/**
 * Joins the model contexts of all frames of a page, also of those whose documents cannot be read from
 * here. Windows greet each other; each later request has a channel of its own.
 */
export class FrameBridge {
  readonly documentId = crypto.randomUUID()
  readonly #window: Window
  readonly #handlers: ContextHandlers
  readonly #exchanges: OpenExchanges
  readonly #peers = new WeakSet<Window>()
  readonly #unanswered = new Set<Window>()
  readonly #started = Promise.withResolvers<void>()
  #isHidden = false

  constructor(window: Window, handlers: ContextHandlers) {
    this.#window = window
    this.#handlers = handlers
    this.#exchanges = new OpenExchanges(window)
    window.addEventListener("message", this.#hear, { capture: true })
    window.addEventListener("pagehide", () => {
      this.#isHidden = true
      this.#exchanges.endAll()
    })
    window.addEventListener("pageshow", ({ persisted }) => {
      if (!persisted) return
      this.#isHidden = false
      this.#announce()
    })
    this.#announce()
    // Most frames have no bridge and never answer.
    if (this.#unanswered.size === 0) this.#started.resolve()
    else setTimeout(this.#started.resolve, deadline)
  }

  /** The tools of all documents of this window's origin or of the given ones, this one's first. */
  async getTools(fromOrigins: readonly string[]): Promise<readonly ToolSnapshot[]> {
    await this.#started.promise
    const origins = [this.#window.origin, ...fromOrigins]
    const participants = [this.#window, ...this.#findPeers()]
    const lists = await Promise.all(participants.map((one) => this.#readTools(one, origins)))
    return lists.flat()
  }

  /** Gives what the tool answers, as text. */
  async execute(
    target: Window,
    expectedOrigin: string,
    documentId: string,
    toolId: string,
    serializedInput: string,
    signal: AbortSignal
  ): Promise<string> {
    if (target === this.#window) {
      const run = this.#runTool(
        this.#window.origin,
        { documentId, toolId },
        serializedInput,
        signal
      )
      return untilAborted(run, signal)
    }
    const request = { kind: "execute", documentId, toolId, input: serializedInput } as const
    const { value } = await this.#ask(target, request, { origins: [expectedOrigin], signal })
    if (typeof value !== "string") throw runError("OperationError")
    return value
  }

  /** Tells all who may see a tool that it came or went. */
  async notify(exposedTo: readonly string[]): Promise<void> {
    await this.#started.promise
    this.#handlers.toolsChanged()
    const origins = [this.#window.origin, ...exposedTo]
    const peers = this.#findPeers()
    await Promise.allSettled(peers.map((peer) => this.#ask(peer, { kind: "changed" }, { origins })))
  }

  /** Whether this window's document may use "tools". */
  async allowed(): Promise<boolean> {
    const verdict = readAncestorToolsPolicy(this.#window.document)
    return typeof verdict === "boolean" ? verdict : this.#isAdmitted(verdict, verdict.origin)
  }

  /** Whether the document of that origin in a window of this page may use "tools", by all above it. */
  async #isAdmitted(child: Window, origin: string): Promise<boolean> {
    const { parent } = child
    if (parent === child) return true
    const childIndex = parent ? listChildren(parent).indexOf(child) : -1
    if (childIndex < 0) return false
    if (parent === this.#window) {
      return childAllowed(this.#window.document, child, origin) && this.allowed()
    }
    await this.#started.promise
    if (!this.#peers.has(parent)) return false
    try {
      const request = { kind: "permission", childIndex, childOrigin: origin } as const
      const { value, origin: parentOrigin } = await this.#ask(parent, request)
      return value === true && (await this.#isAdmitted(parent, parentOrigin))
    } catch {
      return false
    }
  }

  async #readTools(from: Window, origins: readonly string[]): Promise<readonly ToolSnapshot[]> {
    const { document, origin: ownOrigin } = this.#window
    try {
      if (from === this.#window) {
        return toToolSnapshots(this.#listTools(ownOrigin), from, document, ownOrigin)
      }
      const { value, origin } = await this.#ask(from, { kind: "getTools" }, { origins })
      if (!(await this.#isAdmitted(from, origin))) return []
      const sourceDocument = origin === ownOrigin ? readDocument(from) : undefined
      return toToolSnapshots(readToolList(value), from, sourceDocument, origin)
    } catch (error) {
      if (!isRunError(error)) console.warn("WebMCP: could not read tools from a frame.", error)
      return []
    }
  }

  #listTools(callerOrigin: string) {
    return { documentId: this.documentId, tools: this.#handlers.listTools(callerOrigin) }
  }

  async #runTool(
    callerOrigin: string,
    { documentId, toolId }: Readonly<Record<string, unknown>>,
    input: unknown,
    signal: AbortSignal
  ): Promise<string> {
    const isOurs = documentId === this.documentId
    if (!isOurs || typeof toolId !== "string" || typeof input !== "string") {
      throw runError("OperationError")
    }
    return this.#handlers.runTool(callerOrigin, toolId, input, signal)
  }

  #announce(): void {
    for (const frame of listFrames(this.#window.top)) {
      if (frame === this.#window) continue
      this.#unanswered.add(frame)
      frame.postMessage(hello, "*")
    }
  }

  /** In the order of the page. Frames that have gone are not among them. */
  #findPeers(): readonly Window[] {
    return listFrames(this.#window.top).filter((frame) => this.#peers.has(frame))
  }

  #ask(
    peer: Window,
    request: FrameRequest,
    options: { readonly origins?: readonly string[]; readonly signal?: AbortSignal } = {}
  ): Promise<Answer> {
    const onSilence = () => {
      // It may show another document now, or be slow: then it answers the greeting later.
      this.#peers.delete(peer)
      peer.postMessage(hello, "*")
    }
    return askFrame(peer, request, {
      ...options,
      window: this.#window,
      exchanges: this.#exchanges,
      onSilence
    })
  }

  readonly #hear = (event: MessageEvent<unknown>) => {
    const { data, origin } = event
    const peer = event.source as Window | null
    if (!peer || peer === this.#window || peer.top !== this.#window.top) return
    if (data === hello || data === present) {
      event.stopImmediatePropagation()
      if (this.#isHidden) return
      this.#peers.add(peer)
      this.#unanswered.delete(peer)
      if (this.#unanswered.size === 0) this.#started.resolve()
      if (data === hello) peer.postMessage(present, "*")
      return
    }
    const port = event.ports[0]
    if (!isRecord(data) || data.protocol !== protocol || typeof data.id !== "string" || !port)
      return
    event.stopImmediatePropagation()
    // Documents without an origin of their own all call themselves "null": nobody could tell them apart.
    if (this.#isHidden || origin === "null") return
    answerFrame({ peer, origin, id: data.id, port }, this.#exchanges, (request, signal) =>
      this.#answer(request, peer, origin, signal)
    )
  }

  async #answer(
    request: unknown,
    peer: Window,
    origin: string,
    signal: AbortSignal
  ): Promise<unknown> {
    if (!isRecord(request)) throw runError("OperationError")
    if (request.kind === "changed") return this.#handlers.toolsChanged()
    if (request.kind === "permission") {
      const { childIndex, childOrigin } = request
      const child = listChildren(this.#window)[Number(childIndex)]
      return child && typeof childOrigin === "string" ? this.#isAdmitted(child, childOrigin) : false
    }
    if (!(await this.#isAdmitted(peer, origin))) throw runError("NotAllowedError")
    if (request.kind === "getTools") return this.#listTools(origin)
    if (request.kind === "execute") return this.#runTool(origin, request, request.input, signal)
    throw runError("OperationError")
  }
}

/** A window and all frames in it, in the order of the page. */
const listFrames = (root: Window | null): readonly Window[] =>
  root ? [root, ...listChildren(root).flatMap(listFrames)] : []

const listChildren = (window: Window): readonly Window[] =>
  Array.from({ length: window.length }, (_, index) => window[index]!)

function untilAborted<Result>(work: Promise<Result>, signal: AbortSignal): Promise<Result> {
  const { promise, resolve, reject } = Promise.withResolvers<Result>()
  const abort = () => reject(signal.reason)
  signal.addEventListener("abort", abort)
  void work.then(resolve, reject).finally(() => signal.removeEventListener("abort", abort))
  return promise
}
