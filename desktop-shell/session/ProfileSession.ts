import { randomUUID } from "node:crypto"
import { join } from "node:path"
import { setTimeout as wait } from "node:timers/promises"
import { BrowserProcess } from "../browser/BrowserProcess.ts"
import { browserSwitches } from "../browser/browserSwitches.ts"
import { findBrowser } from "../browser/findBrowser.ts"
import { openBrowserWindow } from "../browser/openBrowserWindow.ts"
import { prepareProfile } from "../browser/prepareProfile.ts"
import { Emitter, PreventableEvent } from "../Emitter.ts"
import { socketPath } from "../in-page/messages.ts"
import type {
  FrameScript,
  Permission,
  ServeHost,
  Session,
  SessionEvents
} from "../interface/Session.ts"
import { ignore, type AdoptTarget } from "../pages/PageTargets.ts"
import { PageTheme } from "../pages/PageTheme.ts"
import type { ShellPage } from "../pages/ShellPage.ts"
import type { Addresses } from "../server/Addresses.ts"
import { LoopbackServer } from "../server/LoopbackServer.ts"
import type { DecideRequest } from "../server/RequestHooks.ts"
import { ShellError } from "../ShellError.ts"
import type { ChannelTable } from "../wire/ChannelTable.ts"
import { DocumentSockets } from "../wire/DocumentSockets.ts"
import { withinTime } from "../withinTime.ts"
import { browserCookies } from "./browserCookies.ts"
import { eraseFolder } from "./eraseFolder.ts"
import { fetchWithCookies } from "./fetchWithCookies.ts"
import { followDownloads } from "./followDownloads.ts"
import { permissionNames } from "./permissionNames.ts"
import { PrivateHosts } from "./PrivateHosts.ts"
import { RunningBrowser } from "./RunningBrowser.ts"
import type { PasswordQuestion, RequestRules } from "./watchRequests.ts"

export interface SessionSettings {
  /** The browser keeps its cookies, caches and storage here. */
  readonly folder: string
  readonly isHeadless: boolean
  readonly switches: ReadonlyMap<string, string | undefined>
  readonly privateHosts?: PrivateHosts
  readonly userAgentSuffix?: string
  /** Where the browser leaves its dumps. Without it they lie among the rest of what it keeps. */
  readonly crashDumps?: string
}

/** A browser that dies this young, and does so again, is started only after a pause. */
const shortLifeMs = 10_000
const longestPauseMs = 10_000
/** Far longer than a window takes on a busy machine. */
const openLimitMs = 60_000

/** One profile: a folder, a browser process and the hosts that its pages can reach. */
export class ProfileSession extends Emitter<SessionEvents> implements Session {
  readonly addresses: Addresses
  readonly channels: ChannelTable
  readonly sockets = new DocumentSockets()
  readonly cookies: Session["cookies"]
  readonly settings: SessionSettings
  readonly theme = new PageTheme()
  /** Those that are open. */
  readonly pages = new Set<ShellPage>()
  readonly frameScripts: FrameScript[] = []
  /** Each says whether it has somebody who can answer. */
  readonly passwordAskers = new Set<(question: PasswordQuestion) => boolean>()
  #server: LoopbackServer
  readonly #hosts: PrivateHosts
  #permissions = new Map<string, readonly Permission[]>()
  #generalPermissions: readonly Permission[] = []
  #requestRules: RequestRules | null = null
  #browser: Promise<RunningBrowser> | null = null
  #earlyDeaths = 0
  #isClosed = false
  /** Until then the last browser still has the folder. */
  #resting: Promise<void> = Promise.resolve()
  /** Ended because nobody needed them. */
  readonly #rested = new WeakSet<BrowserProcess>()

  constructor(addresses: Addresses, channels: ChannelTable, settings: SessionSettings) {
    super()
    this.addresses = addresses
    this.channels = channels
    this.settings = settings
    this.#hosts = settings.privateHosts ?? new PrivateHosts()
    this.cookies = browserCookies(async () => (await this.browser()).process.protocol)
    this.#server = new LoopbackServer(
      addresses,
      (request, socket) => void this.sockets.accept(request, socket),
      (url, error) => this.emit("answer-failed", { url, error })
    )
  }

  serve(origin: string, answer: ServeHost): void {
    this.#server.serve(new URL(this.addresses.toPage(origin)).host, answer)
    void this.#browser?.then((browser) => browser.admit(this.#server.admissionCookies), ignore)
  }

  addFrameScript(script: FrameScript): void {
    this.frameScripts.push(script)
  }

  toPageURL(url: string): string {
    return this.addresses.toPage(url)
  }

  beforeRequest(pattern: string, decide: DecideRequest): () => void {
    return this.#server.hooks.add(pattern, decide)
  }

  refuseRequests(isRefused: (url: string) => boolean): void {
    this.#watchRequests(isRefused)
  }

  /** Lets the pages ask for passwords. */
  watchRequests(): void {
    if (!this.#requestRules) this.#watchRequests(() => false)
  }

  async permit(origin: string, permissions: readonly Permission[]): Promise<void> {
    const address = new URL(this.addresses.toPage(origin)).origin
    this.#permissions.set(address, permissions)
    await (await this.#browser)?.permit(address, permissions)
  }

  setPermissionHandler(isAllowed: (permission: Permission) => boolean): void {
    const names = Object.keys(permissionNames) as Permission[]
    this.#generalPermissions = names.filter(isAllowed)
    void this.#browser
      ?.then((browser) => browser.permit(undefined, this.#generalPermissions))
      .catch(ignore)
  }

  async fetch(url: string, init: RequestInit = {}): Promise<Response> {
    const { userAgent } = await this.userAgent
    const headers = new Headers(init.headers)
    if (!headers.has("user-agent")) headers.set("user-agent", userAgent)
    return fetchWithCookies(this.cookies, this.#hosts, url, { ...init, headers })
  }

  reconnect(): void {
    this.#hosts.reconnect()
  }

  async clearCache(): Promise<void> {
    await this.#findPage().send("Network.clearBrowserCache")
  }

  async clearData(): Promise<void> {
    const page = this.#findPage()
    await Promise.all([
      this.clearCache(),
      ...this.#server.origins.map((origin) =>
        page.send("Storage.clearDataForOrigin", { origin, storageTypes: "all" })
      )
    ])
    await (await this.browser()).admit(this.#server.admissionCookies)
  }

  get userAgent(): RunningBrowser["userAgent"] {
    return this.browser().then(({ userAgent }) => userAgent)
  }

  /** Settles when the browser answers; fails with a `ShellError` when none can. */
  async start(): Promise<void> {
    const { process } = await this.browser()
    await process.version
  }

  /** The kind of each process of the browser, by its id. None while no browser runs. */
  async listProcesses(): Promise<readonly (readonly [pid: number, type: string])[]> {
    const browser = await this.#browser?.catch(() => null)
    const answer = browser?.process.protocol.send("SystemInfo.getProcessInfo")
    const { processInfo = [] } = (await answer?.catch(() => null)) ?? {}
    return processInfo.map(({ id, type }) => [id, type])
  }

  /** Launches a browser when none runs. It can be spoken to at once. */
  browser(): Promise<RunningBrowser> {
    if (!this.#browser) {
      this.#browser = this.#launch()
      // The next one to ask tries again.
      this.#browser.catch(() => {
        this.#browser = null
      })
    }
    return this.#browser
  }

  /** Opens a window at an address that no other page has. */
  async openWindow(address: string, adopt: AdoptTarget): Promise<void> {
    const browser = await this.browser()
    const { process, targets } = browser
    const adopted = new Promise<void>((resolve) => {
      targets.expect(address, (target) => {
        // When its last window closes, the browser forgets the cookies that let it in.
        void browser.admit(this.#server.admissionCookies)
        adopt(target)
        resolve()
      })
    })
    if (this.settings.isHeadless) {
      await process.protocol.send("Target.createTarget", { url: address, newWindow: true })
    } else {
      await openBrowserWindow(process, this.settings.folder, address)
    }
    await withinTime(Promise.race([adopted, process.exited]), openLimitMs)
  }

  /**
   * An address where a new window waits for its real one. The browser remembers the place of windows
   * by path, so the same window comes back where it was.
   */
  waitingRoomFor(url: string, pageId: number): string {
    // On the same site, so that the browser starts the right process for it at once.
    const page = this.addresses.toPage(url)
    const home = this.addresses.isOwnOrigin(url) ? page : this.#server.origins[0]
    return new URL(`${socketPath}/${pageId}?${randomUUID()}`, home).href
  }

  /** Ends the browser of a session without pages. The next page starts another one. */
  rest(): Promise<void> {
    const browser = this.#browser
    this.#browser = null
    this.#resting = this.#end(browser, this.#resting)
    return this.#resting
  }

  /** The same, and nothing is left of what its pages have kept. */
  async erase(): Promise<void> {
    const erased = this.rest().then(() => eraseFolder(this.settings.folder))
    this.#resting = erased.catch(ignore)
    await erased
  }

  async forget(): Promise<void> {
    const erased = this.erase()
    for (const page of this.pages) page.loseBrowser({ reason: "killed", exitCode: 0 })
    await erased
  }

  async close(): Promise<void> {
    this.#isClosed = true
    const browser = await this.#browser?.catch(() => null)
    await browser?.process.close()
    this.#server.close()
  }

  #watchRequests(isRefused: RequestRules["isRefused"]): void {
    const askers = this.passwordAskers
    const askForPassword = (question: PasswordQuestion) =>
      Array.from(askers).some((ask) => ask(question))
    const rules = { isRefused, askForPassword }
    this.#requestRules = rules
    void this.#browser?.then((browser) => browser.watchRequests(rules), ignore)
  }

  /** The browser clears only what a page could have stored, and asks which one. */
  #findPage() {
    const session = Array.from(this.pages, (page) => page.target?.session).find(Boolean)
    if (!session) throw new Error("A window has to be open for it")
    return session
  }

  async #end(browser: Promise<RunningBrowser> | null, earlier: Promise<void>): Promise<void> {
    await earlier
    const running = await browser?.catch(() => null)
    if (!running) return
    this.#rested.add(running.process)
    await running.process.close()
  }

  async #launch(): Promise<RunningBrowser> {
    const executable = findBrowser()
    if (!executable) {
      throw new ShellError(
        "no-browser",
        "Windows need Chromium, Chrome or Edge: install one of them."
      )
    }
    const { folder, isHeadless, switches, userAgentSuffix = "" } = this.settings
    const { crashDumps = join(folder, "Crashes") } = this.settings
    if (!isHeadless && isWithoutDisplay(process.env)) {
      throw new ShellError("no-display", "There is no display to show windows on.")
    }
    const port = await this.#server.listen()
    await this.#resting
    await prepareProfile(folder, this.addresses.domain)
    if (this.#earlyDeaths > 1) await wait(Math.min(1000 * this.#earlyDeaths, longestPauseMs))
    const browserProcess = new BrowserProcess(
      executable,
      browserSwitches({
        profile: folder,
        isHeadless,
        hostPatterns: this.addresses.hostPatterns,
        port,
        pin: this.#server.pin,
        extra: switches
      }),
      crashDumps
    )
    this.theme.follow(browserProcess.protocol)
    const browser = new RunningBrowser(browserProcess, userAgentSuffix, (frameId, url) => {
      const decisions = Array.from(this.pages, (page) => page.decideNavigation(frameId, url))
      return decisions.find((decision) => decision !== null) ?? null
    })
    void browser.admit(this.#server.admissionCookies)
    if (this.#requestRules) browser.watchRequests(this.#requestRules)
    if (this.#generalPermissions.length > 0) {
      browser.permit(undefined, this.#generalPermissions).catch(ignore)
    }
    for (const [origin, permissions] of this.#permissions) {
      browser.permit(origin, permissions).catch(ignore)
    }
    followDownloads(browserProcess, join(folder, "Downloads"), {
      findPage: (frameId) =>
        Array.from(this.pages).find((page) => page.hasFrame(frameId))?.id ?? null,
      isWanted: (download) => {
        const event = new PreventableEvent()
        return this.emit("will-download", download, event) && !event.defaultPrevented
      }
    })
    void this.#outlive(browserProcess)
    return browser
  }

  /** When the browser dies, its pages have gone for the app, and come back with their next load. */
  async #outlive(browser: BrowserProcess): Promise<void> {
    const launchedAt = performance.now()
    const { code, signal } = await browser.exited
    if (this.#rested.has(browser)) return
    const isEarly = performance.now() - launchedAt < shortLifeMs
    this.#earlyDeaths = isEarly ? this.#earlyDeaths + 1 : 0
    this.#browser = null
    if (this.#isClosed) return
    const ending = { reason: signal ? "killed" : "crashed", exitCode: code ?? 0 } as const
    for (const page of this.pages) page.loseBrowser(ending)
  }
}

function isWithoutDisplay(env: NodeJS.ProcessEnv): boolean {
  return process.platform === "linux" && !env["DISPLAY"] && !env["WAYLAND_DISPLAY"]
}
