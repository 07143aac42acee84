/*
 * Takes one overlay through its whole life, with a fake window and fake timers. It is shown on the
 * display under the pointer, hidden once its exit is over, and then crashed until it is given up.
 * The steps build on each other: the crashes are counted by the same overlay, so their number and
 * spacing decide what is expected at the end.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished, vi } from "vitest"
import type { App, WindowOptions } from "#desktop-shell"
import { build } from "../../base/app/index.ts"
import { aDisplay, fakeWindow } from "../../desktop/shell/fixtures/fakeDesktop.ts"
import { firstState, toSnapshot } from "./DictationState.ts"
import { makeOverlay } from "./makeOverlay.ts"

const snapshot = toSnapshot(firstState({ isOn: true, alwaysShowButton: false, microphoneId: null }))

it("shows itself where the pointer is, goes after its leave, and stays down when it keeps crashing", async () => {
  const folder = mkdtempSync(join(tmpdir(), "overlay-"))
  writeFileSync(join(folder, "dictation.js"), "")
  build.bridgeFolder = folder
  vi.useFakeTimers()
  onTestFinished(() => {
    vi.useRealTimers()
    rmSync(folder, { recursive: true, maxRetries: 5 })
  })
  const window = Object.assign(fakeWindow({ isHidden: true }), {
    showInactive: () => window.show(),
    destroy: () => void (window.is.destroyed = true)
  })
  const openWindow = vi.fn((_options: WindowOptions) => window)
  const app = {
    channels: { on: () => () => {}, handle: () => () => {} },
    cursorPosition: async () => ({ x: 1500, y: 10 }),
    displayNearest: ({ x }: { x: number }) => aDisplay({ x: x < 1000 ? 0 : 1000, width: 1000 }),
    openWindow
  }
  const [onPageGone, onGivenUp] = [vi.fn(), vi.fn()]
  const overlay = makeOverlay({
    app: app as unknown as App,
    after: Promise.resolve(),
    saveSound: async () => {},
    onPageGone,
    onGivenUp
  })
  overlay.apply({ ...snapshot, isVisible: true })
  await vi.advanceTimersByTimeAsync(0)
  // The pointer at 1500 is on the display that starts at 1000 and is 1000 wide. A window of 520 is
  // centred there at 1000 + (1000 - 520) / 2 = 1240.
  expect(openWindow.mock.lastCall?.[0].bounds).toMatchObject({ x: 1240 })
  window.page.emit("did-finish-load")
  expect(window.isVisible()).toBe(true)
  overlay.apply(snapshot)
  expect(window.isVisible()).toBe(true)
  // Longer than the 200 ms that the page has for its exit.
  await vi.advanceTimersByTimeAsync(300)
  expect(window.isVisible()).toBe(false)

  const crash = async () => {
    window.page.emit("render-process-gone", { reason: "crashed", exitCode: 1 })
    await vi.advanceTimersByTimeAsync(10_000)
  }
  // At ten seconds apart, all of them fall into the same five minutes. Six loads are the first one
  // and five recoveries.
  for (let crashes = 0; crashes < 5; crashes++) await crash()
  expect([window.is.destroyed, window.page.loads.length]).toEqual([false, 6])
  await crash()
  // The sixth crash finds five recoveries noted, so nothing is loaded again. Each crash was told
  // to `onPageGone`, the end just once to `onGivenUp`.
  expect([window.is.destroyed, window.page.loads.length]).toEqual([true, 6])
  expect([onPageGone, onGivenUp].map(({ mock }) => mock.calls.length)).toEqual([6, 1])
})
