/*
 * Checks the matching of key presses, first with a whole keymap on simulated keyboards, then with
 * single hand-written keystrokes. For each platform the shared default commands are resolved once,
 * and each simulated press comes in two forms, as a window and as a page report it; both must lead
 * to the same commands. The single cases run as Linux and set the layout themselves, to reach the
 * rules for places, brackets and missing layouts.
 */
import { describe, expect, it } from "vitest"
import { composeSivoKeybindings, SHARED_COMMANDS } from "./catalogue/composeKeybindings.ts"
import { layoutOf, press, type Keyboard } from "./fixtures/keyboards.ts"
import { chord, type SivoKeyCombo } from "./keyCombo.ts"
import { resolveSivoKeymap } from "./keymap.ts"
import { matchSivoKeystroke, type SivoKeystroke } from "./matchKeystroke.ts"
import { SIVO_KEYBINDING_PLATFORMS } from "./modifiers.ts"

describe.each(SIVO_KEYBINDING_PLATFORMS)("on %s, main process and pages agree that", (platform) => {
  // Commands of a boundary are left out because matching knows nothing of regions: their keys
  // would show up beside those of the commands that work everywhere.
  const { keybindings } = composeSivoKeybindings(
    SHARED_COMMANDS.filter(({ boundary }) => !boundary)
  )
  const keymap = resolveSivoKeymap(keybindings, {}, { environment: "desktop", platform })

  // Codes name places on a US keyboard. The French "Digit1" types "&" but still goes to session 1,
  // since digits stay on their place, while letters go by what is typed: the French "KeyZ" types
  // "w". The Ukrainian "KeyK" types no Latin letter and counts as the K at its place. Ids are
  // expected in the order of the keymap.
  it.each<[Keyboard, string, string[]]>([
    ["us", "mod KeyK", ["commandPalette"]],
    ["us", "mod Slash", ["keyboardShortcuts"]],
    ["us", "mod+shift Equal", ["increaseFontSize"]],
    ["us", "mod Digit1", ["goToSession1"]],
    ["us", "mod+shift Digit1", ["goToWork"]],
    ["us", "mod+alt KeyK", []],
    ["german", "mod KeyY", []],
    ["german", "mod BracketRight", ["increaseFontSize"]],
    ["german", "mod+shift Digit7", ["keyboardShortcuts"]],
    ["german", "mod+shift Digit1", ["goToWork"]],
    ["french", "mod KeyZ", ["closeTab"]],
    ["french", "mod KeyM", ["openSettings"]],
    ["french", "mod+shift Period", ["keyboardShortcuts"]],
    ["french", "mod Digit1", ["goToSession1"]],
    ["french", "mod+shift Digit2", ["goToCode"]],
    // This key types "-". The page asks the command that goes by the place first.
    ["french", "mod Digit6", ["goToSession6", "decreaseFontSize"]],
    ["ukrainian", "mod KeyK", ["commandPalette"]],
    ["ukrainian", "mod+shift KeyT", ["reopenClosedTab"]]
  ])("%s %s is %j", (keyboard, keys, commandIds) => {
    const pressed = press(keyboard, keys, platform)
    const commandsOf = (keystroke: SivoKeystroke) =>
      Object.keys(keymap.bindings).filter((id) =>
        keymap.bindings[id]?.some((binding) =>
          matchSivoKeystroke(binding, keystroke, platform, layoutOf(keyboard))
        )
      )
    expect(commandsOf(pressed.inWindow)).toEqual(commandIds)
    expect(commandsOf(pressed.inPage)).toEqual(commandIds)
  })

  // With Alt the reported character may be a special one, so the letter is taken from the layout:
  // the French M is on "Semicolon". On the Ukrainian keyboard the layout gives a Cyrillic letter,
  // and the Latin one at the place is used instead.
  it.each<[Keyboard, string]>([
    ["us", "KeyM"],
    ["german", "KeyM"],
    ["french", "Semicolon"],
    ["ukrainian", "KeyM"]
  ])("%s %s with Alt is M", (keyboard, code) => {
    const { inWindow, inPage } = press(keyboard, `mod+alt ${code}`, platform)
    for (const keystroke of [inWindow, inPage]) {
      expect(
        matchSivoKeystroke(chord("m", "mod", "alt"), keystroke, platform, layoutOf(keyboard))
      ).toBe(true)
    }
  })
})

/**
 * Each row overrides only what it is about; all else counts as not pressed.
 */
const released = { key: "", code: "", meta: false, ctrl: false, alt: false, shift: false }
/**
 * This layout moves the position of "`" to "quote", so a press of "Backquote" no longer matches.
 */
const graveOnQuote = new Map([["Quote", "`"]])
/**
 * A layout that is known but has no brackets. They then go by the typed character, whereas without
 * a layout they go by their US places.
 */
const noBrackets = new Map([["KeyA", "a"]])

it.each<
  [string, SivoKeyCombo, Partial<SivoKeystroke>, ReadonlyMap<string, string> | undefined, boolean]
>([
  [
    "a modifier alone",
    { type: "modifier", key: "alt" },
    { key: "Alt", alt: true },
    undefined,
    false
  ],
  ["modifiers held alone", chord("", "ctrl", "alt"), { ctrl: true, alt: true }, undefined, false],
  ["Fn", chord("k", "fn"), { key: "k", code: "KeyK" }, undefined, false],
  [
    "a side of a modifier",
    chord("k", "leftCtrl"),
    { key: "k", code: "KeyK", ctrl: true },
    undefined,
    true
  ],
  [
    "a missing modifier",
    chord("k", "mod", "shift"),
    { key: "k", code: "KeyK", ctrl: true },
    undefined,
    false
  ],
  [
    "another modifier",
    chord("k", "mod"),
    { key: "K", code: "KeyK", ctrl: true, shift: true },
    undefined,
    false
  ],
  ["the space bar", chord("space"), { key: " ", code: "Space" }, undefined, true],
  [
    "a letter of another script",
    chord("к", "ctrl"),
    { key: "К", code: "KeyR", ctrl: true },
    undefined,
    true
  ],
  ["a named place", chord("numpadadd"), { key: "+", code: "NumpadAdd" }, undefined, true],
  ["a digit of the keypad", chord("1"), { key: "1", code: "Numpad1" }, undefined, false],
  [
    "a grave accent where the layout has it",
    chord("`"),
    { key: "`", code: "Quote" },
    graveOnQuote,
    true
  ],
  [
    "a grave accent at its old place",
    chord("`"),
    { key: "x", code: "Backquote" },
    graveOnQuote,
    false
  ],
  ["a grave accent without a layout", chord("`"), { key: "²", code: "Backquote" }, new Map(), true],
  ["a bracket that no key types alone", chord("["), { key: "[", code: "Digit8" }, noBrackets, true],
  ["the place of such a bracket", chord("["), { key: "ü", code: "BracketLeft" }, noBrackets, false],
  ["a bracket without a layout", chord("["), { key: "ü", code: "BracketLeft" }, undefined, true]
])("%s", (_, binding, keystroke, layout, matches) => {
  expect(matchSivoKeystroke(binding, { ...released, ...keystroke }, "linux", layout)).toBe(matches)
})
