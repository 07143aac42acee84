/*
 * Follows a clock from day 0 towards a moment on day 40, through a wake on day 10 and a wait too
 * long for one timer. Days are rounded, so that small delays don't show.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../design-system/gallery/mount.tsx"
import { useNowRefreshedAt } from "./useNowRefreshedAt.ts"

const day = 24 * 60 * 60_000

// Other timers stay real, so that drawing and polling go on while the date stands still.
beforeEach(() => void vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"], now: 0 }))
afterEach(() => void vi.useRealTimers())

const expectDays = (days: number) =>
  expect.element(page.getByText(`${days} days`, { exact: true })).toBeVisible()

it("tells the time again when the machine wakes, and when the moment has come", async () => {
  const machine = new EventTarget()
  // Made outside `Clock`: a new function at each render would make the effect subscribe anew.
  const wakeSignal = (onWake: () => void) => {
    machine.addEventListener("wake", onWake)
    return () => machine.removeEventListener("wake", onWake)
  }
  const time = new Date(40 * day)
  function Clock() {
    return <p>{Math.round(useNowRefreshedAt(time, wakeSignal).getTime() / day)} days</p>
  }
  await mount(<Clock />)
  vi.setSystemTime(10 * day)
  machine.dispatchEvent(new Event("wake"))
  await expectDays(10)
  // A timer can't wait for longer than 24.8 days: it is set again for the rest.
  await vi.advanceTimersByTimeAsync(25 * day)
  // The longest timer ends about 24.86 days after day 10, at 34.86, which rounds to 35.
  await expectDays(35)
  // The timer for the rest must be set before time moves on.
  await expect.poll(() => vi.getTimerCount()).toBe(1)
  // That would be day 41, but the last refresh comes on day 40 and sets no further timer.
  await vi.advanceTimersByTimeAsync(6 * day)
  await expectDays(40)
})
