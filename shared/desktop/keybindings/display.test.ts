/*
 * Pins down the exact text that people read for keys on each platform, then the four states of a
 * command's label.
 */
import { expect, it } from "vitest"
import { formatSivoKeybinding, formatSivoKeyCombo, sivoKeyComboParts } from "./display.ts"
import { chord, type SivoKeyCombo } from "./keyCombo.ts"

// Order and repetition in the chord do not show in the text: Shift given before mod still reads
// "Ctrl Shift K", and mod with Ctrl becomes a single Ctrl away from the Mac. The last row has no
// key yet, so only its modifiers appear.
it.each<[SivoKeyCombo, { macos: string; windows: string; linux: string }]>([
  [chord("k", "shift", "mod"), { macos: "⇧⌘K", windows: "Ctrl Shift K", linux: "Ctrl Shift K" }],
  [chord("k", "mod", "ctrl"), { macos: "⌃⌘K", windows: "Ctrl K", linux: "Ctrl K" }],
  [
    chord("k", "rightAlt", "alt", "meta"),
    { macos: "⌥⌥ᴿ⌘K", windows: "Win Alt Altᴿ K", linux: "Super Alt Altᴿ K" }
  ],
  [chord("bracketleft"), { macos: "[", windows: "[", linux: "[" }],
  [chord("escape"), { macos: "⎋", windows: "Esc", linux: "Esc" }],
  [chord("numpad1"), { macos: "Num 1", windows: "Num 1", linux: "Num 1" }],
  [chord("ß"), { macos: "ß", windows: "ß", linux: "ß" }],
  [chord("", "ctrl", "alt"), { macos: "⌃⌥", windows: "Ctrl Alt", linux: "Ctrl Alt" }]
])("%j", (binding, { macos, windows, linux }) => {
  expect([
    formatSivoKeyCombo(binding, "macos"),
    formatSivoKeyCombo(binding, "windows"),
    formatSivoKeyCombo(binding, "linux")
  ]).toEqual([macos, windows, linux])
})

it("shows one part for a modifier held alone", () => {
  expect(sivoKeyComboParts({ type: "modifier", key: "rightCtrl" }, "windows")).toEqual(["Ctrlᴿ"])
})

/**
 * The first binding is expected as the primary one, the other two as aliases in the same order.
 */
const bindings = [chord("a", "mod"), chord("f2"), chord("b", "mod")]

// The second row has bindings and is still "unavailable", because availability is looked at before
// the keys.
it.each([
  [undefined, "unknown", null, []],
  [{ available: false, bindings }, "unavailable", null, []],
  [{ available: true, bindings: [] }, "unbound", null, []],
  [{ available: true, bindings }, "bound", "Ctrl A", ["F2", "Ctrl B"]]
])("%j is %s", (resolved, state, primary, aliases) => {
  expect(formatSivoKeybinding(resolved, "linux")).toEqual({ state, primary, aliases })
})
