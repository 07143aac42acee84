/*
 * Checks that written hotkeys are read into modifier flags and remaining keys, and that keys are
 * sorted with each platform's modifiers first.
 */
import { expect, it } from "vitest"
import { parseHotkey, sortModifiers } from "./hotkeyText.ts"

const none = { alt: false, ctrl: false, shift: false, meta: false, mod: false }

it.each([
  ["CONTROL+SHIFT", "+", { ...none, ctrl: true, shift: true }],
  ["mod+Esc", "+", { ...none, mod: true, keys: ["escape"] }],
  ["ctrl alt K 1", " ", { ...none, ctrl: true, alt: true, keys: ["k", "1"] }]
])("reads %s", (text, splitKey, expected) => {
  expect(parseHotkey(text, splitKey)).toEqual(expected)
})

// "B" stays before "b" because the comparison ignores case and accents and the sort is stable; "é"
// counts as "e".
it.each([
  ["macos", ["ctrl", "shift", "meta", "B", "b", "é", "f"]],
  ["linux", ["meta", "ctrl", "shift", "B", "b", "é", "f"]]
] as const)("names the modifiers of %s in their order", (platform, expected) => {
  expect(sortModifiers(["f", "B", "shift", "é", "meta", "b", "ctrl"], platform)).toEqual(expected)
})
