/*
 * Runs the page of one browser tab: opens a native view, restores its history, and turns what the
 * page does into a published state, events for the panel, and refusals. Navigations asked for from
 * outside pass `#apply`, which interrupts the agent, and then `#load`, which counts open loads and
 * swallows failures, so callers learn the result from the state. `UserInput` decides whether a
 * popup, download, launch or key counts as the user's, and input by the agent makes it forget. The
 * agent's operations go through `AgentPage`, which is told of navigations so that it can fail
 * those under way. Closing aborts one signal, after which nothing more is published or told.
 */
import {
  ERR_ABORTED,
  type App,
  type AppWindow,
  type Browsing,
  type ChannelEvent,
  type KeyInput,
  type NavigationRequest,
  type Page,
  type View,
  type WindowRequest
} from "#desktop-shell"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { parseExternalAppUrl } from "#shared/desktop/links/index.ts"
import { BROWSER_FAVICON_METADATA_CHANNEL } from "#shared/desktop/modules/browser/frameMessages.ts"
import type {
  BrowserLayout,
  BrowserNavigationTarget,
  BrowserState
} from "#shared/desktop/modules/index.ts"
import { clampLine } from "#shared/helpers/values/clampLine.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { logFault } from "../../../base/telemetry/index.ts"
import { orAborted, waitAtMost } from "../../../base/waits/index.ts"
import {
  nativeViewBounds,
  offerViewZoom,
  searchedView,
  zoomStepsOfCommand,
  type SearchedView
} from "../../../desktop/native-views/index.ts"
import { currentHistoryEntry, type BrowserHistory } from "../service/BrowserHistory.ts"
import {
  BrowserAgentErrorCode,
  type BrowserInterruptReason
} from "../service/BrowserOperationError.ts"
import type { BrowserView, BrowserViewEvent } from "../service/BrowserView.ts"
import { AgentPage } from "./AgentPage.ts"
import type { BrowserEngine, CreateBrowserEngine } from "./BrowserEngine.ts"
import type { BrowserProfile, ProfileView } from "./BrowserProfile.ts"
import { FaviconChoice } from "./favicons/FaviconChoice.ts"
import { findPageShortcut, type PageShortcut } from "./findPageShortcut.ts"
import { isBrowserNavigationUrl, isBrowserSubframeUrl } from "./pageAddresses.ts"
import { PageQuestions } from "./PageQuestions.ts"
import { UserInput } from "./UserInput.ts"
import { percentAfter } from "./zoomPercents.ts"

/**
 * `sourceUrl` is the address that asks, or null if there is none. `signal` aborts when the view
 * closes, and a rejection after that is ignored.
 */
export type OpenExternal = (
  url: string,
  options: { readonly sourceUrl: string | null; readonly signal: AbortSignal }
) => Promise<unknown>

export interface BrowserViewOptions {
  readonly app: Pick<App, "name" | "openView" | "showMessageBox" | "showTextQuestion">
  readonly window: AppWindow
  readonly profile: BrowserProfile
  /**
   * Its current entry is the view's address until the page has one, and the whole of it is
   * restored as the first load.
   */
  readonly history: BrowserHistory
  /** The user has asked for the address. */
  readonly isWanted: boolean
  readonly instanceId: string
  readonly openExternal: OpenExternal
  /** The command of the app that a key means in a page, or null. */
  readonly findCommand: (input: KeyInput) => string | null
  /**
   * Gets neither zoom commands nor the one that finds in the page: the view handles those itself.
   */
  readonly runCommand: (command: string) => void
  readonly createEngine: CreateBrowserEngine
}

const { BrowserUnavailable, PageNotVisible, UserTakeover } = BrowserAgentErrorCode

/** In UTF-16 units. */
const LONGEST_TITLE = 300
/** What opens so soon after the user's input is what they wanted. */
const POPUP_INPUT_WINDOW_MS = 1000
/** A page that takes longer to hear anything hangs. */
const HEARING_MS = 2000
/** From then on the page itself says whether it loads. */
const ARRIVAL_MS = 5000

/**
 * Applies only to windows that follow the user's input; others go to the current tab. No window
 * opens, so "new-window" becomes a tab in front.
 */
const BROWSER_USER_NAVIGATION_TARGETS: Readonly<
  Record<WindowRequest["disposition"], BrowserNavigationTarget>
> = {
  "foreground-tab": "foreground-tab",
  "background-tab": "background-tab",
  "new-window": "foreground-tab"
}

/** Opens the page of one tab, at the history's current entry. */
export function createBrowserView(options: BrowserViewOptions): BrowserView {
  return new PageView(options)
}

class PageView implements BrowserView, ProfileView {
  readonly page: Page
  readonly search: SearchedView
  readonly #options: BrowserViewOptions
  readonly #view: View
  readonly #browsing: Browsing
  readonly #engine: BrowserEngine
  readonly #agentPage: AgentPage
  readonly #userInput: UserInput
  readonly #questions: PageQuestions
  readonly #favicon = new FaviconChoice()
  /**
   * A listener that throws becomes a process warning, and the others are still told.
   */
  readonly #listeners = new Listeners<[state: BrowserState]>((cause) =>
    warn("Browser state listener failed", { cause, code: "OSKA_BROWSER_STATE_LISTENER" })
  )
  readonly #eventListeners = new Listeners<[event: BrowserViewEvent]>(logFault)
  /** Aborted once the view is closed. */
  readonly #closing = new AbortController()
  /** Where the view is going, while its page has no address yet. */
  #navigationUrl: string
  /** Loads that were asked for and are not over. */
  #openLoads = 0
  /**
   * True from the call of `openExternal` until its promise settles, so that a page has one launch
   * at a time.
   */
  #isLaunching = false
  /**
   * Null while the page is well. A navigation to a new document clears it, and "hanging" also goes
   * when the page responds again.
   */
  #problem: BrowserState["problem"] = null
  #zoomPercent = 100

  constructor(options: BrowserViewOptions) {
    const { app, window, profile, history, isWanted, createEngine } = options
    this.#options = options
    this.#userInput = new UserInput(isWanted)
    this.#view = app.openView({ window, session: profile.session })
    this.page = this.#view.page
    this.#browsing = this.#view.browse()
    // Set before anything can ask for the state, which shows this address while the page has none.
    this.#navigationUrl = currentHistoryEntry(history).url
    this.#questions = new PageQuestions({ app, window, isVisible: () => this.isVisible() })
    this.#engine = createEngine({
      connection: () => this.#browsing.protocol(),
      isVisible: () => this.isVisible(),
      isLoading: () => this.#isLoading(),
      withAgentInput: (_kind, run) => {
        // Forgets before the input is sent, so that a popup, download or launch that the page
        // makes of it is not taken for the user's.
        this.#userInput.forget()
        return run()
      },
      onAgentInput: () => this.#userInput.forget()
    })
    this.#agentPage = new AgentPage({
      engine: this.#engine,
      url: () => this.page.getURL(),
      isClosed: this.isClosed,
      isVisible: this.isVisible,
      isLoading: () => this.#isLoading()
    })
    this.search = searchedView(this.#view)
    offerViewZoom(this.#view, this.zoomBy)
    profile.views.add(this)
    // The native view can close without `close` being called, and the same cleanup must then run.
    this.#view.once("closed", () => this.#end())
    // Listeners are in place before the first load starts, so its navigation or failure is not
    // missed.
    this.#followPage()
    this.#followBrowsing()
    // Not awaited, since a constructor cannot wait; `#load` catches the failure of the restore.
    void this.#load(this.#navigationUrl, () => this.#browsing.restore(history))
  }

  /**
   * An arrow function in a field, as are the other public methods, so it can be handed over
   * without its object, as the constructor does.
   */
  readonly isClosed = (): boolean => this.#closing.signal.aborted

  /**
   * Asks whether the view is closed first, so that a native view that is gone is not asked.
   */
  readonly isVisible = (): boolean => !this.isClosed() && this.#view.isVisible()

  readonly takeDownload = (): boolean => this.#userInput.take("download")

  /**
   * Null while there is no entry. Taking the first entry apart proves to the type that the list is
   * not empty.
   */
  readonly history = (): BrowserHistory | null => {
    const history = this.#browsing.history
    const [first, ...others] = history?.entries ?? []
    return history && first ? { entries: [first, ...others], index: history.index } : null
  }

  /**
   * Built anew from the browser at each call. With two entries and index 1, `canGoBack` is true (1
   * > 0) and `canGoForward` false (1 + 1 < 2 fails). Without a history both are false and the
   * title is empty.
   */
  readonly state = (): BrowserState => {
    const { entries, index } = this.history() ?? { entries: [], index: 0 }
    return {
      url: this.#address() || "about:blank",
      title: clampLine(entries[index]?.title ?? "", LONGEST_TITLE),
      favicon: this.#favicon.selected,
      isLoading: this.#isLoading(),
      canGoBack: index > 0,
      canGoForward: index + 1 < entries.length,
      problem: this.#problem,
      zoomPercent: this.#zoomPercent
    }
  }

  /**
   * Must stay below `#listeners` and `#eventListeners`: fields are initialised in the order in
   * which they are written.
   */
  readonly subscribe = this.#listeners.subscribe
  readonly subscribeEvents = this.#eventListeners.subscribe

  readonly setLayout = ({ bounds, cornerRadii, visible }: BrowserLayout): void => {
    if (this.isClosed()) return
    const place = visible ? nativeViewBounds(bounds, 1) : null
    // Null bounds count as hidden, even if the layout says visible. A question of the page must go
    // with it, or it would stay over the app without its page.
    if (!place) {
      this.#view.hide()
      this.#questions.dismiss()
      return
    }
    this.#view.setBounds(place)
    this.#view.setCornerRadii(cornerRadii)
    if (!this.#view.isVisible()) this.#view.show()
  }

  readonly focus = (): void => this.#view.focus()

  /**
   * Steps may be negative. One step up from 100 gives 110 percent, which the browser gets as the
   * factor 1.1.
   */
  readonly zoomBy = (steps: number): void => {
    this.#zoomPercent = percentAfter(this.#zoomPercent, steps)
    this.#browsing.setZoomFactor(this.#zoomPercent / 100)
    this.#publish()
  }

  readonly close = (): void => {
    // Ends the view before the native one closes, so the "closed" event that follows finds it done
    // and returns at once.
    this.#end()
    this.#view.close()
  }

  readonly navigate = async (
    url: string,
    reason: BrowserInterruptReason = BrowserUnavailable
  ): Promise<void> => {
    if (this.isClosed()) return
    this.#agentPage.leave()
    this.#navigationUrl = url
    // Before the load, because the address may turn out to be a file. If the user asked for it, a
    // download is allowed until a page arrives; if the agent did, earlier input no longer counts.
    this.#userInput.leave(reason === UserTakeover)
    this.#apply(reason)
    // Settles once the load is over, also when it failed.
    await this.#load(url, async () => {
      await this.#endHanging()
      await this.page.load(url)
    })
  }

  readonly reload = (reason: BrowserInterruptReason = BrowserUnavailable): void => {
    if (this.isClosed()) return
    this.#apply(reason)
    void this.#load(this.#address(), async () => {
      await this.#endHanging()
      await this.page.reload()
    })
  }

  readonly stop = (reason: BrowserInterruptReason = BrowserUnavailable): void => {
    if (this.isClosed()) return
    this.#apply(reason)
    this.page.stop()
  }

  /**
   * Counts as the user's unless told otherwise, while `navigate`, `reload` and `stop` by default
   * do not.
   */
  readonly goBack = (reason: BrowserInterruptReason = UserTakeover): void => this.#go(-1, reason)

  readonly goForward = (reason: BrowserInterruptReason = UserTakeover): void => this.#go(1, reason)

  readonly ready = async (signal: AbortSignal): Promise<void> => {
    // A loop, since a publication can be about something else, such as a title, while the page
    // still loads.
    while (this.#isLoading() && !this.isClosed()) {
      const { promise: isNext, resolve } = Promise.withResolvers<void>()
      const stop = this.subscribe(() => resolve())
      // A closed view publishes nothing more, so without this a wait under way would not end when
      // the view closes.
      this.#closing.signal.addEventListener("abort", () => resolve(), { once: true })
      await orAborted(isNext, signal).finally(stop)
    }
  }

  readonly read: BrowserEngine["read"] = (signal) => this.#agentPage.read(signal)

  readonly snapshot: BrowserEngine["snapshot"] = (options, signal) =>
    this.#agentPage.snapshot(options, signal)

  readonly scroll: BrowserEngine["scroll"] = (options, signal) =>
    this.#agentPage.scroll(options, signal)

  readonly act: BrowserEngine["act"] = (action, signal) => this.#agentPage.act(action, signal)

  readonly describeRef = (ref: string, snapshotId?: string): string | undefined =>
    this.#engine.describeRef(ref, snapshotId)

  /**
   * The value comes from outside and can be anything; only these two words act, and they count as
   * the user's.
   */
  readonly hearNavigation = (shortcut: unknown): void => {
    if (shortcut === "back" || shortcut === "forward") this.#runShortcut(shortcut)
  }

  readonly hearFaviconMetadata = (
    { senderFrame }: ChannelEvent,
    question: unknown,
    links: unknown
  ): void => {
    // The null check is needed by itself: the page may have no main frame either, and null would
    // then equal null.
    if (this.isClosed() || senderFrame === null || senderFrame !== this.page.mainFrame) return
    if (this.#favicon.learn(this.#address(), question, links)) this.#publish()
  }

  #followPage(): void {
    const { page } = this
    const { findCommand } = this.#options
    page.on("will-navigate", (request) => this.#decideNavigation(request))
    page.on("window-requested", (request) => this.#openWindow(request))
    page.on("did-navigate", () => this.#userInput.arrive())
    // An aborted load is no failure of the page: it was stopped, or another took its place. A
    // frame that fails leaves the page usable.
    page.on("did-fail-load", (code, _description, _url, isMainFrame) => {
      if (isMainFrame && code !== ERR_ABORTED) this.#setProblem("failed")
    })
    page.on("render-process-gone", () => {
      this.#questions.dismiss()
      this.#setProblem("crashed")
    })
    page.on("unresponsive", () => this.#setProblem("hanging"))
    page.on("responsive", () => {
      // Only "hanging" is taken back; a page that "failed" or "crashed" keeps its problem.
      if (this.#problem === "hanging") this.#setProblem(null)
    })
    page.on("before-input-event", (input) => {
      // Runs only for a key within a second of the user's input, so what the agent presses starts
      // no command of the app.
      const command = this.#userInput.isWithin(POPUP_INPUT_WINDOW_MS) && findCommand(input)
      if (command) this.#runAppCommand(command)
    })
    page.on("unhandled-input-event", (input) => {
      // Keys that the agent presses mean the page alone.
      if (!this.#userInput.isWithin(POPUP_INPUT_WINDOW_MS)) return
      const shortcut = findPageShortcut(input, process.platform === "darwin")
      // A key with a command has already run it in "before-input-event"; this check keeps it from
      // acting twice.
      if (shortcut && findCommand(input) === null) this.#runShortcut(shortcut)
    })
  }

  #followBrowsing(): void {
    const browsing = this.#browsing
    browsing.on("navigation-started", (url, isSameDocument) => {
      this.#startNavigation(url, isSameDocument)
    })
    browsing.on("loading-stopped", () => {
      // Loading is over, so an icon held back since the page was left can return if the address is
      // the same.
      this.#favicon.settle(this.#address())
      this.#publish()
    })
    browsing.on("history-changed", () => this.#publish())
    browsing.on("favicons-changed", (urls) => {
      if (this.isClosed()) return
      const question = this.#favicon.offer(this.#address(), urls)
      this.#publish()
      // A question exists only when the page has several icons to choose from. The first choice is
      // published meanwhile, and the answer comes through `hearFaviconMetadata`.
      if (question !== null) {
        this.page.mainFrame?.post(BROWSER_FAVICON_METADATA_CHANNEL, question)
      }
    })
    this.#view.on("user-input", () => {
      // Noted before anyone is told, so what follows from the event already finds the input fresh.
      this.#userInput.note()
      this.#questions.restart()
      this.#tellUserInteraction("Input")
    })
    browsing.on("dialog-opened", (dialog) => void this.#questions.answerDialog(dialog))
    browsing.on("password-wanted", (request) => void this.#questions.answerPassword(request))
  }

  #decideNavigation(request: NavigationRequest): void {
    const { url, isMainFrame, initiator } = request
    const isAllowed = isMainFrame ? isBrowserNavigationUrl(url) : isBrowserSubframeUrl(url)
    if (!isAllowed) request.preventDefault()
    // A frame is only let through or refused: it neither changes the view's address nor launches a
    // program.
    if (!isMainFrame) return
    if (isAllowed) this.#navigationUrl = url
    else this.#requestExternalLaunch(url, initiator?.url ?? (this.page.getURL() || null))
  }

  /** No window opens: the panel shows the address instead, or another program does. */
  #openWindow({ url, referrer, disposition }: WindowRequest): void {
    if (url === "about:blank" || !isBrowserNavigationUrl(url)) {
      this.#requestExternalLaunch(url, referrer || null)
      return
    }
    // With "background-tab", input 400 ms ago gives a background tab, and input 3 s ago gives the
    // current tab.
    const isUsers = this.#userInput.isWithin(POPUP_INPUT_WINDOW_MS)
    if (isUsers) this.#tellUserInteraction("Navigation")
    const target = isUsers ? BROWSER_USER_NAVIGATION_TARGETS[disposition] : "current-tab"
    this.#tell({ _tag: "NavigationRequested", url, target })
  }

  #requestExternalLaunch(url: string, sourceUrl: string | null): void {
    // These checks come before `take`, because `take` uses up the input's one launch: a refusal
    // here must leave it for a later address.
    if (this.#isLaunching || !this.isVisible() || !parseExternalAppUrl(url)) return
    // A question lies over the whole app: a page could lock it.
    if (!this.#userInput.take("launch")) return
    this.#isLaunching = true
    const { signal } = this.#closing
    this.#options
      .openExternal(url, { sourceUrl, signal })
      .catch((cause: unknown) => {
        // Closing the view aborts the launch, so a rejection then is expected and not worth a
        // warning.
        if (signal.aborted) return
        warn("Browser external application launch failed", {
          cause,
          code: "OSKA_BROWSER_EXTERNAL_APP_LAUNCH"
        })
      })
      .finally(() => {
        // Also after a failure, or no later address of this view could launch anything.
        this.#isLaunching = false
      })
  }

  #startNavigation(url: string, isSameDocument: boolean): void {
    if (this.isClosed()) return
    // Told of moves within the document too, since a reading must fail on them while a scroll may
    // go on.
    this.#agentPage.startNavigation(isSameDocument)
    if (isSameDocument) return
    // Before `#navigationUrl` changes: for a page without an address of its own, `#address()`
    // would otherwise name the new one instead of the one being left.
    this.#favicon.leave(this.#address())
    if (isBrowserNavigationUrl(url)) this.#navigationUrl = url
    this.#problem = null
    this.#publish()
  }

  /** Settles with the load, whatever became of it: the state tells. */
  async #load(url: string, load: () => Promise<void>): Promise<void> {
    // What was kept, or came with a link, must not lead to files of this machine.
    if (!isBrowserNavigationUrl(url)) {
      this.#setProblem("failed")
      return
    }
    this.#questions.dismiss()
    // A count and not a flag, because loads overlap. Two navigations go 1, 2, 1, 0, and the end of
    // the first does not make the view look idle.
    this.#openLoads++
    this.#publish()
    // The failure is dropped here because "did-fail-load" puts it into the state. The count must
    // go down in either case, or `ready` would wait on.
    await load().catch(() => {})
    this.#openLoads--
    this.#publish()
  }

  #go(steps: -1 | 1, reason: BrowserInterruptReason): void {
    const { canGoBack, canGoForward } = this.state()
    if (this.isClosed() || !(steps < 0 ? canGoBack : canGoForward)) return
    this.#apply(reason)
    void this.#load(this.#address(), async () => {
      await this.#endHanging()
      const { promise: isThere, resolve: arrive } = Promise.withResolvers<void>()
      // Listens before `go` is called, so that a change that comes at once is not missed.
      this.#browsing.once("history-changed", () => arrive())
      await this.#browsing.go(steps)
      // The browser has only begun.
      await waitAtMost(ARRIVAL_MS, isThere)
    })
  }

  /** A page that hangs would not even hear that it is to go. */
  async #endHanging(): Promise<void> {
    const { page } = this
    // A page that loads or has a problem is not questioned. An idle one must answer "1" within two
    // seconds or is killed; an error is an answer too. One known to hang is killed without the
    // wait.
    const isQuiet = page.isLoading() || this.#problem !== null
    const answer = isQuiet ? Promise.resolve() : page.evaluate("1").catch(() => {})
    const answers = this.#problem !== "hanging" && (await waitAtMost(HEARING_MS, answer))
    if (!answers) await page.kill()
  }

  /** The user's own doing ends what the agent does, and so does any other change of the page. */
  #apply(reason: BrowserInterruptReason): void {
    if (reason === UserTakeover) this.#tellUserInteraction("Navigation")
    else this.#engine.interrupt(reason)
  }

  #tellUserInteraction(kind: "Input" | "Navigation"): void {
    if (this.isClosed()) return
    // The agent is stopped before listeners hear of the user, so they do not find it still at
    // work.
    this.#engine.interrupt(UserTakeover)
    this.#tell({ _tag: "UserInteraction", kind })
  }

  #runAppCommand(command: string): void {
    const zoomSteps = zoomStepsOfCommand(command)
    // Compared with undefined, not by truth, so that zero steps would still be a zoom command.
    if (zoomSteps !== undefined) this.zoomBy(zoomSteps)
    else if (command === appCommands.findInPage.id) this.#runShortcut("find")
    else this.#options.runCommand(command)
  }

  #runShortcut(shortcut: PageShortcut): void {
    if (shortcut === "back") this.goBack()
    else if (shortcut === "forward") this.goForward()
    else if (shortcut === "reload") this.reload(UserTakeover)
    else if (shortcut !== "stop") this.#tell({ _tag: "PanelRequested", request: shortcut })
    else if (this.#isLoading()) this.stop(UserTakeover)
  }

  #isLoading(): boolean {
    // The count covers the time in which the page does not load yet, such as while `#endHanging`
    // waits; the page covers loads that it starts itself.
    return this.#openLoads > 0 || this.page.isLoading()
  }

  #address(): string {
    return this.page.getURL() || this.#navigationUrl
  }

  #setProblem(problem: BrowserState["problem"]): void {
    this.#problem = problem
    this.#publish()
  }

  #publish(): void {
    if (!this.isClosed()) this.#listeners.tell(this.state())
  }

  #tell(event: BrowserViewEvent): void {
    if (!this.isClosed()) this.#eventListeners.tell(event)
  }

  /** Also when the view goes by itself, with its window or its account. */
  #end(): void {
    if (this.isClosed()) return
    // First, so that `isClosed` holds during the rest: what the steps below set off publishes
    // nothing, and a second call returns above. It also wakes those that wait in `ready`.
    this.#closing.abort()
    this.#options.profile.views.delete(this)
    this.#questions.dismiss()
    this.#engine.disconnect(PageNotVisible, true)
  }
}

/**
 * Reports without throwing. The code tells one kind of warning from another, and the cause keeps
 * the error behind it.
 */
function warn(
  message: string,
  { cause, code }: { readonly cause: unknown; readonly code: string }
) {
  process.emitWarning(Object.assign(new Error(message, { cause }), { code }))
}
