import { setTimeout as wait } from "node:timers/promises"
import type { Rectangle } from "../interface/geometry.ts"
import type { PageTarget } from "../pages/PageTargets.ts"

/** As in message-box.css. */
const width = 420
const settlingMs = 60
const missingHeight = `document.fonts.ready.then(
  () => Math.ceil(document.body.getBoundingClientRect().height) - innerHeight
)`
/** The window manager has the last word: some give every window a size of their own. */
const maxAttempts = 8

/**
 * Makes a window as high as its content and puts it in the middle of a place. A new window may still
 * be on its way to another size, and only then shows what its frame takes: so look again.
 */
export async function fitWindow(
  { session, protocol, targetId }: PageTarget,
  over: Rectangle
): Promise<void> {
  for (let attempt = 0; attempt < maxAttempts; attempt++) {
    const missing = await session.send("Runtime.evaluate", {
      expression: missingHeight,
      awaitPromise: true
    })
    const { windowId, bounds } = await protocol.send("Browser.getWindowForTarget", { targetId })
    const height = (bounds.height ?? 0) + Number(missing.result.value)
    const left = Math.round(over.x + (over.width - width) / 2)
    const top = Math.round(over.y + (over.height - height) / 2)
    const isFitting =
      bounds.left === left &&
      bounds.top === top &&
      bounds.width === width &&
      bounds.height === height
    if (isFitting) return
    const wanted = { left, top, width, height }
    await protocol.send("Browser.setWindowBounds", { windowId, bounds: wanted })
    await wait(settlingMs)
  }
}
