/*
 * Checks which of a command's bindings a menu shows, and in what form.
 */
import { expect, it } from "vitest"
import type { SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import { chooseMenuAccelerator } from "./getMenuAccelerator.ts"

const chord = (key: string, ...modifiers: string[]) =>
  ({ type: "chord", key, modifiers }) as SivoKeyCombo

// Left Ctrl+K is shown as "Ctrl+K" when nothing better is there. Alt+Shift+Up wins over it though
// it comes second, because none of its modifiers has a side. Chords with Fn and modifiers alone
// drop out before the choice.
it.each([
  { when: "the command has no keys", bindings: [], shown: undefined },
  { when: "the key is a sign", bindings: [chord("+", "ctrl")], shown: "Ctrl++" },
  {
    when: "only one of two modifiers is meant",
    bindings: [chord("k", "leftCtrl")],
    shown: "Ctrl+K"
  },
  {
    when: "other keys say all that is meant",
    bindings: [chord("k", "leftCtrl"), chord("arrowup", "alt", "shift")],
    shown: "Alt+Shift+Up"
  },
  {
    when: "no menu can show the keys",
    bindings: [chord("k", "fn"), { type: "modifier", key: "rightAlt" } as const],
    shown: undefined
  }
])("a menu shows $shown when $when", ({ bindings, shown }) => {
  expect(chooseMenuAccelerator(bindings)).toBe(shown)
})
