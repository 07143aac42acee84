import { isWebUrl } from "#shared/desktop/links/index.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { listenToFrame, takeGuestClick } from "../../base/framed-pages/index.ts"
import {
  rendererMessageSchema,
  type PingMessage,
  type ProgramWish,
  type RenderProblem
} from "./messages.ts"
import {
  CANVA_PREVIEW_LOAD_TIMEOUT_MS,
  reportRendererLoadTimeout
} from "./reportRendererLoadTimeout.ts"
import { sendCanvaToRenderer } from "./sendCanvaToRenderer.ts"

const PING_EVERY_MS = 5000
/** One answer may be lost while the machine sleeps. */
const MAX_UNANSWERED = 2

export interface PreviewState {
  /** "late": it has not come yet, and still may. "ended": nothing more comes from this frame. */
  readonly status: "starting" | "late" | "shown" | "ended"
  /** What is wrong with the document. What was shown before it may still be there. */
  readonly problem: RenderProblem | null
}

export const startingPreview: PreviewState = { status: "starting", problem: null }

export interface ConnectionListeners {
  readonly onChange: (state: PreviewState) => void
  /** Somebody has pressed a link of the document that leads to another website. */
  readonly onLink: (url: URL) => void
  /** The program wants what it can't have. Comes once for each wish. */
  readonly onRefusal: (wish: ProgramWish) => void
}

/** One frame with the renderer in it, from its first sign of life to its last. */
export class RendererConnection {
  readonly #frame: HTMLIFrameElement
  readonly #url: string
  readonly #listeners: ConnectionListeners
  readonly #stopListening: () => void
  readonly #lateTimer: ReturnType<typeof setTimeout>
  #heartbeat: ReturnType<typeof setInterval> | undefined
  #unanswered = 0
  #isReady = false
  /** Of the document that the renderer is at work on. */
  #requestId: string | null = null
  #isRendering = false
  #newest: CanvasRecord | null = null
  /** Sent as soon as the renderer is done with the one before it: only the newest is worth drawing. */
  #next: CanvasRecord | null = null
  #state = startingPreview
  readonly #refused = new Set<ProgramWish>()

  constructor(
    frame: HTMLIFrameElement,
    url: string,
    listeners: ConnectionListeners,
    describe: () => Readonly<Record<string, string | number>>
  ) {
    this.#frame = frame
    this.#url = url
    this.#listeners = listeners
    this.#stopListening = listenToFrame({
      frame,
      origin: new URL(url).origin,
      onMessage: (data) => this.#hear(data),
      onFlood: () => this.#end()
    })
    this.#lateTimer = setTimeout(() => {
      reportRendererLoadTimeout(url, describe())
      this.#change({ status: "late" })
    }, CANVA_PREVIEW_LOAD_TIMEOUT_MS)
    // Only now: its first word would be lost on nobody.
    frame.src = url
  }

  /**
   * A record that came again is no news: the program in the frame goes on. False where only another
   * frame can show it.
   */
  show(canvas: CanvasRecord): boolean {
    if (this.#newest && looksSame(this.#newest, canvas)) return true
    if (this.#state.status === "ended") return false
    this.#newest = canvas
    this.#next = canvas
    this.#sendNext()
    return true
  }

  close(): void {
    this.#stopListening()
    clearTimeout(this.#lateTimer)
    clearInterval(this.#heartbeat)
  }

  #hear(data: unknown): void {
    const { success, data: message } = rendererMessageSchema.safeParse(data)
    if (!success) return
    this.#unanswered = 0
    if (message.type === "rendererReady") {
      clearTimeout(this.#lateTimer)
      this.#isReady = true
      this.#heartbeat ??= setInterval(() => this.#ping(), PING_EVERY_MS)
      this.#sendNext()
    } else if (message.type === "linkPressed") {
      void this.#followLink(message.address)
    } else if (message.type === "wishRefused") {
      if (!this.#refused.has(message.wish)) this.#listeners.onRefusal(message.wish)
      this.#refused.add(message.wish)
    } else if (message.type !== "pong" && message.requestId === this.#requestId) {
      this.#isRendering = false
      const problem = message.type === "contentFailed" ? message.problem : this.#state.problem
      this.#change({ status: "shown", problem })
      this.#sendNext()
    }
  }

  async #followLink(address: string): Promise<void> {
    const url = URL.parse(address)
    // A program that nobody touches must not come with questions.
    if (url && isWebUrl(url) && (await takeGuestClick(this.#frame))) this.#listeners.onLink(url)
  }

  #sendNext(): void {
    if (!this.#next || !this.#isReady || this.#isRendering) return
    this.#isRendering = true
    this.#requestId = sendCanvaToRenderer(this.#frame, this.#url, this.#next)
    this.#next = null
    // What was wrong may be right now. Its answer tells.
    this.#state = { ...this.#state, problem: null }
  }

  #ping(): void {
    if (this.#unanswered === MAX_UNANSWERED) {
      this.#end()
      return
    }
    // A program can wait for what never comes. Its next version need not wait with it.
    this.#isRendering = false
    this.#sendNext()
    this.#unanswered += 1
    const ping: PingMessage = { type: "ping" }
    this.#frame.contentWindow?.postMessage(ping, new URL(this.#url).origin)
  }

  #end(): void {
    this.close()
    this.#change({ status: "ended" })
  }

  #change(change: Partial<PreviewState>): void {
    this.#state = { ...this.#state, ...change }
    this.#listeners.onChange(this.#state)
  }
}

const looksSame = (a: CanvasRecord, b: CanvasRecord): boolean =>
  a.type === b.type && a.content === b.content && a.folder === b.folder
