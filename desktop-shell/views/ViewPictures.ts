import type { ProtocolSession } from "../browser/Protocol.ts"
import type { ViewPicture } from "../in-page/views/messages.ts"
import { ignore } from "../pages/PageTargets.ts"
import type { ShellPage } from "../pages/ShellPage.ts"

export interface ViewSize {
  readonly width: number
  readonly height: number
  /** The screen's pixels for each of these. */
  readonly scale: number
  /** How many of these a pixel of the view's page takes. */
  readonly zoom: number
}

/** Thin letters keep their edges. */
const jpegQuality = 90

/**
 * The pictures of one view, while somebody sees it. A page that does not change makes none, and the
 * browser waits with the next until one before it is drawn: a busy window never falls behind.
 */
export class ViewPictures {
  readonly #page: ShellPage
  readonly #send: (picture: Omit<ViewPicture, "view">) => void
  #wanted: ViewSize | null = null
  /** Of the pictures that come now. */
  #zoom = 1
  #isUpdating = false
  #isOutdated = false

  constructor(page: ShellPage, send: (picture: Omit<ViewPicture, "view">) => void) {
    this.#page = page
    this.#send = send
  }

  /** For each browser that shows the page. */
  follow(session: ProtocolSession): void {
    session.on("Page.screencastFrame", ({ data, metadata, sessionId }) => {
      const jpeg = new Uint8Array(Buffer.from(data, "base64"))
      const { deviceWidth, deviceHeight } = metadata
      const [width, height] = [deviceWidth * this.#zoom, deviceHeight * this.#zoom]
      this.#send({ series: sessionId, jpeg, width, height })
    })
    void this.#update()
  }

  /** Null while nobody sees the view. */
  show(size: ViewSize | null): void {
    this.#wanted = size
    void this.#update()
  }

  /** One of the series is on the screen. */
  goOn(series: number): void {
    const { target } = this.#page
    target?.session.send("Page.screencastFrameAck", { sessionId: series }).catch(ignore)
  }

  /** Sizes can come faster than the browser takes them: then only the last one counts. */
  async #update(): Promise<void> {
    this.#isOutdated = true
    if (this.#isUpdating) return
    this.#isUpdating = true
    while (this.#isOutdated) {
      this.#isOutdated = false
      await this.#apply(this.#wanted).catch(ignore)
    }
    this.#isUpdating = false
  }

  async #apply(size: ViewSize | null): Promise<void> {
    const session = this.#page.target?.session
    if (!session) return
    await session.send("Page.stopScreencast")
    if (!size) return
    const { width, height, scale, zoom } = size
    const page = { width: Math.round(width / zoom), height: Math.round(height / zoom) }
    await session.send("Emulation.setDeviceMetricsOverride", {
      ...page,
      deviceScaleFactor: scale * zoom,
      mobile: false
    })
    this.#zoom = zoom
    await session.send("Page.startScreencast", {
      format: "jpeg",
      quality: jpegQuality,
      // The page's whole pixels can be a little more than the place has.
      maxWidth: Math.ceil(page.width * scale * zoom),
      maxHeight: Math.ceil(page.height * scale * zoom)
    })
  }
}
