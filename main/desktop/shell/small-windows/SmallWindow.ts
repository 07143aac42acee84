import { EventEmitter } from "node:events"
import { readFileSync } from "node:fs"
import { join } from "node:path"
import { setTimeout as wait } from "node:timers/promises"
import type { App, AppWindow, ChannelEvent, ConsoleMessage, Rectangle } from "#desktop-shell"
import { WindowControlChannels, type DrawnPart } from "#shared/desktop/shell/channels.ts"
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import { build } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { appState } from "../lifecycle/AppState.ts"
import { cutCorners } from "./cutCorners.ts"
import { SMALL_PAGES_ORIGIN, type SmallPage } from "./serveSmallPages.ts"

/** An app that starts has enough to do. */
const START_MS = 4000

const logger = getLogger("small-window")

const openPages = new Map<number, SmallPage>()

/** Whether the web contents of this id are those of the small window for a page. */
export const isSmallPage = (webContentsId: number, page: SmallPage): boolean =>
  openPages.get(webContentsId) === page

export interface SmallWindowOptions {
  readonly app: Pick<App, "channels" | "openWindow">
  readonly page: SmallPage
  readonly title: string
  /** The name of its bridge script. */
  readonly bridge: "dictation" | "recorder" | "smallWindow"
  readonly size: Pick<Rectangle, "width" | "height">
  /** Opens it some time after that, or with its first use: whoever starts the app waits for another window. */
  readonly after?: Promise<unknown>
}

interface SmallWindowEvents {
  /** Its page can be talked to. `isAgain`: there was one before, which knew what this one doesn't. */
  loaded: [isAgain: boolean]
  /** Its page or the window itself is gone. Another one opens by itself. */
  died: []
  moved: [bounds: Rectangle]
  console: [message: ConsoleMessage]
}

/**
 * A window above all programs that is as large as what its page draws. It opens hidden, ahead of its first use:
 * a new one would take the keyboard from whoever types. When it dies, it opens again as it was.
 */
export class SmallWindow extends EventEmitter<SmallWindowEvents> {
  readonly #options: SmallWindowOptions
  #bounds: Partial<Rectangle> & Pick<Rectangle, "width" | "height">
  #window: AppWindow | null = null
  readonly #firstUse = Promise.withResolvers<void>()
  #isVisible = false
  #isLoaded = false
  #loads = 0
  #failures = 0
  #retry: NodeJS.Timeout | undefined
  #isClosed = false
  readonly #stopListening: () => void

  constructor(options: SmallWindowOptions) {
    super()
    this.#options = options
    this.#bounds = options.size
    this.#stopListening = options.app.channels.on(
      WindowControlChannels.WINDOW_DRAWN,
      (event, parts) => {
        if (this.isFromPage(event)) this.#window?.cutOut((parts as DrawnPart[]).flatMap(cutCorners))
      }
    )
    void this.#openFirst()
  }

  get window(): AppWindow | null {
    return this.#window
  }

  get isVisible(): boolean {
    return this.#isVisible
  }

  /** Whether its page can be talked to. */
  get isLoaded(): boolean {
    return this.#isLoaded
  }

  isFromPage({ sender, senderFrame }: ChannelEvent): boolean {
    return sender === this.#window?.page && senderFrame !== null && senderFrame === sender.mainFrame
  }

  send(channel: string, data?: unknown): void {
    if (this.#isLoaded) this.#window?.page.mainFrame?.post(channel, data)
  }

  setBounds(bounds: Rectangle): void {
    this.#bounds = bounds
    this.#window?.setBounds(bounds)
  }

  show(): void {
    this.#isVisible = true
    this.#firstUse.resolve()
    if (this.#isLoaded) this.#reveal()
  }

  hide(): void {
    this.#isVisible = false
    this.#window?.hide()
  }

  close(): void {
    this.#isClosed = true
    clearTimeout(this.#retry)
    this.#stopListening()
    this.#window?.destroy()
  }

  #reveal(): void {
    // Some window managers forget this of a hidden window.
    if (!this.#window?.isVisible()) this.#window?.setVisibleOnAllWorkspaces(true)
    this.#window?.showInactive()
  }

  async #openFirst(): Promise<void> {
    const { after } = this.#options
    if (after) {
      const quiet = after.then(() => wait(START_MS, undefined, { ref: false }))
      await Promise.race([quiet, this.#firstUse.promise])
    }
    if (!this.#isClosed) this.#open()
  }

  #open(): void {
    const { app, page, title, bridge } = this.#options
    const window = app.openWindow({
      bounds: this.#bounds,
      title,
      isHidden: true,
      isFloating: true,
      bridgeScript: readFileSync(join(build.bridgeFolder, `${bridge}.js`), "utf8")
    })
    this.#window = window
    openPages.set(window.page.id, page)
    window.on("closed", () => {
      openPages.delete(window.page.id)
      this.#window = null
      this.#die("Its window has closed", () => this.#open())
    })
    window.page.on("render-process-gone", ({ reason }) => {
      this.#die(`Its page has ${reason === "crashed" ? "crashed" : "been ended"}`, () =>
        this.#load(window)
      )
    })
    window.on("moved", (bounds) => this.emit("moved", bounds))
    window.page.on("console-message", (message) => this.emit("console", message))
    window.page.on("did-finish-load", () => {
      this.#isLoaded = true
      this.#loads += 1
      logger.debug("A small page has loaded", { page })
      this.emit("loaded", this.#loads > 1)
      if (this.#isVisible) this.#reveal()
    })
    this.#load(window)
  }

  #load(window: AppWindow): void {
    const { page } = this.#options
    window.page.load(`${SMALL_PAGES_ORIGIN}/${page}.html`).then(
      () => void (this.#failures = 0),
      (error: unknown) => {
        if (window.isDestroyed()) return
        this.#die(`Its page did not load: ${String(error)}`, () => this.#load(window))
      }
    )
  }

  #die(reason: string, comeBack: () => void): void {
    this.#isLoaded = false
    if (this.#isClosed || appState.isQuitting()) return
    logger.warn("A small window opens again", { page: this.#options.page, reason })
    this.emit("died")
    // Whoever hears of it may have had enough of it.
    if (this.#isClosed) return
    clearTimeout(this.#retry)
    const delayMs = computeBackoffDelay(++this.#failures, {
      baseMs: 100,
      capMs: 30_000,
      jitter: "none"
    })
    this.#retry = setTimeout(() => {
      if (!appState.isQuitting()) comeBack()
    }, delayMs)
  }
}
