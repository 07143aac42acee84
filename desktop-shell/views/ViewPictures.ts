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
  /** Of the pictures that come now: pixels of the window for each of the picture's. */
  #reduction = 1
  #enlargement = 1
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
      const [width, height] = [deviceWidth * this.#reduction, deviceHeight * this.#reduction]
      this.#send({ series: sessionId, jpeg, width, height })
    })
    this.#enlargement = 1
    void this.#update()
  }

  /** The browser takes the pointer's place in pixels of the picture: so many for each of the page's. */
  get enlargement(): number {
    return this.#enlargement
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
    // The browser enlarges the drawing and not the picture, so letters stay sharp.
    const enlargement = Math.max(zoom, 1)
    const picture = {
      width: Math.round(page.width * enlargement),
      height: Math.round(page.height * enlargement)
    }
    const metrics = { deviceScaleFactor: scale * zoom, scale: enlargement, mobile: false }
    await session.send("Emulation.setDeviceMetricsOverride", { ...metrics, ...picture })
    if (enlargement > 1) {
      const enlarged = { ...metrics, ...page, dontSetVisibleSize: true }
      await session.send("Emulation.setDeviceMetricsOverride", enlarged)
    }
    this.#enlargement = enlargement
    this.#reduction = zoom / enlargement
    await session.send("Page.startScreencast", {
      format: "jpeg",
      quality: jpegQuality,
      // The page's whole pixels can be a little more than the place has.
      maxWidth: Math.ceil(picture.width * this.#reduction * scale),
      maxHeight: Math.ceil(picture.height * this.#reduction * scale)
    })
  }
}
