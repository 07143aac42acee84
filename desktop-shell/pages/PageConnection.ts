import type { ProtocolSession } from "../browser/Protocol.ts"
import { Emitter } from "../Emitter.ts"
import type { Disposition, Report } from "../in-page/messages.ts"
import type { ConsoleMessage, ProcessEnding } from "../interface/Page.ts"
import type { Addresses } from "../server/Addresses.ts"
import { FrameTable } from "./FrameTable.ts"
import { ignore, type PageTarget } from "./PageTargets.ts"
import { prepareTarget, type Preparation } from "./prepareTarget.ts"
import { readConsoleCall } from "./readConsoleCall.ts"
import type { ShellFrame } from "./ShellFrame.ts"
import { watchForHangs } from "./watchForHangs.ts"

interface ConnectionEvents {
  report: [frame: ShellFrame, report: Report]
  /** The main frame has a new document. */
  commit: [frame: ShellFrame]
  "navigate-in-page": []
  /** The main document reached a step of its life, in the browser's words. */
  step: [name: string, frame: ShellFrame]
  loading: [isLoading: boolean]
  "window-requested": [source: ShellFrame | null, url: string, disposition: Disposition]
  "frame-failed": [url: string]
  "request-failed": [url: string, error: string]
  /** The user wants the window closed. */
  "close-asked": []
  title: [title: string]
  console: [message: ConsoleMessage]
  responsive: [isResponsive: boolean]
  "process-ended": [ending: ProcessEnding]
  closed: []
}

const ping = { expression: "1" }

/** A page in one browser: what the protocol says about it, in our terms. */
export class PageConnection extends Emitter<ConnectionEvents> {
  readonly target: PageTarget
  readonly frames: FrameTable
  /** Settles when new documents begin with our scripts. */
  readonly isPrepared: Promise<void>
  #preparation: Preparation
  #addresses: Addresses
  /** Who asked for the navigations that are under way, by frame. */
  #initiators = new Map<string, ShellFrame | null>()
  #subscriptions: readonly (() => void)[]
  #hasDialog = false
  /** Another document is to follow, and has not been requested yet. */
  #isMovingOn = false
  /** The same until it is there, or is not coming. The browser holds back all questions meanwhile. */
  #awaitsDocument = false

  constructor(target: PageTarget, addresses: Addresses, preparation: Preparation) {
    super()
    this.target = target
    this.#addresses = addresses
    this.#preparation = preparation
    this.frames = new FrameTable(addresses, (frame, report) => this.emit("report", frame, report))
    this.isPrepared = this.#prepare(target.session).catch(ignore)
    this.#followMainFrame()
    this.#subscriptions = this.#followTarget()
  }

  get mainFrame(): ShellFrame | null {
    return this.frames.get(this.target.targetId)
  }

  /** Undefined when no document asked for it: then it was the user or the app. */
  initiatorOf(frameId: string): ShellFrame | null | undefined {
    return this.#initiators.get(frameId)
  }

  /** What the app loads now has nothing to do with what a document asked for before. */
  forgetInitiator(): void {
    this.#initiators.delete(this.target.targetId)
  }

  /** The next document is on its way: whoever asks from now on whether this one may go means the window. */
  requestDocument(): void {
    this.#isMovingOn = false
  }

  end(): void {
    for (const unsubscribe of this.#subscriptions) unsubscribe()
    this.frames.clear()
  }

  #followMainFrame(): void {
    const { targetId, session } = this.target
    session.on("Page.frameNavigated", ({ frame }) => {
      this.#initiators.delete(frame.id)
      if (frame.id !== targetId) return
      this.#isMovingOn = false
      this.#awaitsDocument = false
      if (this.mainFrame) this.emit("commit", this.mainFrame)
    })
    session.on("Page.frameStartedNavigating", ({ frameId, url, navigationType }) => {
      // No document comes from an address such as "mailto:…", and nothing tells that none does.
      const isOtherDocument = /^https?:/.test(url) && !/sameDocument/i.test(navigationType)
      if (frameId !== targetId || !isOtherDocument) return
      this.#isMovingOn = true
      this.#awaitsDocument = true
    })
    session.on("Page.navigatedWithinDocument", ({ frameId }) => {
      if (frameId === targetId) this.emit("navigate-in-page")
    })
    session.on("Page.lifecycleEvent", ({ frameId, loaderId, name }) => {
      const frame = this.mainFrame
      if (frameId === targetId && loaderId === frame?.loaderId) this.emit("step", name, frame)
    })
    session.on("Page.frameStartedLoading", ({ frameId }) => {
      if (frameId === targetId) this.emit("loading", true)
    })
    session.on("Page.frameStoppedLoading", ({ frameId }) => {
      if (frameId !== targetId) return
      this.#awaitsDocument = false
      this.emit("loading", false)
    })
    session.on("Page.javascriptDialogOpening", ({ type }) => {
      this.#hasDialog = true
      if (type === "beforeunload") this.#answerUnload()
    })
    session.on("Page.javascriptDialogClosed", () => {
      this.#hasDialog = false
    })
    session.on("Runtime.consoleAPICalled", (call) => this.emit("console", readConsoleCall(call)))
  }

  /** Moving on to another document raises the same question as closing the window. */
  #answerUnload(): void {
    const accept = this.#isMovingOn
    // At once, since the browser shows a question of its own until then.
    this.target.session.send("Page.handleJavaScriptDialog", { accept }).catch(ignore)
    if (!accept) this.emit("close-asked")
  }

  #followTarget(): readonly (() => void)[] {
    const { targetId, session, protocol } = this.target
    return [
      protocol.on("Target.targetInfoChanged", ({ targetInfo }) => {
        if (targetInfo.targetId === targetId) this.emit("title", targetInfo.title)
      }),
      protocol.on("Target.targetCrashed", ({ targetId: id, status, errorCode }) => {
        if (id !== targetId) return
        protocol.abandonCalls(session.id)
        this.frames.clear()
        const reason = status === "killed" ? "killed" : "crashed"
        this.emit("process-ended", { reason, exitCode: errorCode })
      }),
      protocol.on("Target.targetDestroyed", ({ targetId: id }) => {
        if (id === targetId) this.emit("closed")
      }),
      watchForHangs(
        // A question on the screen stops the page, and one that has crashed says nothing.
        async () => {
          const isHeard = this.mainFrame && !this.#hasDialog && !this.#awaitsDocument
          if (isHeard) await session.send("Runtime.evaluate", ping)
        },
        (isResponsive) => this.emit("responsive", isResponsive)
      )
    ]
  }

  /** For the page itself and for each frame of another site, which has a session of its own. */
  #prepare(session: ProtocolSession, topFrameId = this.target.targetId): Promise<void> {
    this.frames.follow(session)
    session.on("Target.attachedToTarget", ({ sessionId, targetInfo }) => {
      const frameSession = this.target.protocol.session(sessionId)
      this.#prepare(frameSession, targetInfo.targetId).catch(ignore)
      frameSession.send("Runtime.runIfWaitingForDebugger").catch(ignore)
    })
    session.on("Page.frameNavigated", ({ frame: { id, unreachableUrl } }) => {
      const isFrame = id !== this.target.targetId
      if (isFrame && unreachableUrl) {
        this.emit("frame-failed", this.#addresses.fromPage(unreachableUrl))
      }
    })
    session.on("Page.frameRequestedNavigation", ({ frameId, url, disposition }) => {
      // We hear which frame is to move. A frame of another site can also ask for the whole page.
      const isWholePage = frameId === this.target.targetId
      const source = this.frames.get(isWholePage ? topFrameId : frameId)
      if (disposition === "currentTab") this.#initiators.set(frameId, source)
      else if (disposition === "newTab") this.#requestWindow(source, url, "background-tab")
      else if (disposition === "newWindow") this.#requestWindow(source, url, "new-window")
    })
    session.on("Page.windowOpen", ({ url, windowFeatures }) => {
      const isPopup = windowFeatures.some((feature) => /^(popup|width|height)/.test(feature))
      this.#requestWindow(
        this.frames.get(topFrameId),
        url,
        isPopup ? "new-window" : "foreground-tab"
      )
    })
    session.on("Log.entryAdded", ({ entry: { source, text, url = "" } }) => {
      // A socket that fails names the script that has opened it.
      const isSocket = text.startsWith("WebSocket")
      const error = source === "network" && !isSocket && /net::ERR_\w+/.exec(text)?.[0]
      if (error) this.emit("request-failed", this.#addresses.fromPage(url), error)
    })
    return prepareTarget(session, this.#preparation)
  }

  #requestWindow(source: ShellFrame | null, url: string, disposition: Disposition): void {
    this.emit("window-requested", source, this.#addresses.fromPage(url), disposition)
  }
}
