/*
 * Checks the pure steps by which the inbox moves on: where a pressed key leads, which row follows
 * an answered one, and what state an action leaves behind. Each test of landAction starts from the
 * same state, with b chosen and its card open.
 */
import { describe, expect, it } from "vitest"
import { chooseNextKey, followListKey, landAction, type ShownInbox } from "./shownInbox.ts"

const keys = ["a", "b", "c"]
const view = { words: "", ownerKey: null }
const shown: ShownInbox = {
  chosenKey: "b",
  isCardOpen: true,
  landedKey: null,
  leaving: null,
  moves: 0
}

// The ends do not wrap around. Enter, and a row that is not in the list, give null.
it.each([
  { pressed: "ArrowDown", from: "a", to: "b" },
  { pressed: "ArrowDown", from: "c", to: "c" },
  { pressed: "ArrowUp", from: "a", to: "a" },
  { pressed: "Home", from: "c", to: "a" },
  { pressed: "End", from: "a", to: "c" },
  { pressed: "Enter", from: "a", to: null },
  { pressed: "ArrowDown", from: "elsewhere", to: null }
])("$pressed leads from $from to $to", ({ pressed, from, to }) => {
  expect(followListKey(pressed, keys, from)).toBe(to)
})

// After c, the last, it falls back to b; a key that is not in the group gives the first.
it.each([
  { answered: "a", next: "b" },
  { answered: "c", next: "b" },
  { answered: "gone", next: "a" }
])("goes on to $next after $answered", ({ answered, next }) => {
  expect(chooseNextKey(keys, answered)).toBe(next)
})

describe("after an action", () => {
  it("remembers what was answered, and draws its row until it has gone", () => {
    const landed = { key: "b", action: "answered", before: keys, view } as const
    expect(landAction(shown, "c", landed)).toEqual({
      chosenKey: "c",
      isCardOpen: true,
      landedKey: "b",
      leaving: { key: "b", view, aboveKey: "c" },
      moves: 1
    })
  })

  it("closes the card when nothing is left, and forgets what was only dismissed", () => {
    // Nothing follows c in the list as it was, so its row leaves at the end.
    const landed = { key: "c", action: "dismissed", before: keys, view } as const
    const last = { ...shown, chosenKey: "c" }
    expect(landAction(last, null, landed)).toMatchObject({
      isCardOpen: false,
      landedKey: null,
      leaving: { key: "c", aboveKey: null }
    })
    // A row that was not in the list before has no place to leave from.
    expect(landAction(last, null, { ...landed, before: [] }).leaving).toBe(null)
  })

  it("leaves the card alone that somebody has gone on to meanwhile", () => {
    // The chosen row is b, not a, so only landedKey and leaving may change.
    const landed = { key: "a", action: "answered", before: keys, view } as const
    expect(landAction(shown, "c", landed)).toMatchObject({ chosenKey: "b", moves: 0 })
  })
})
