/*
 * Feeds saved values into restoreWindowBounds on two displays side by side and compares where the
 * window opens. Settings are a stub that returns the row's value for whatever key is asked.
 */
import { expect, it } from "vitest"
import type { SettingsStore } from "../../../base/settings/index.ts"
import { aDisplay } from "../fixtures/fakeDesktop.ts"
import { restoreWindowBounds } from "./restoreWindowBounds.ts"

const displays = [
  aDisplay({ x: 0, y: 30, width: 1000, height: 700 }),
  aDisplay({ x: 1000, y: 0, width: 2000, height: 1000 }, false)
]
/**
 * The default 600 by 500 in the middle of the primary area: x is (1000 - 600) / 2 = 200, y is 30 +
 * (700 - 500) / 2 = 130.
 */
const centred = { x: 200, y: 130, width: 600, height: 500 }

// The window at 900, -50 shares 100 by 420 pixels with the first display and 200 by 450 with the
// second, so it goes to the second and is pushed to 1000, 0.
it.each([
  { when: "nothing is saved", saved: undefined, bounds: centred },
  { when: "the saved size is empty", saved: [50, 50, 0, 500], bounds: centred },
  { when: "the saved place is no rectangle", saved: [50, 50, "wide", 500], bounds: centred },
  { when: "its display has gone", saved: [5000, 50, 600, 500], bounds: centred },
  { when: "it only touches a display", saved: [3000, 50, 600, 500], bounds: centred },
  { when: "it fits", saved: [50, 50, 600, 500], bounds: [50, 50, 600, 500] },
  { when: "it hangs over the edges", saved: [900, -50, 300, 500], bounds: [1000, 0, 300, 500] },
  { when: "it is larger than the area", saved: [10, 10, 900, 900], bounds: [10, 30, 900, 700] },
  {
    when: "its size is fixed",
    saved: [1500, 600, 1, 1],
    fixedSize: true,
    bounds: [1500, 500, 600, 500]
  }
])("opens a window when $when", ({ saved, bounds, fixedSize = false }) => {
  const settings = { getSetting: () => saved && rectangle(saved) } as unknown as SettingsStore
  const size = { width: 600, height: 500 }
  expect(restoreWindowBounds({ settings, displays }, "key", size, { fixedSize })).toEqual(
    Array.isArray(bounds) ? rectangle(bounds) : bounds
  )
})

it("leaves room for the frame of a first window that fills a small display", () => {
  const settings = { getSetting: () => undefined } as unknown as SettingsStore
  const panelOnTop = [aDisplay({ x: 0, y: 28, width: 1280, height: 772 })]
  // Less the frame on all sides, the area is 1264 by 692 from 8, 68, and the window shrinks to it.
  expect(
    restoreWindowBounds({ settings, displays: panelOnTop }, "key", { width: 1280, height: 840 })
  ).toEqual({ x: 8, y: 68, width: 1264, height: 692 })
})

function rectangle([x, y, width, height]: readonly unknown[]) {
  return { x, y, width, height }
}
