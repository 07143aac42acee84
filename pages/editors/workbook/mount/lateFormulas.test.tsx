/*
 * Checks that edits made while the formulas' worker is still starting are computed once it runs. A
 * Worker subclass holds back messages in both directions until the test resolves a shared promise,
 * which makes the slow start last exactly as long as the test needs.
 */
import { afterEach, expect, it, vi } from "vitest"
import { writeWorkbook } from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { calculation, mountForTest } from "./fixtures/mountForTest.ts"

const started = Promise.withResolvers<void>()

/** Hears and says nothing before it has started. */
class LateWorker extends Worker {
  override postMessage(message: unknown): void {
    // Copied at the time of the call, as a real worker would get it. Otherwise changes made to the
    // object during the wait would be sent along.
    const sent = structuredClone(message)
    void started.promise.then(() => super.postMessage(sent, []))
  }

  override addEventListener(type: string, listener: (event: Event) => void): void {
    // Callbacks of one promise run in the order they were added, so delayed messages keep their
    // order.
    super.addEventListener(type, (event) => void started.promise.then(() => listener(event)))
  }
}

afterEach(() => vi.unstubAllGlobals())

it("computes what was edited before the formulas' worker has started, and tells it", async () => {
  vi.stubGlobal("Worker", LateWorker)
  const cells = `<c r="A1"><v>2</v></c><c r="B1"><v>3</v></c><c r="C1"><f>SUM(A1:B1)</f><v>5</v></c>`
  const rendered = Promise.withResolvers<void>()
  const onCalculated = vi.fn()
  const { mounted } = await mountForTest(
    writeWorkbook({ sheets: [{ xml: `<sheetData><row r="1">${cells}</row></sheetData>` }] }),
    { listener: { onRendered: rendered.resolve, onCalculated } }
  )
  const sheet = mounted.api.getActiveWorkbook()!.getActiveSheet()
  sheet.getRange("A1").setValue(30)
  await rendered.promise
  sheet.getRange("A1").setValue(40)
  sheet.getRange("B1").setValue(50)
  mounted.undo()
  // Still the result from the file, as no answer can get through yet.
  expect(sheet.getRange("C1").getValue()).toBe(5)
  started.resolve()
  // The undo took back the 50, so B1 is 3 again and the sum is 40 + 3.
  await expect.poll(() => sheet.getRange("C1").getValue(), calculation).toBe(43)
  const total = { type: "set-cell-content", startRow: 0, startColumn: 2 }
  expect(onCalculated).toHaveBeenLastCalledWith([expect.objectContaining(total)])
  mounted.dispose()
})
