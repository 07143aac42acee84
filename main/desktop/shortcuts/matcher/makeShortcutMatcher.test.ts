/*
 * Plays key events into a real matcher and compares what it publishes, in order, with what is
 * expected. `hear` registers one binding for the command "talk" and turns a string of keys into
 * calls of `handleKeyEvent`. The layout tests use the same keyboards to check the lookups between
 * key names, places and labels.
 */
import { describe, expect, it, vi } from "vitest"
import type { SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import {
  layoutOf,
  type Keyboard
} from "../../../../shared/desktop/keybindings/fixtures/keyboards.ts"
import { findDomCode, getDomCodeForLabel, getKeyLabelForKeyName } from "./layoutKeys.ts"
import { makeShortcutMatcher } from "./makeShortcutMatcher.ts"
import { toNativeLayout } from "./nativeLayout.ts"
import { toInternalShortcut } from "./toInternalShortcut.ts"

const modifier = (key: "rightAlt" | "alt" | "fn"): SivoKeyCombo => ({ type: "modifier", key })
const chord = (key: string, ...modifiers: ("ctrl" | "alt" | "shift")[]): SivoKeyCombo => ({
  type: "chord",
  key,
  modifiers
})

/** What the matcher tells of keys like "+A -A", pressed and released. */
function hear(
  binding: SivoKeyCombo,
  keys: string,
  { keyboard = "us", isRecording = false }: { keyboard?: Keyboard; isRecording?: boolean } = {}
) {
  const heard: string[] = []
  // The binding and the pressed keys must be read with the same layout, or their labels would not
  // meet.
  const layout = layoutOf(keyboard)
  const matcher = makeShortcutMatcher({
    layout: () => toNativeLayout(layout),
    publish: ({ _tag, id }) => heard.push(`${_tag} ${id}`)
  })
  matcher.setShortcuts("talk", [toInternalShortcut(binding, layout)])
  for (const key of keys.split(", ")) {
    // A key marked "?" goes down like one marked "+", but with recording on if the test asks for
    // it.
    matcher.setRecording(isRecording && key.startsWith("?"))
    const name = key.slice(1)
    matcher.handleKeyEvent({ name, state: key.startsWith("-") ? "UP" : "DOWN" })
  }
  return heard
}

const [pressed, released, interrupted] = ["Pressed talk", "Released talk", "Interrupted talk"]

// A interrupts right Alt and ends its hold, yet "Released" still follows, because a key that goes
// up is then compared with the registered shortcuts. For "alt" of either side, the second Alt key
// interrupts nothing, and its release ends the shortcut while the left one is down. Both Ctrl keys
// and Alt count as two kinds of modifier, so they fit Ctrl+Alt+K; the second K is a repeat and
// starts nothing.
it.each([
  [modifier("rightAlt"), "+RIGHT ALT, -RIGHT ALT", [pressed, released]],
  [modifier("rightAlt"), "+LEFT ALT", []],
  [modifier("rightAlt"), "+RIGHT ALT, +A, -A, -RIGHT ALT", [pressed, interrupted, released]],
  [modifier("rightAlt"), "+A, +RIGHT ALT", []],
  [modifier("rightAlt"), "+RIGHT ALT, +UNKNOWN", [pressed, interrupted]],
  [modifier("rightAlt"), "+RIGHT ALT, +MOUSE LEFT", [pressed]],
  [modifier("rightAlt"), "+RIGHT ALT, +RIGHT ALT", [pressed]],
  [modifier("alt"), "+LEFT ALT, +RIGHT ALT, -RIGHT ALT", [pressed, released]],
  [modifier("alt"), "+LEFT ALT, +LEFT SHIFT", [pressed, interrupted]],
  [chord("k", "ctrl", "alt"), "+LEFT CTRL, +RIGHT CTRL, +LEFT ALT, +K, +K", [pressed]],
  [chord("k", "ctrl"), "+LEFT CTRL, +LEFT SHIFT, +K", []],
  [chord("", "ctrl", "alt"), "+LEFT CTRL, +LEFT ALT", [pressed]],
  [chord("space", "ctrl"), "+RIGHT CTRL, +SPACE", [pressed]]
])("hears %j in %s", (binding, keys, events) => {
  expect(hear(binding, keys)).toEqual(events)
})

it("lets a held shortcut be while keys are recorded", () => {
  // Outside of recording, the unknown key would interrupt Fn.
  expect(hear(modifier("fn"), "+FN, ?UNKNOWN, ?A", { isRecording: true })).toEqual([pressed])
})

// A letter is sought by what the key types, so German "z" is on the key that the listener calls
// "Y". Digits and brackets go by place: French "1" stays on "1".
it.each<[Keyboard, SivoKeyCombo, string]>([
  ["german", chord("z", "ctrl"), "Y"],
  ["french", chord("a", "ctrl"), "Q"],
  ["french", chord("1", "ctrl"), "1"],
  ["french", chord("bracketleft", "ctrl"), "BRACKET LEFT"],
  ["ukrainian", chord("k", "ctrl"), "K"]
])("%s: %j is on the key %s", (keyboard, binding, key) => {
  expect(hear(binding, `+LEFT CTRL, +${key}`, { keyboard })).toEqual([pressed])
})

describe("on a keyboard layout", () => {
  const german = toNativeLayout(layoutOf("german"))

  it("finds a key by its place, and on Windows by its virtual key", () => {
    expect(findDomCode("Y", german)).toBe("KeyY")
    // The platform is read at each lookup, so the stub works for functions that are already
    // imported.
    vi.stubGlobal("process", { ...process, platform: "win32" })
    expect(findDomCode("Y", german)).toBe("KeyZ")
    vi.unstubAllGlobals()
  })

  it("labels a key with its capital, and a dead key with its place", () => {
    expect(getKeyLabelForKeyName("Y", german)).toBe("Z")
    expect(getKeyLabelForKeyName("EQUAL", german)).toBe("Equal")
    expect(getDomCodeForLabel("ö", german)).toBe("Semicolon")
  })
})
