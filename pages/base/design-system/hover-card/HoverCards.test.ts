/*
 * Checks the way of a pointer from a trigger to the card, first as plain geometry and then through
 * the states of `HoverCards`. Faked timers stand in for the delays, so a test decides when a wait
 * is over. The state is read as one string, such as "a settled" or "b sliding", or as undefined
 * while no card is open.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { HoverCards } from "./HoverCards.ts"
import { isInSafeTriangle } from "./isInSafeTriangle.ts"

/** To the right of rows that end at x 100. */
const card = { left: 120, right: 300, top: 0, bottom: 100 }

// From the origin (100, 50) the lines run to the corners (120, 0) and (120, 100). At x 110 they
// are at y 25 and 75, so y 25 lies just on the line; at x 115 they span 12.5 to 87.5, which holds
// 60; at x 101 only 47.5 to 52.5, which leaves out 90.
it.each([
  { where: "on the line to the top corner", pointer: { x: 110, y: 25 }, isInside: true },
  { where: "between the lines", pointer: { x: 115, y: 60 }, isInside: true },
  { where: "beyond the lower line", pointer: { x: 101, y: 90 }, isInside: false },
  { where: "behind the origin", pointer: { x: 90, y: 50 }, isInside: false }
])("tells whether a pointer $where is on its way", ({ pointer, isInside }) => {
  expect(isInSafeTriangle(pointer, { x: 100, y: 50 }, card, "right")).toBe(isInside)
  // The same case with each x negated must give the same answer for a card on the left.
  const mirrored = { left: -300, right: -120, top: 0, bottom: 100 }
  const [left, origin] = [
    { x: -pointer.x, y: pointer.y },
    { x: -100, y: 50 }
  ]
  expect(isInSafeTriangle(left, origin, mirrored, "left")).toBe(isInside)
})

it("finds no way to a card whose edge is level with the origin", () => {
  expect(isInSafeTriangle({ x: 120, y: 50 }, { x: 120, y: 50 }, card, "right")).toBe(false)
})

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

const aTarget = (triggerId: string, isConnected = true) => ({
  triggerId,
  anchor: { isConnected } as Element,
  content: triggerId
})

function openOn(triggerId: string): { cards: HoverCards; shown: () => string | undefined } {
  const cards = new HoverCards()
  cards.show(aTarget(triggerId))
  vi.runAllTimers()
  const shown = () => {
    const open = cards.get()
    return open ? `${open.target.triggerId} ${open.position}` : undefined
  }
  return { cards, shown }
}

it("opens after a while, unless its trigger has gone, and slides to the next", () => {
  // `openOn` has opened a card already, so it is hidden first: with a card open, `show` would
  // slide at once and not look at `isConnected`.
  const { cards, shown } = openOn("gone")
  cards.hide()
  cards.show(aTarget("gone", false))
  vi.runAllTimers()
  expect(shown()).toBeUndefined()

  cards.show(aTarget("a"))
  expect(shown()).toBeUndefined()
  vi.runAllTimers()
  expect(shown()).toBe("a settled")
  cards.show(aTarget("b"))
  expect(shown()).toBe("b sliding")
})

it("waits for a pointer on its way to the card, and keeps the card under it", () => {
  const { cards, shown } = openOn("a")
  cards.leave("a", { x: 100, y: 50 })
  cards.show(aTarget("b"))
  // (115, 60) is still on the way, so "b" only stays pending. (130, 60) is on the card, which ends
  // the aim and drops "b" with it.
  cards.follow({ x: 115, y: 60 }, card, "right")
  expect(shown()).toBe("a settled")
  cards.follow({ x: 130, y: 60 }, card, "right")
  vi.runAllTimers()
  expect(shown()).toBe("a settled")
})

it.each([
  { when: "rests", giveUp: () => vi.runAllTimers() },
  {
    when: "turns away",
    // This point lies behind the origin, so the aim is settled at once, without a timer.
    giveUp: (cards: HoverCards) => cards.follow({ x: 90, y: 90 }, card, "right")
  }
])("moves on to the trigger below a pointer that $when", ({ giveUp }) => {
  const { cards, shown } = openOn("a")
  cards.leave("a", { x: 100, y: 50 })
  cards.show(aTarget("b"))
  giveUp(cards)
  expect(shown()).toBe("b sliding")
})

it("closes when the pointer goes nowhere, or its trigger leaves the page", () => {
  const { cards, shown } = openOn("a")
  cards.leave("a", { x: 100, y: 50 })
  // Two waits follow each other here: the rest of 150 ms gives up the aim, and as no trigger is
  // pending, another 150 ms hide the card.
  vi.runAllTimers()
  expect(shown()).toBeUndefined()

  const other = openOn("b")
  other.cards.forget("b")
  expect(other.shown()).toBeUndefined()
})
