/*
 * Plays drags and double clicks on a fake window and checks where it ends up. The fake keeps its
 * bounds and state in plain variables, and report sends what the page would send, with the
 * pointer's place on the screen.
 */
import { expect, it } from "vitest"
import type { AppWindow, Rectangle } from "#desktop-shell"
import { aDisplay } from "../fixtures/fakeDesktop.ts"
import { handleWindowDragReport } from "./handleWindowDragReport.ts"

const app = { displayNearest: () => aDisplay({ y: 30 }) }

function aWindow(state: { readonly maximized?: boolean; readonly fullScreen?: boolean } = {}) {
  const is = { maximized: false, fullScreen: false, ...state }
  const normalBounds = { x: 100, y: 100, width: 500, height: 400 }
  // Maximizing flips a flag and leaves the bounds alone, so changed bounds come from setBounds.
  // Each fake is a new object and thus has a drag offset of its own.
  const window = {
    bounds: is.maximized ? { x: 0, y: 30, width: 1000, height: 800 } : normalBounds,
    isDestroyed: () => false,
    isFullScreen: () => is.fullScreen,
    isMaximized: () => is.maximized,
    maximize: () => void (is.maximized = true),
    unmaximize: () => void (is.maximized = false),
    getBounds: () => window.bounds,
    getNormalBounds: () => normalBounds,
    setBounds: (bounds: Partial<Rectangle>) =>
      void (window.bounds = { ...window.bounds, ...bounds })
  }
  const report = (what: string, x: number, y: number): void =>
    handleWindowDragReport(app, window as unknown as AppWindow, what, { x, y })
  return { window, report }
}

it.each([
  { when: "it is an ordinary one", state: {}, to: { x: 110, y: 120, width: 500, height: 400 } },
  {
    when: "it is maximized: it shrinks, and the pointer keeps its place along the title",
    state: { maximized: true },
    to: { x: 310, y: 50, width: 500, height: 400 }
  },
  {
    when: "it fills the screen: it stays",
    state: { fullScreen: true },
    to: { x: 100, y: 100, width: 500, height: 400 }
  }
])("moves a window that is held when $when", ({ state, to }) => {
  const { window, report } = aWindow(state)
  // No start has stored an offset yet, so this move is dropped.
  report("move", 0, 0)
  // The ordinary window is held at 500, 10 from its corner, and 610, 130 puts it at 110, 120. The
  // maximized one is held at 600 of 1000, which is 300 of its normal 500, and 80 down: it lands at
  // 310, 50.
  report("start", 600, 110)
  report("move", 610, 130)
  expect(window.bounds).toEqual(to)
})

it("leaves the title where the pointer can reach it", () => {
  const { window, report } = aWindow()
  report("start", 110, 110)
  // Held at 10, 10, the window may leave the screen sideways, to -510, but its top stops at the
  // work area's 30 instead of -10.
  report("move", -500, 0)
  expect(window.bounds).toMatchObject({ x: -510, y: 30 })
})

it("maximizes a window by a double click, and back", async () => {
  const { window, report } = aWindow()
  for (const isMaximized of [true, false]) {
    report("double-click", 0, 0)
    // The title bar action is read asynchronously and nobody awaits it, hence the poll.
    await expect.poll(window.isMaximized).toBe(isMaximized)
  }
})
