/*
 * Checks the geometry of menus with plain numbers and no DOM: where a menu and a submenu land in a
 * window, and whether a pointer is still heading for the submenu. The first two tables share one
 * menu size and the two reading directions.
 */
import { expect, it } from "vitest"
import { isOnTheWay } from "./isOnTheWay.ts"
import { placeAtPoint, placeBeside } from "./placeMenu.ts"

const menu = { width: 200, height: 100 }
const ltr = { window: { width: 800, height: 600 }, isRightToLeft: false }
const rtl = { ...ltr, isRightToLeft: true }

// At the far corner the last start that fits is 800 - 4 - 200 = 596, so x 790 flips to 790 - 200 =
// 590. In the small window neither side fits: x is held at 210 - 4 - 200 = 6, and y, where even
// that is negative, at the edge of 4.
it.each([
  { where: "with room", at: { x: 300, y: 300 }, in: ltr, place: { x: 300, y: 300 } },
  { where: "at the far corner", at: { x: 790, y: 590 }, in: ltr, place: { x: 590, y: 490 } },
  {
    where: "in a window read from the right",
    at: { x: 300, y: 20 },
    in: rtl,
    place: { x: 100, y: 20 }
  },
  { where: "there at its left edge", at: { x: 90, y: 20 }, in: rtl, place: { x: 90, y: 20 } },
  {
    where: "in a window that is too small",
    at: { x: 100, y: 50 },
    in: { window: { width: 210, height: 90 }, isRightToLeft: false },
    place: { x: 6, y: 4 }
  }
])("a menu opened $where stays inside", ({ at, in: surroundings, place }) => {
  expect(placeAtPoint(menu, at, surroundings)).toEqual(place)
})

// The 4 pixels between 200 and 196 are the menu's padding. Vertically there is no other side to
// flip to, so 576 is pushed up to 496.
it.each([
  {
    where: "after it",
    entry: { x: 100, y: 200, width: 200, height: 100 },
    in: ltr,
    place: { x: 300, y: 196 }
  },
  {
    where: "before it",
    entry: { x: 500, y: 200, width: 200, height: 100 },
    in: ltr,
    place: { x: 300, y: 196 }
  },
  {
    where: "higher up",
    entry: { x: 100, y: 580, width: 200, height: 100 },
    in: ltr,
    place: { x: 300, y: 496 }
  },
  {
    where: "to the left",
    entry: { x: 400, y: 200, width: 200, height: 100 },
    in: rtl,
    place: { x: 200, y: 196 }
  }
])("a submenu opens beside its entry, $where", ({ entry, in: surroundings, place }) => {
  expect(placeBeside(menu, entry, surroundings)).toEqual(place)
})

// At x 180 the pointer has gone 0.8 of the way, where the allowed heights run from 96.8 to 176.8.
// At x 120 they end at 119.2, so 180 is outside.
it.each([
  { way: "down to its last entry", to: { x: 180, y: 160 }, isPassing: true },
  { way: "straight down the first menu", to: { x: 100, y: 140 }, isPassing: false },
  { way: "steeply down", to: { x: 120, y: 180 }, isPassing: false },
  { way: "away from it", to: { x: 60, y: 100 }, isPassing: false }
])("a pointer that goes $way", ({ to, isPassing }) => {
  const from = { x: 100, y: 100 }
  expect(isOnTheWay(from, to, { x: 200, y: 96, width: 200, height: 100 })).toBe(isPassing)
  // The same path reflected about x = 200 must give the same answer for a submenu on the left.
  const mirrored = { x: 400 - to.x, y: to.y }
  const submenu = { x: 0, y: 96, width: 200, height: 100 }
  expect(isOnTheWay({ x: 300, y: 100 }, mirrored, submenu)).toBe(isPassing)
})
