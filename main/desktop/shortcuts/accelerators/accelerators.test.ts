/*
 * Pins how shortcuts are split, written, read back and handed to the system and the portal.
 */
import { expect, it } from "vitest"
import type { SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import { acceleratorToBinding } from "./acceleratorToBinding.ts"
import { bindingToAccelerator } from "./bindingToAccelerator.ts"
import { splitAcceleratorParts } from "./splitAcceleratorParts.ts"
import { toGlobalShortcutAccelerator } from "./toGlobalShortcutAccelerator.ts"
import { toPortalTrigger } from "./toPortalTrigger.ts"

// A plus sign at the end is a key here, unlike in acceleratorToBinding, and blanks give no parts.
it.each([
  ["Ctrl + Shift+K", ["Ctrl", "Shift", "K"]],
  ["Ctrl++", ["Ctrl", "+"]],
  ["  ", []]
])("splits %j", (accelerator, parts) => {
  expect(splitAcceleratorParts(accelerator)).toEqual(parts)
})

it.each<[SivoKeyCombo, string]>([
  [{ type: "chord", key: "k", modifiers: ["ctrl", "rightAlt"] }, "Ctrl+RightAlt+K"],
  [{ type: "chord", key: "arrowup", modifiers: ["meta"] }, "Super+Up"],
  [{ type: "chord", key: "ß", modifiers: ["alt"] }, "Alt+ß"],
  [{ type: "chord", key: "", modifiers: ["ctrl", "alt"] }, "Ctrl+Alt+"],
  [{ type: "modifier", key: "fn" }, "Fn"]
])("writes %j as %s and reads it back", (binding, accelerator) => {
  expect(bindingToAccelerator(binding)).toBe(accelerator)
  // Reading back shows that nothing is lost: the right Alt keeps its side, Up becomes arrowup
  // again, and a chord may lack its key.
  expect(acceleratorToBinding(accelerator)).toEqual(binding)
})

// The first two have two keys each, the second one's being empty. The empty string is a single
// empty key without modifiers, which the schema turns down.
it.each(["Ctrl+A+B", "Ctrl++", ""])("reads no shortcut from %j", (accelerator) => {
  expect(acceleratorToBinding(accelerator)).toBeUndefined()
})

// Undefined means that no shortcut can be given. One side and its generic name merge into the
// generic one, and the portal gets signs by their hexadecimal code, such as 2c for the comma.
it.each([
  ["Ctrl+Alt+K", "Ctrl+Alt+K", "CTRL+ALT+k"],
  ["LeftCtrl+Ctrl+Space", "Ctrl+Space", "CTRL+space"],
  ["Super+,", "Super+,", "LOGO+U002c"],
  ["Shift+Ctrl++", "Shift+Ctrl++", "SHIFT+CTRL+U002b"],
  ["Fn+K", undefined, undefined],
  ["Ctrl+Alt", undefined, undefined],
  ["F5", undefined, undefined]
])("gives the system %s as %s, and the portal as %s", (accelerator, forShell, forPortal) => {
  expect(toGlobalShortcutAccelerator(accelerator)).toBe(forShell)
  expect(toPortalTrigger(accelerator)).toBe(forPortal)
})
