/*
 * Checks how key presses become recorded shortcuts, without a real keyboard or DOM. The first
 * table reads single presses with an empty layout and compares them as short texts. The second
 * closes the circle: what was recorded must match the same press when a command hears it, on
 * layouts other than the American one.
 */
import { expect, it } from "vitest"
import { matchSivoKeystroke, type SivoKeyboardLayout } from "#shared/desktop/keybindings/index.ts"
import { layoutOf } from "../../../../../shared/desktop/keybindings/fixtures/keyboards.ts"
import { recordedKeysFromKeyboardEvent } from "./recordedKeysFromKeyboardEvent.ts"

const noLayout: SivoKeyboardLayout = new Map()

/**
 * Makes just the event fields the reader uses. `held` is searched for names, so their order and
 * separator do not matter.
 */
function press(key: string, code: string, held = "", repeat = false) {
  return {
    key,
    code,
    repeat,
    ctrlKey: held.includes("ctrl"),
    altKey: held.includes("alt"),
    shiftKey: held.includes("shift"),
    metaKey: held.includes("meta")
  }
}

// Modifiers come out in a fixed order: "meta alt ctrl" held with K reads "ctrl alt meta k".
it.each([
  ["a letter", press("K", "KeyK", "meta alt ctrl"), "ctrl alt meta k"],
  ["the space bar", press(" ", "Space", "ctrl"), "ctrl space"],
  ["a named key", press("Enter", "NumpadEnter", "alt"), "alt numpadenter"],
  ["Shift with a letter", press("K", "KeyK", "ctrl shift"), "ctrl shift k"],
  ["Shift that only types the sign", press("?", "Slash", "ctrl shift"), "ctrl ?"],
  ["a digit key that types nothing yet", press("Dead", "Digit6", "ctrl"), "ctrl 6"],
  ["a dead key", press("Dead", "KeyE", "alt"), "unsupported"],
  ["a modifier", press("Control", "ControlLeft", "ctrl"), "waits"],
  ["a key that is held", press("k", "KeyK", "ctrl", true), "waits"]
])("reads %s", (_, event, expected) => {
  expect(described(recordedKeysFromKeyboardEvent(event, noLayout))).toBe(expected)
})

it.each([
  ["french", press("&", "Digit1", "ctrl")],
  ["german", press("ü", "BracketLeft", "ctrl")],
  ["ukrainian", press("л", "KeyK", "ctrl")]
] as const)("records what the command then hears on a %s keyboard", (name, event) => {
  const layout = layoutOf(name)
  const recorded = recordedKeysFromKeyboardEvent(event, layout)
  const { key, code } = event
  // Must describe the same press as the rows above, where only Ctrl is held.
  const keystroke = { key, code, meta: false, ctrl: true, alt: false, shift: false }
  const binding = recorded && "binding" in recorded ? recorded.binding : null
  expect(binding && matchSivoKeystroke(binding, keystroke, "linux", layout)).toBe(true)
})

/**
 * Folds a result into one word or a key text: null is "waits", and whatever is not a chord binding
 * is "unsupported".
 */
function described(recorded: ReturnType<typeof recordedKeysFromKeyboardEvent>): string {
  if (!recorded) return "waits"
  if (!("binding" in recorded) || recorded.binding.type !== "chord") return "unsupported"
  return [...recorded.binding.modifiers, recorded.binding.key].join(" ")
}
