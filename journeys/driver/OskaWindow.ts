import type { Browser, Page } from "playwright"
import { say, teachLanguage } from "./language/speakLanguage.ts"
import { until } from "./until.ts"

export interface Place {
  readonly left: number
  readonly top: number
  readonly width: number
  readonly height: number
}

/** A browser starts slowly beside others. */
const startLimitMs = 40_000

const appOrigin = "https://app.oska.localhost"

/** The main window, as a user sees and moves it. */
export class OskaWindow {
  #connect: () => Promise<Browser>
  readonly #watched = new WeakSet<Page>()

  constructor(connect: () => Promise<Browser>) {
    this.#connect = connect
  }

  /** Its page of this moment; a page that was lost comes back as another one. */
  async page(): Promise<Page> {
    const browser = await this.#connect()
    const page = browser
      .contexts()
      .flatMap((context) => context.pages())
      .find((page) => page.url().startsWith(appOrigin))
    if (page) {
      if (!this.#watched.has(page)) {
        this.#watched.add(page)
        teachLanguage(page)
        await closeNoticeInTheWay(page)
      }
      return page
    }
    // Made while the page was lost, a connection never sees it come back. The next try makes another.
    await browser.close()
    throw new Error("The main window is not there")
  }

  /** Settles when the app has said something, be it only a notice over an empty page. */
  isShown(): Promise<void> {
    return until(async () => {
      const shown = await (await this.page()).innerText("body", { timeout: 1000 })
      if (!shown.trim()) throw new Error("The window shows nothing")
    }, startLimitMs)
  }

  shows(text: string): Promise<void> {
    const expected = say(text)
    return until(async () => {
      const shown = await (await this.page()).innerText("#root", { timeout: 1000 })
      if (shown.search(expected) < 0)
        throw new Error(`The window shows "${shown}" and not "${text}"`)
    })
  }

  async path(): Promise<string> {
    return new URL((await this.page()).url()).pathname
  }

  /** Settles when the window has come to the page of this path. */
  isAt(path: string): Promise<void> {
    return until(async () => {
      const current = await this.path()
      if (current !== path) throw new Error(`The window is at "${current}" and not at "${path}"`)
    })
  }

  async place(): Promise<Place> {
    const { protocol, windowId } = await this.#bounds()
    const { bounds } = await protocol.send("Browser.getWindowBounds", { windowId })
    const { left = 0, top = 0, width = 0, height = 0 } = bounds
    return { left, top, width, height }
  }

  async moveTo(place: Place): Promise<void> {
    const { protocol, windowId } = await this.#bounds()
    await protocol.send("Browser.setWindowBounds", { windowId, bounds: place })
  }

  async minimize(): Promise<void> {
    const { protocol, windowId } = await this.#bounds()
    await protocol.send("Browser.setWindowBounds", {
      windowId,
      bounds: { windowState: "minimized" }
    })
  }

  async isMinimized(): Promise<boolean> {
    const { protocol, windowId } = await this.#bounds()
    const { bounds } = await protocol.send("Browser.getWindowBounds", { windowId })
    return bounds.windowState === "minimized"
  }

  async #bounds() {
    const page = await this.page()
    const protocol = await page.context().newCDPSession(page)
    const { windowId } = await protocol.send("Browser.getWindowForTarget")
    return { protocol, windowId }
  }
}

/** A first start says for a while that no key ring keeps the session, over buttons that somebody wants to press. */
async function closeNoticeInTheWay(page: Page): Promise<void> {
  const notice = page.getByRole("listitem").filter({ hasText: "There is no open key ring" })
  const close = notice.getByRole("button", { name: "Close" })
  await page.addLocatorHandler(notice, async () => {
    // The focus stays where somebody writes. The notice may go by itself in this moment.
    await close.dispatchEvent("click", {}, { timeout: 1000 }).catch(() => {})
  })
}
