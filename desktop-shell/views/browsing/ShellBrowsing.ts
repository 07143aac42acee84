import type { Protocol } from "devtools-protocol"
import { setTimeout as wait } from "node:timers/promises"
import type { ProtocolSession } from "../../browser/Protocol.ts"
import { Emitter, PreventableEvent } from "../../Emitter.ts"
import { socketPath } from "../../in-page/messages.ts"
import watchHead from "../../in-page/views/watchHead.ts?script"
import type {
  Browsing,
  BrowsingEvents,
  PageHistory,
  PageProtocol
} from "../../interface/Browsing.ts"
import { ignore, type PageTarget } from "../../pages/PageTargets.ts"
import type { ShellPage } from "../../pages/ShellPage.ts"
import type { PasswordQuestion } from "../../session/watchRequests.ts"
import { withinTime } from "../../withinTime.ts"
import { HistoryList, type BrowserEntries } from "./HistoryList.ts"
import { OpenQuestions } from "./OpenQuestions.ts"

/** The world in which a page's title and icons are watched, and the function by which they are told. */
const headWorld = "desktop-shell-head"
const headBinding = "desktopShellHead"

/** Pages can change their title with each frame. */
const titleDelayMs = 100

const lookEveryMs = 20
const answerLimitMs = 500
const mostLooks = 250

/** Schemes that load in the page. The browser hands all others to programs of the system. */
const pageSchemes = new Set(["http:", "https:", "about:", "data:", "blob:", "javascript:"])

type MouseEvent = Protocol.Input.DispatchMouseEventRequest

export interface BrowsingHost {
  readonly setZoomFactor: (factor: number) => void
  /** From the page's pixels to those in which the browser takes the pointer's place. */
  readonly toPicture: (event: MouseEvent) => MouseEvent
  /** A program presses or types in the page: what follows is not the user's doing. */
  readonly noticeProgram: () => void
}

export class ShellBrowsing extends Emitter<BrowsingEvents> implements Browsing {
  readonly page: ShellPage
  readonly setZoomFactor: (factor: number) => void
  readonly #toPicture: BrowsingHost["toPicture"]
  readonly #noticeProgram: () => void
  readonly #history = new HistoryList()
  readonly #dialogs = new OpenQuestions()
  readonly #passwords = new OpenQuestions()
  #protocol: PageProtocol | null = null
  #isTitleNew = false
  #lastCommit = 0

  constructor(page: ShellPage, { setZoomFactor, toPicture, noticeProgram }: BrowsingHost) {
    super()
    this.page = page
    this.setZoomFactor = setZoomFactor
    this.#toPicture = toPicture
    this.#noticeProgram = noticeProgram
    const { session } = page
    const answerPassword = (question: PasswordQuestion) => this.#askForPassword(question)
    session.watchRequests()
    session.passwordAskers.add(answerPassword)
    page.on("render-process-gone", () => this.#endQuestions())
    page.on("destroyed", () => {
      session.passwordAskers.delete(answerPassword)
      this.#endQuestions()
    })
    if (page.target) this.follow(page.target)
  }

  get history(): PageHistory | null {
    return this.#history.value
  }

  async restore(history: PageHistory): Promise<void> {
    this.#history.restore(history)
    this.#tellHistory()
    await this.#load(0)
  }

  async go(steps: number): Promise<void> {
    const entry = this.#history.entryAt(steps)
    const session = this.page.target?.session
    if (!entry) return
    if (entry.id === null || !session) await this.#load(steps)
    // As it was left, with what was typed there.
    else await session.send("Page.navigateToHistoryEntry", { entryId: entry.id })
  }

  protocol(): PageProtocol | null {
    return this.page.target && this.#protocol
  }

  /** For each browser that shows the page, before its first document. */
  follow(target: PageTarget): void {
    const { session } = target
    this.#history.forgetBrowser()
    this.#protocol = this.#lend(target)
    // Pages of one browser take the focus from each other, and who has none hears no input method.
    session.send("Emulation.setFocusEmulationEnabled", { enabled: true }).catch(ignore)
    this.#followHead(session)
    this.#followNavigation(target)
    session.on("Page.javascriptDialogClosed", () => this.#dialogs.endAll())
  }

  /** False when nobody is there to answer. */
  hearDialog(
    session: ProtocolSession,
    { type, message, defaultPrompt, url }: Protocol.Page.JavascriptDialogOpeningEvent
  ): boolean {
    if (type === "beforeunload") return false
    const question = this.#dialogs.begin((accept: boolean, text?: string) => {
      const promptText = text ?? ""
      session.send("Page.handleJavaScriptDialog", { accept, promptText }).catch(ignore)
    })
    const defaultText = defaultPrompt ?? ""
    const isHeard = this.emit("dialog-opened", { type, message, defaultText, url, ...question })
    if (!isHeard) this.#dialogs.endAll()
    return isHeard
  }

  #askForPassword({ frameId, origin, isProxy, answer: pass }: PasswordQuestion): boolean {
    if (!this.page.hasFrame(frameId)) return false
    const question = this.#passwords.begin(pass)
    return this.emit("password-wanted", { origin, isProxy, ...question })
  }

  async #load(steps: number): Promise<void> {
    const entry = this.#history.entryAt(steps)
    if (!entry) return
    this.#history.await(entry.index)
    try {
      await this.page.load(entry.url)
    } finally {
      // One that was called off brings no page.
      this.#history.stopAwaiting(entry.index)
    }
  }

  #lend({ session, targetId }: PageTarget): PageProtocol {
    const endings = ["render-process-gone", "destroyed"] as const
    return {
      frameId: targetId,
      send: (method, params) => {
        if (method.startsWith("Input.")) this.#noticeProgram()
        if (method !== "Input.dispatchMouseEvent") return session.send(method, params)
        return session.send(method, this.#toPicture(params as MouseEvent))
      },
      onEnded: (listener) => {
        const tell = (): void => listener()
        for (const ending of endings) this.page.on(ending, tell)
        return () => {
          for (const ending of endings) this.page.off(ending, tell)
        }
      }
    }
  }

  #followNavigation({ session, targetId }: PageTarget): void {
    session.on("Page.frameStartedNavigating", ({ frameId, url, navigationType }) => {
      const isOther = !/sameDocument/i.test(navigationType) && !isWaitingRoom(url)
      if (frameId !== targetId || !isOther) return
      this.#passwords.endAll()
      this.emit("navigation-started", url, false)
    })
    session.on("Page.navigatedWithinDocument", ({ frameId, url }) => {
      if (frameId !== targetId) return
      this.emit("navigation-started", url, true)
      void this.#readHistory(session, url).catch(ignore)
    })
    session.on("Page.frameNavigated", ({ frame }) => {
      const url = frame.unreachableUrl ?? frame.url + (frame.urlFragment ?? "")
      // A new view begins with an empty document, which is no page.
      if (frame.id === targetId && url) void this.#readHistory(session, url).catch(ignore)
    })
    session.on("Page.frameStoppedLoading", ({ frameId }) => {
      if (frameId !== targetId) return
      this.#passwords.endAll()
      this.emit("loading-stopped")
    })
    // No request tells of an address that another program opens.
    session.on("Page.frameRequestedNavigation", ({ frameId, url, disposition }) => {
      const scheme = URL.parse(url)?.protocol ?? ""
      if (frameId !== targetId || disposition !== "currentTab" || pageSchemes.has(scheme)) return
      const { mainFrame } = this.page
      const about = { url, isMainFrame: true, frame: mainFrame, initiator: mainFrame }
      this.page.emit("will-navigate", Object.assign(new PreventableEvent(), about))
    })
  }

  #followHead(session: ProtocolSession): void {
    const binding = { name: headBinding, executionContextName: headWorld }
    session.send("Runtime.addBinding", binding).catch(ignore)
    const source = `(() => {\n${watchHead}\nscript()\n})()`
    const script = { source, worldName: headWorld }
    session.send("Page.addScriptToEvaluateOnNewDocument", script).catch(ignore)
    session.on("Runtime.bindingCalled", ({ name, payload }) => {
      if (name !== headBinding) return
      const urls = readAddresses(payload)
      if (urls) this.emit("favicons-changed", urls)
      else this.#readTitles(session)
    })
  }

  async #readHistory(session: ProtocolSession, url: string): Promise<void> {
    // Taken now: who goes on meanwhile waits for another page.
    const awaited = this.#history.takeAwaited()
    const commit = ++this.#lastCommit
    let list: BrowserEntries | null = null
    // The page tells of itself before its browser has written it down: on a busy machine, long before.
    for (let attempt = 0; attempt < mostLooks && commit === this.#lastCommit; attempt++) {
      const call = session.send("Page.getNavigationHistory")
      // While a page changes its process, an answer can get lost.
      list = (await withinTime(call, answerLimitMs).catch(ignore)) ?? list
      if (list?.entries[list.currentIndex]?.url === url) break
      await wait(lookEveryMs)
    }
    if (!list) return
    this.#history.follow(list, awaited)
    this.#tellHistory()
    // It may have got its title meanwhile.
    this.#readTitles(session)
  }

  #readTitles(session: ProtocolSession): void {
    if (this.#isTitleNew) return
    this.#isTitleNew = true
    const read = async (): Promise<void> => {
      this.#isTitleNew = false
      const isChanged = this.#history.retitle(await session.send("Page.getNavigationHistory"))
      if (isChanged) this.#tellHistory()
    }
    setTimeout(() => void read().catch(ignore), titleDelayMs).unref()
  }

  #tellHistory(): void {
    const { history } = this
    if (history) this.emit("history-changed", history)
  }

  #endQuestions(): void {
    this.#dialogs.endAll()
    this.#passwords.endAll()
  }
}

/** Null for what our script would not send: the page's process may have been taken over. */
function readAddresses(json: string): readonly string[] | null {
  try {
    const value = JSON.parse(json) as unknown
    return Array.isArray(value) && value.every((url) => typeof url === "string") ? value : null
  } catch {
    return null
  }
}

const isWaitingRoom = (url: string): boolean =>
  URL.parse(url)?.pathname.startsWith(socketPath) ?? false
