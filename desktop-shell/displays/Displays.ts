import { isDeepStrictEqual } from "node:util"
import type { Protocol } from "../browser/Protocol.ts"
import type { Display, Point, Rectangle } from "../interface/geometry.ts"
import { ignore } from "../pages/PageTargets.ts"
import { nearestDisplay } from "./nearestDisplay.ts"

const refreshMs = 10_000

/** The displays as the browser knows them. It tells of no change, so we ask now and then. */
export class Displays {
  readonly #onChange: () => void
  #protocol: Protocol | null = null
  #all: readonly Display[] = []

  constructor(onChange: () => void) {
    this.#onChange = onChange
  }

  get all(): readonly Display[] {
    return this.#all
  }

  /** The one that shows most of a rectangle, or else the closest. */
  nearest(place: Point | Rectangle): Display {
    const display = nearestDisplay(this.#all, place)
    if (!display) throw new Error("The displays are known once the browser has started")
    return display
  }

  /** Asks this browser from now on; settles when the displays are known. */
  async follow(protocol: Protocol): Promise<void> {
    if (this.#protocol === protocol) return
    // A browser that has gone answers nothing, and the last displays stay.
    if (!this.#protocol) setInterval(() => void this.#refresh().catch(ignore), refreshMs).unref()
    this.#protocol = protocol
    await this.#refresh()
  }

  async #refresh(): Promise<void> {
    const answer = await this.#protocol?.send("Emulation.getScreenInfos")
    if (!answer) return
    const before = this.#all
    this.#all = answer.screenInfos.map((screen) => ({
      id: screen.id,
      isPrimary: screen.isPrimary,
      bounds: { x: screen.left, y: screen.top, width: screen.width, height: screen.height },
      workArea: {
        x: screen.availLeft,
        y: screen.availTop,
        width: screen.availWidth,
        height: screen.availHeight
      },
      scaleFactor: screen.devicePixelRatio
    }))
    if (before.length > 0 && !isDeepStrictEqual(before, this.#all)) this.#onChange()
  }
}
