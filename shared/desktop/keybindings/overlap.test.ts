/*
 * Checks on Linux, pair by pair, when two key combinations count as the same keys.
 */
import { expect, it } from "vitest"
import { chord, type SivoKeyCombo } from "./keyCombo.ts"
import { sivoKeyCombosOverlap } from "./overlap.ts"

// "!" with mod becomes "1" with Ctrl and Shift, so it equals Ctrl, Shift and "1" but not Ctrl and
// "1".
it.each<[SivoKeyCombo, SivoKeyCombo, boolean]>([
  [chord("k", "mod"), chord("k", "ctrl"), true],
  [chord("k", "mod"), chord("k", "meta"), false],
  [chord("k", "mod"), chord("k", "mod", "shift"), false],
  [chord("k", "rightCtrl"), chord("keyk", "ctrl"), true],
  [chord("!", "mod"), chord("1", "mod", "shift"), true],
  [chord("!", "mod"), chord("1", "mod"), false],
  [chord("/", "mod"), chord("/", "mod", "shift"), true],
  [chord("/", "mod"), chord("?", "mod"), false],
  [{ type: "modifier", key: "alt" }, { type: "modifier", key: "alt" }, true],
  [{ type: "modifier", key: "alt" }, { type: "modifier", key: "rightAlt" }, false],
  [{ type: "modifier", key: "alt" }, chord("", "alt"), false]
])("%j and %j are the same keys: %s", (left, right, overlap) => {
  expect(sivoKeyCombosOverlap(left, right, "linux")).toBe(overlap)
  // The answer must not depend on which combination comes first.
  expect(sivoKeyCombosOverlap(right, left, "linux")).toBe(overlap)
})
