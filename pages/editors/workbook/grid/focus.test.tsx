/*
 * Checks in a real browser that the grid takes keys again when the focus returns to it by script,
 * with no pointer event. One value is typed after a click, the focus goes to an outside input and
 * back, and a second value has to land in the next cell.
 */
import { expect, it } from "vitest"
import { userEvent } from "vitest/browser"
import { writeWorkbook } from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import "../../../base/design-system/styles.css"
import { mountForTest } from "../mount/fixtures/mountForTest.ts"

it("takes what is typed by somebody who comes back without a press", async () => {
  const rendered = Promise.withResolvers<void>()
  const { mounted, container } = await mountForTest(writeWorkbook(), {
    listener: { onRendered: rendered.resolve }
  })
  await rendered.promise
  const elsewhere = document.createElement("input")
  document.body.append(elsewhere)
  const sheet = mounted.api.getActiveWorkbook()!.getActiveSheet()
  const canvas = container.querySelector('canvas[id^="univer-sheet"]')!
  const type = async (text: string): Promise<unknown> => {
    await userEvent.keyboard(`${text}{Enter}`)
    return sheet.getRange("A2:A3").getValues().flat()
  }
  // The grid takes no key in its first second.
  await expect
    .poll(
      async () => {
        // Each try clicks first, so a repeated one starts from the same cell.
        await userEvent.click(canvas, { position: { x: 80, y: 50 } })
        return type("11")
      },
      { timeout: 10_000, interval: 500 }
    )
    .toEqual([11, null])
  // Whatever holds the focus after typing is what the grid listens on.
  const cell = document.activeElement as HTMLElement
  elsewhere.focus()
  cell.focus()
  await type("22")
  await expect.poll(() => sheet.getRange("A2:A3").getValues().flat()).toEqual([11, 22])
  elsewhere.remove()
  mounted.dispose()
})
