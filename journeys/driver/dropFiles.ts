/*
 * Sends Chromium's own drag events to the middle of an element, in order.
 */
import type { Locator, Page } from "playwright"

/** As from the file manager of the machine. */
export async function dropFiles(page: Page, place: Locator, path: string): Promise<void> {
  const { x, y, width, height } = (await place.boundingBox())!
  const protocol = await page.context().newCDPSession(page)
  // A box at 10, 20 of 100 by 40 gives 60, 40.
  const at = { x: x + width / 2, y: y + height / 2 }
  const data = { items: [], files: [path], dragOperationsMask: 1 }
  for (const type of ["dragEnter", "dragOver", "drop"] as const) {
    await protocol.send("Input.dispatchDragEvent", { type, ...at, data })
  }
  await protocol.detach()
}
