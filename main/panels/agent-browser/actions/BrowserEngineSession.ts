import { orAborted } from "../../../base/waits/index.ts"
import {
  BrowserAgentErrorCode,
  browserInterruptError,
  BrowserOperationError,
  browserUnavailable,
  type BrowserInterruptReason
} from "../service/BrowserOperationError.ts"
import type {
  BrowserAction,
  BrowserPageText,
  BrowserScrollOptions,
  BrowserScrollResult,
  BrowserSnapshotOptions,
  BrowserSnapshotResult
} from "../service/pageOperations.ts"
import { pageExpression } from "../snapshots/pageExpression.ts"
import { SnapshotRegistry } from "../snapshots/SnapshotRegistry.ts"
import {
  staleRefError,
  validateBrowserScrollScriptOutput,
  validateChoiceScriptOutput,
  validateClickPointScriptOutput,
  validateFillTargetScriptOutput
} from "../snapshots/validateScriptOutput.ts"
import type { BrowserEngine } from "../view/BrowserEngine.ts"
import { buildPrepareFillTargetExpression } from "./buildPrepareFillTargetExpression.ts"
import { createDevToolsPageRelay, type PageRelay } from "./createDevToolsPageRelay.ts"
import type { EnginePage } from "./EnginePage.ts"

/** A page that hangs answers nothing, and the agent must not hang with it. */
const OPERATION_LIMIT_MS = 30_000

type Work<Value> = (relay: PageRelay, signal: AbortSignal) => Promise<Value>

/** Works on the page of one view for the agent. */
export class BrowserEngineSession implements BrowserEngine {
  readonly #page: EnginePage
  readonly #snapshots = new SnapshotRegistry()
  readonly #operations = new Set<AbortController>()
  #relay: PageRelay | null = null
  /** Settles when all actions so far are over. */
  #lastAction: Promise<unknown> = Promise.resolve()

  constructor(page: EnginePage) {
    this.#page = page
  }

  async read(signal: AbortSignal): Promise<BrowserPageText> {
    if (process.platform === "win32") {
      throw browserUnavailable(
        "Browser read is unavailable on Windows until the SDK integration is validated"
      )
    }
    return this.#run(signal, (relay, ending) => relay.read(ending))
  }

  async snapshot(
    options: BrowserSnapshotOptions,
    signal: AbortSignal
  ): Promise<BrowserSnapshotResult> {
    const { scopeRef, snapshotId } = options
    const scopeId = snapshotId ?? (scopeRef && this.#snapshots.issuerOf(scopeRef))
    // Whoever looks at one part after the other goes on with the snapshot that named them all.
    const protectedId = scopeRef === undefined ? undefined : scopeId
    const id = this.#snapshots.nextId()
    const oldest = this.#snapshots.oldestOrder
    const result = await this.#run(signal, (relay, ending) =>
      relay.snapshot(id, options, scopeId, oldest, ending, protectedId)
    )
    this.#snapshots.add(result, protectedId)
    return result
  }

  async scroll(
    { direction, pages = 1, ref: target, snapshotId }: BrowserScrollOptions,
    signal: AbortSignal
  ): Promise<BrowserScrollResult> {
    this.#checkIssuer(target, snapshotId)
    const expression = pageExpression("scrollPage", { target, direction, pages })
    const output = await this.#run(signal, (relay, ending) => relay.evaluate(expression, ending))
    return validateBrowserScrollScriptOutput(output).scroll
  }

  /**
   * Actions come one after the other: two fields cannot have the keyboard at once. One that takes the page
   * elsewhere has succeeded, though its page has gone.
   */
  async act(action: BrowserAction, signal: AbortSignal): Promise<void> {
    const before = this.#lastAction
    const { promise: isOver, resolve: end } = Promise.withResolvers<void>()
    this.#lastAction = before.then(() => isOver)
    let isDelivered = false
    try {
      await this.#run(signal, async (relay, ending) => {
        await before
        ending.throwIfAborted()
        this.#checkPage()
        await this.#perform(action, { relay, ending, onDelivery: () => (isDelivered = true) })
      })
    } catch (error) {
      if (!isDelivered || !isPageChange(error)) throw error
    } finally {
      end()
    }
  }

  describeRef(ref: string, snapshotId?: string): string | undefined {
    return this.#snapshots.describe(ref, snapshotId)
  }

  interrupt(reason: BrowserInterruptReason): void {
    this.disconnect(reason, false)
  }

  disconnect(reason: BrowserInterruptReason, clearSnapshots: boolean): void {
    this.#end(browserInterruptError(reason), clearSnapshots)
  }

  #end(error: BrowserOperationError, clearSnapshots: boolean): void {
    if (clearSnapshots) this.#snapshots.clear()
    const operations = [...this.#operations]
    this.#operations.clear()
    for (const operation of operations) operation.abort(error)
    const relay = this.#relay
    this.#relay = null
    relay?.close()
  }

  async #run<Value>(signal: AbortSignal, work: Work<Value>): Promise<Value> {
    signal.throwIfAborted()
    const operation = new AbortController()
    const ending = AbortSignal.any([signal, operation.signal])
    const timer = setTimeout(
      () => operation.abort(browserInterruptError(BrowserAgentErrorCode.OperationTimeout)),
      OPERATION_LIMIT_MS
    )
    this.#operations.add(operation)
    try {
      return await orAborted(work(this.#connect(), ending), ending)
    } finally {
      clearTimeout(timer)
      this.#operations.delete(operation)
    }
  }

  #connect(): PageRelay {
    if (this.#relay) return this.#relay
    const connection = this.#page.connection()
    if (!connection) throw browserUnavailable("Browser page is not available")
    this.#relay = createDevToolsPageRelay(this.#page, connection, () => {
      const cause = new Error("The page's process has ended")
      this.#end(browserUnavailable("Browser operation interrupted", cause), true)
    })
    return this.#relay
  }

  async #perform(
    action: BrowserAction,
    {
      relay,
      ending,
      onDelivery
    }: { readonly relay: PageRelay; readonly ending: AbortSignal; readonly onDelivery: () => void }
  ): Promise<void> {
    const { sendInput, dispatchKey } = relay.act(ending)
    if (action.kind === "press") {
      onDelivery()
      await dispatchKey(action.key)
      return
    }
    this.#checkIssuer(action.ref, action.snapshotId)
    if (action.kind === "click") {
      const target = action.ref
      const output = await relay.evaluate(pageExpression("findClickPoint", { target }), ending)
      const point = validateClickPointScriptOutput(output)
      const press = { ...point, button: "left", clickCount: 1 } as const
      await sendInput("Input.dispatchMouseEvent", { type: "mouseMoved", ...point }, true)
      await sendInput("Input.dispatchMouseEvent", { type: "mousePressed", ...press }, true)
      onDelivery()
      await sendInput("Input.dispatchMouseEvent", { type: "mouseReleased", ...press }, true)
      return
    }
    const { ref: target, text, clear } = action
    const choice = pageExpression("chooseValue", { target, text, clear })
    if (validateChoiceScriptOutput(await relay.evaluate(choice, ending)).isChosen) return
    const expression = buildPrepareFillTargetExpression(clear, target)
    const { shouldClear } = validateFillTargetScriptOutput(await relay.evaluate(expression, ending))
    const commands = shouldClear ? ["selectAll", "deleteBackward"] : ["moveToEndOfDocument"]
    await sendInput("Input.dispatchKeyEvent", { type: "rawKeyDown", commands }, true)
    onDelivery()
    if (text) await sendInput("Input.insertText", { text }, true)
  }

  /** A reference that is said to be of a snapshot, and is not, may mean another element. */
  #checkIssuer(ref?: string, snapshotId?: string): void {
    if (ref === undefined || snapshotId === undefined) return
    if (this.#snapshots.describe(ref, snapshotId) === undefined) throw staleRefError()
  }

  #checkPage(): void {
    if (!this.#page.isVisible()) {
      throw new BrowserOperationError({
        code: BrowserAgentErrorCode.PageNotVisible,
        message: "Browser view is not visible"
      })
    }
    if (this.#page.isLoading()) throw browserUnavailable("Browser page is still loading")
  }
}

/** An interruption with a cause is a page that has crashed. */
const isPageChange = (error: unknown): boolean =>
  error instanceof BrowserOperationError &&
  error.code === BrowserAgentErrorCode.BrowserUnavailable &&
  error.cause === undefined
