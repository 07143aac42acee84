import { randomUUID } from "node:crypto"
import type { ProtocolSession } from "../browser/Protocol.ts"
import { Emitter, PreventableEvent } from "../Emitter.ts"
import type { ContextTarget } from "../in-page/menu/watchContextMenus.ts"
import type { Disposition, Report, ShellWorld, SystemReport } from "../in-page/messages.ts"
import type { ViewReport } from "../in-page/views/messages.ts"
import type { Preventable } from "../interface/Events.ts"
import type {
  NavigationRequest,
  Page,
  PageEvents,
  PageSearch,
  ProcessEnding
} from "../interface/Page.ts"
import type { ProfileSession } from "../session/ProfileSession.ts"
import { DocumentWire } from "../wire/DocumentWire.ts"
import { withinTime } from "../withinTime.ts"
import { errorCode } from "./loadErrors.ts"
import { LoadTracker, type Load } from "./LoadTracker.ts"
import { PageConnection } from "./PageConnection.ts"
import { PageFinder } from "./PageFinder.ts"
import { ignore, type AdoptTarget, type PageTarget } from "./PageTargets.ts"
import type { ShellFrame } from "./ShellFrame.ts"
import { toggleDevTools } from "./toggleDevTools.ts"

/** The window around a page. */
export interface PageHost {
  readonly bridgeScript: string
  /** Brings the page on the screen, at an address that no other page has. */
  open(address: string, adopt: AdoptTarget): Promise<void>
  /** Focus, place, size or visibility may have changed. */
  look(): void
  rename(title: string): void
  paint(): void
  seeSystem(report: SystemReport): void
  /** A secondary press in a frame, for which the page has no menu. */
  openTextMenu(frame: ShellFrame, target: ContextTarget): void
  /** News of a view over the page. */
  hearView(report: ViewReport): void
  /** The user wants the window closed; it stays until somebody closes it. */
  askToClose(): void
  /** The window is closed. */
  end(): void
}

/** A document that does not let go of its window in this time hangs. */
const leaveLimitMs = 500

let lastId = 0

export class ShellPage extends Emitter<PageEvents> implements Page {
  readonly id = ++lastId
  readonly session: ProfileSession
  #host: PageHost
  #loads = new LoadTracker(({ code, message, url }) => {
    this.emit("did-fail-load", code, message, url, true)
  })
  readonly #finder = new PageFinder(this, (found) => this.emit("found-in-page", found))
  #connection: PageConnection | null = null
  #opening: Promise<void> | null = null
  /** Of the last document, also after a crash. */
  #url = ""
  #isLoading = false
  #isKilled = false
  #isDestroyed = false

  constructor(session: ProfileSession, host: PageHost) {
    super()
    this.session = session
    this.#host = host
  }

  get mainFrame(): ShellFrame | null {
    return this.#connection?.mainFrame ?? null
  }

  /** All documents that are shown, the main one first. */
  get frames(): readonly ShellFrame[] {
    return this.#connection?.frames.all ?? []
  }

  /** Null while no browser shows the page. */
  get target(): PageTarget | null {
    return this.#connection?.target ?? null
  }

  load(url: string): Promise<void> {
    return this.#carryOut(this.#loads.begin(url, { isReload: false }), async (session, load) => {
      const address = this.session.addresses.toPage(url)
      const { loaderId, errorText } = await session.send("Page.navigate", { url: address })
      if (loaderId || errorText) this.#loads.answer(load, loaderId ?? null, errorText ?? null)
      // Another place in the same document.
      else this.#loads.finish(load)
    })
  }

  reload({ ignoreCache = false } = {}): Promise<void> {
    if (!this.#connection) return this.load(this.#url)
    return this.#carryOut(this.#loads.begin(this.#url, { isReload: true }), async (session) => {
      await session.send("Page.reload", { ignoreCache })
    })
  }

  stop(): void {
    this.#loads.abort()
    this.target?.session.send("Page.stopLoading").catch(ignore)
  }

  getURL(): string {
    return this.#url
  }

  isLoading(): boolean {
    return this.#isLoading
  }

  isDestroyed(): boolean {
    return this.#isDestroyed
  }

  async evaluate(
    expression: string,
    { timeoutMs }: { readonly timeoutMs?: number } = {}
  ): Promise<unknown> {
    if (!this.target || !this.mainFrame) throw new Error("The page shows no document")
    const answer = this.target.session.send("Runtime.evaluate", {
      expression,
      awaitPromise: true,
      returnByValue: true
    })
    const { result, exceptionDetails } = await withinTime(answer, timeoutMs)
    if (!exceptionDetails) return result.value
    throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text)
  }

  async insertStyleSheet(css: string): Promise<string> {
    return (await this.callShellWorld("insertStyleSheet", css)) as string
  }

  async removeStyleSheet(key: string): Promise<void> {
    await this.callShellWorld("removeStyleSheet", key)
  }

  findInPage(search: PageSearch): void {
    this.#finder.find(search)
  }

  stopFindInPage(): void {
    this.#finder.stop()
  }

  async kill(): Promise<void> {
    this.#isKilled = true
    // It fails, since the process that should answer has ended.
    await this.target?.session.send("Page.crash").catch(ignore)
  }

  toggleDevTools(): void {
    if (this.target) toggleDevTools(this.target).catch(ignore)
  }

  /** Fails while the page shows no document. */
  callShellWorld<Name extends keyof ShellWorld>(
    name: Name,
    ...args: Parameters<ShellWorld[Name]>
  ): Promise<unknown> {
    if (!this.mainFrame) return Promise.reject(new Error("The page shows no document"))
    const list = args.map((arg) => JSON.stringify(arg)).join(",")
    return this.mainFrame.evaluateInShellWorld(`shellWorld.${name}(${list})`)
  }

  /** Also when the focus is in a frame. */
  async hasFocus(): Promise<boolean> {
    return (await this.mainFrame?.evaluateInShellWorld("document.hasFocus()")) === true
  }

  hasFrame(frameId: string): boolean {
    const connection = this.#connection
    return frameId === connection?.target.targetId || connection?.frames.has(frameId) === true
  }

  /** Settles whether a document may load in a frame; null when the frame is not of this page. */
  decideNavigation(frameId: string, url: string): Promise<boolean> | null {
    const connection = this.#connection
    const isMainFrame = frameId === connection?.target.targetId
    if (!connection || !this.hasFrame(frameId)) return null
    if (isMainFrame) connection.requestDocument()
    const initiator = connection.initiatorOf(frameId)
    const isOwnLoad = isMainFrame && initiator === undefined && this.#loads.isActive
    const isAllowed =
      isOwnLoad ||
      this.#mayNavigate({
        url: this.session.addresses.fromPage(url),
        isMainFrame,
        frame: connection.frames.get(frameId),
        initiator: initiator ?? null
      })
    return connection.isPrepared.then(() => isAllowed)
  }

  /** The browser has ended, and with it the page. Its window comes back with the next load. */
  loseBrowser(ending: ProcessEnding): void {
    this.#connection?.end()
    this.#connection = null
    this.#endProcess(ending)
  }

  destroy(): void {
    if (this.#isDestroyed) return
    this.#isDestroyed = true
    this.session.pages.delete(this)
    this.#connection?.end()
    this.#connection = null
    this.#loads.abort()
    this.emit("destroyed")
  }

  async #carryOut(
    load: Load,
    begin: (session: ProtocolSession, load: Load) => Promise<void>
  ): Promise<void> {
    try {
      if (this.#isDestroyed) throw new Error("The page is closed")
      // It also admits the page to hosts that were added just now.
      await this.session.browser()
      const connection = this.#connection ?? (await this.#open(load.url))
      await withinTime(this.#leave(), leaveLimitMs).catch(ignore)
      if (this.#loads.isCurrent(load)) {
        connection.forgetInitiator()
        await begin(connection.target.session, load)
      }
    } catch (error) {
      this.#loads.fail(load, "net::ERR_FAILED", error)
    }
    return load.done
  }

  /** Otherwise the browser would ask whether the window may close, and the question ends the load. */
  async #leave(): Promise<void> {
    await this.mainFrame?.hasBegun
    if (this.mainFrame) await this.callShellWorld("leave")
  }

  /** The first load brings the window, so that nobody sees an empty one. */
  async #open(url: string): Promise<PageConnection> {
    this.#opening ??= this.#host
      .open(this.session.waitingRoomFor(url, this.id), (target) => this.#connect(target))
      .finally(() => {
        this.#opening = null
      })
    await this.#opening
    if (!this.#connection) throw new Error("The window was closed")
    return this.#connection
  }

  #connect(target: PageTarget): void {
    const { addresses, userAgent, pages } = this.session
    pages.add(this)
    const { bridgeScript } = this.#host
    const preparation = {
      domain: addresses.domain,
      secret: randomUUID(),
      bridgeScript,
      frameScripts: this.session.frameScripts.map(({ source }) => source),
      userAgent
    }
    this.#connection = new PageConnection(target, addresses, preparation)
      .on("report", (frame, report) => this.#hear(frame, report))
      .on("commit", (frame) => {
        this.#url = frame.url
        this.#loads.commit(frame.loaderId, frame.url, frame.isErrorPage)
        if (!frame.isErrorPage) this.emit("did-navigate", frame.url)
      })
      .on("navigate-in-page", () => {
        this.#url = this.mainFrame?.url ?? this.#url
        this.emit("did-navigate-in-page", this.#url)
      })
      .on("step", (name, frame) => this.#advance(name, frame))
      .on("loading", (isLoading) => {
        this.#isLoading = isLoading
      })
      .on("window-requested", (source, url, disposition) => {
        this.#requestWindow(source, url, disposition)
      })
      .on("frame-failed", (url) => {
        this.emit("did-fail-load", errorCode("net::ERR_FAILED"), "net::ERR_FAILED", url, false)
      })
      .on("request-failed", (url, error) => {
        this.session.emit("request-failed", { pageId: this.id, url, error })
      })
      .on("close-asked", () => this.#host.askToClose())
      .on("title", (title) => this.#host.rename(title))
      .on("console", (message) => this.emit("console-message", message))
      .on("responsive", (isResponsive) => this.emit(isResponsive ? "responsive" : "unresponsive"))
      .on("process-ended", (ending) => this.#endProcess(ending))
      .on("closed", () => this.#host.end())
  }

  #advance(step: string, frame: ShellFrame): void {
    if (step === "firstPaint") this.#host.paint()
    if (frame.isErrorPage) return
    if (step === "DOMContentLoaded") this.emit("dom-ready")
    if (step !== "load") return
    // The browser asks before it closes a page only when the user has touched it.
    const touch = { expression: "1", userGesture: true }
    this.target?.session.send("Runtime.evaluate", touch).catch(ignore)
    this.#loads.complete(frame.loaderId)
    this.emit("did-finish-load")
  }

  #mayNavigate(about: Omit<NavigationRequest, keyof Preventable>): boolean {
    const request = Object.assign(new PreventableEvent(), about)
    this.emit("will-navigate", request)
    return !request.defaultPrevented
  }

  /**
   * What others show in a page of ours gets no window, and no frame that is too new to be known: the
   * browser tells of their wish even where a sandbox forbids it, and the app would take the address out
   * of its windows.
   */
  #requestWindow(source: ShellFrame | null, url: string, disposition: Disposition): void {
    if (source === null || this.#isGuest(source)) return
    this.emit("window-requested", { url, referrer: source.url, disposition })
  }

  #isGuest(frame: ShellFrame): boolean {
    const origins: string[] = []
    for (let next: ShellFrame | null = frame; next; next = next.parent) origins.push(next.origin)
    const areOwn = origins.map((origin) => this.session.addresses.isOwnOrigin(origin))
    return areOwn.at(-1) === true && areOwn.includes(false)
  }

  #endProcess(ending: ProcessEnding): void {
    this.#isLoading = false
    this.#loads.breakOff()
    const isKilled = this.#isKilled
    this.#isKilled = false
    this.emit("render-process-gone", isKilled ? { ...ending, reason: "killed" } : ending)
  }

  #hear(frame: ShellFrame, report: Report): void {
    const { addresses } = this.session
    switch (report.type) {
      case "hello":
        this.#connectBridge(frame, report.token)
        break
      case "look":
        this.#host.look()
        break
      case "link":
        this.#requestWindow(frame, addresses.fromPage(report.url), report.disposition)
        break
      case "context-menu": {
        const { link } = report.target
        // An address inside the app leads nowhere outside it.
        const isOutside =
          link !== null && addresses.fromPage(link) === link && !addresses.isOwnOrigin(link)
        this.#host.openTextMenu(frame, { ...report.target, link: isOutside ? link : null })
        break
      }
      case "key":
        this.emit(report.isUnhandled ? "unhandled-input-event" : "before-input-event", report.key)
        break
      case "system":
        this.#host.seeSystem(report)
        break
      case "message": {
        // No frame of a session without such scripts has anything to send.
        if (this.session.frameScripts.length === 0) break
        const [channel, ...args] = report.message
        this.session.channels.send(channel, { sender: this, senderFrame: frame }, args)
        break
      }
      case "view":
        // A frame of another site has no say in it.
        if (frame === this.mainFrame) this.#host.hearView(report)
        break
      default:
    }
  }

  /** Whatever its script claims, only the main document of an own host gets a wire. */
  #connectBridge(frame: ShellFrame, token: string): void {
    const { addresses, channels, sockets, frameScripts } = this.session
    // Sessions of views: their scripts have a way of their own, and the app's bridge is not for them.
    if (frameScripts.length > 0) return
    if (frame !== this.mainFrame || frame.wire || !addresses.isOwnOrigin(frame.origin)) return
    frame.wire = new DocumentWire(
      channels,
      () => ({ sender: this, senderFrame: frame.isDestroyed() ? null : frame }),
      (error) => this.session.emit("answer-failed", { url: frame.url, error })
    )
    sockets.introduce(token, { origin: addresses.toPage(frame.origin), wire: frame.wire })
  }
}
