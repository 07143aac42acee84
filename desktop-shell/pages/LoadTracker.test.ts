/*
 * Checks that a load still ends when the commit and completion of its document are reported before
 * the answer that names it, and that no failure is told.
 */
import { expect, it, vi } from "vitest"
import { LoadTracker } from "./LoadTracker.ts"

const url = "https://app.example/"

it("ends a load whose document was complete before anybody heard its name", async () => {
  const onFail = vi.fn<() => void>()
  const loads = new LoadTracker(onFail)
  const load = loads.begin(url, { isReload: false })
  loads.commit("second", url, false)
  loads.complete("second")
  expect(loads.isActive).toBe(true)
  loads.answer(load, "second", null)
  await load.done
  expect([loads.isActive, onFail.mock.calls]).toEqual([false, []])
})
