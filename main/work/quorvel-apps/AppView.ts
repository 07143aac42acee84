import { randomUUID } from "node:crypto"
import type { ChannelEvent, Frame, View } from "#desktop-shell"
import type { AppViewStatus } from "#shared/desktop/quorvel-apps/rpc.ts"
import {
  WebMcpChannels,
  type ExecuteRequest,
  type WebMcpToolRecord
} from "#shared/desktop/quorvel-apps/webMcpMessages.ts"
import { readExecuteResult } from "./readExecuteResult.ts"
import { readToolList } from "./readToolList.ts"
import { staysInAppView } from "./staysInAppView.ts"

export interface AppViewSettings {
  readonly url: URL
  readonly identityOrigins: ReadonlySet<string>
  /** Takes an address to the user's browser. */
  readonly leave: (url: string) => void
  readonly tell: (status: AppViewStatus) => void
}

export class WebMcpError extends Error {}

interface OpenCall extends PromiseWithResolvers<string> {
  readonly frame: Frame
}

/** A page that wants out again and again would open a window of the user's browser each time. */
const leaveEveryMs = 1000
/** As long as browsers let pages act on a click. */
const inputCountsMs = 5000

/** In percent of the size that an app has by itself. */
const zoom = { own: 100, step: 10, least: 50, most: 300 }

/** One app in a view over the page: where it may go, and the tools that it offers. */
export class AppView {
  readonly view: View
  readonly #origin: string
  /** Of the documents that have told theirs. */
  readonly #tools = new Map<Frame, readonly WebMcpToolRecord[]>()
  readonly #calls = new Map<string, OpenCall>()
  #leftAt = Number.NEGATIVE_INFINITY
  #lastInputAt = Number.NEGATIVE_INFINITY
  #isHanging = false
  #zoom = zoom.own

  constructor(view: View, { url, identityOrigins, leave, tell }: AppViewSettings) {
    this.view = view
    this.#origin = url.origin
    const leaveView = (target: string): void => {
      const now = performance.now()
      // Only the user takes an app's addresses out of it.
      if (now - this.#lastInputAt > inputCountsMs || now - this.#leftAt < leaveEveryMs) return
      this.#leftAt = now
      leave(target)
    }
    const { page } = view
    view.on("user-input", () => {
      this.#lastInputAt = performance.now()
    })
    page.on("window-requested", (request) => leaveView(request.url))
    page.on("will-navigate", (request) => {
      const { isMainFrame, url: targetUrl } = request
      const navigation = { appOrigin: url.origin, identityOrigins, targetUrl }
      if (!isMainFrame || staysInAppView({ ...navigation, previousUrl: page.getURL() })) return
      request.preventDefault()
      leaveView(targetUrl)
    })
    for (const event of ["did-navigate", "render-process-gone", "destroyed"] as const) {
      page.on(event, () => this.#forgetGoneDocuments())
    }
    this.#followLife(tell)
  }

  /** Also when it hangs. */
  async reload(): Promise<void> {
    const { page } = this.view
    if (this.#isHanging) await page.kill()
    await page.reload()
  }

  /** Makes the app larger or smaller by some steps; 0 gives it back its own size. */
  zoomBy(steps: number): void {
    const wanted = steps === 0 ? zoom.own : this.#zoom + steps * zoom.step
    this.#zoom = Math.min(zoom.most, Math.max(zoom.least, wanted))
    this.#showZoom()
  }

  /** Also of its frames. Other sites that the view passes through offer nothing. */
  get tools(): readonly WebMcpToolRecord[] {
    this.#forgetGoneDocuments()
    const byName = new Map<string, WebMcpToolRecord>()
    for (const tool of Array.from(this.#tools.values()).flat()) {
      if (!byName.has(tool.name)) byName.set(tool.name, tool)
    }
    return [...byName.values()]
  }

  /** Gives the output as JSON; fails with a `WebMcpError` whose message is the name of the failure. */
  execute(name: string, input: unknown): Promise<string> {
    this.#forgetGoneDocuments()
    const [frame] =
      Array.from(this.#tools).find(([, tools]) => tools.some((tool) => tool.name === name)) ?? []
    if (!frame) return Promise.reject(new WebMcpError("NotFoundError"))
    const callId = randomUUID()
    const call = { frame, ...Promise.withResolvers<string>() }
    this.#calls.set(callId, call)
    const request: ExecuteRequest = { callId, name, input }
    frame.post(WebMcpChannels.EXECUTE, request)
    return call.promise
  }

  hearTools({ senderFrame }: ChannelEvent, list: unknown): void {
    if (senderFrame?.origin === this.#origin) this.#tools.set(senderFrame, readToolList(list))
  }

  hearResult({ senderFrame }: ChannelEvent, value: unknown): void {
    const result = readExecuteResult(value)
    const call = result && this.#calls.get(result.callId)
    // Only the document that was asked can answer.
    if (!call || call.frame !== senderFrame) return
    this.#calls.delete(result.callId)
    if (result.ok) call.resolve(result.value)
    else call.reject(new WebMcpError(result.name))
  }

  #showZoom(): void {
    // A page that has gone meanwhile gets it with its next document.
    this.view.page
      .evaluate(`void (document.documentElement.style.zoom = "${this.#zoom}%")`)
      .catch(() => {})
  }

  #followLife(tell: AppViewSettings["tell"]): void {
    const { page } = this.view
    page.on("dom-ready", () => {
      if (this.#zoom !== zoom.own) this.#showZoom()
      tell("shown")
    })
    page.on("did-fail-load", (_code, _description, _url, isMainFrame) => {
      if (isMainFrame) tell("failed")
    })
    page.on("render-process-gone", () => {
      this.#isHanging = false
      tell("failed")
    })
    page.on("unresponsive", () => {
      this.#isHanging = true
      tell("hanging")
    })
    page.on("responsive", () => {
      // A page that has gone hangs no more, either.
      if (this.#isHanging) tell("shown")
      this.#isHanging = false
    })
  }

  #forgetGoneDocuments(): void {
    for (const frame of this.#tools.keys()) if (frame.isDestroyed()) this.#tools.delete(frame)
    for (const [callId, { frame, reject }] of this.#calls) {
      if (!frame.isDestroyed()) continue
      this.#calls.delete(callId)
      reject(new WebMcpError("InvalidStateError"))
    }
  }
}
