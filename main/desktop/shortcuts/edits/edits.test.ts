/*
 * Checks the plain functions behind shortcut edits, without the keymap service. Three small
 * commands serve all tests: two that belong to the app and one global. Tables written in short key
 * text are turned into key combos and run through storing, reassigning, refusing and naming an
 * edit. The last test covers the properties of the analytics event.
 */
import { describe, expect, it } from "vitest"
import {
  composeSivoKeybindings,
  defineSivoKeybinding,
  type ShortcutRejectionReason,
  type SivoKeybinding,
  type SivoKeyCombo
} from "#shared/desktop/keybindings/index.ts"
import type { StoredPreferences } from "../keymap/DesktopKeymap.ts"
import {
  applyShortcutEdit,
  applyShortcutReassignment,
  type ShortcutEdit
} from "./applyShortcutEdit.ts"
import { setBindingsAction } from "./editReport.ts"
import { findRejection } from "./findRejection.ts"
import { shortcutEditProperties } from "./shortcutEditProperties.ts"

/** Keys like "ctrl+alt+k", or a modifier alone like "rightCtrl+". */
function keys(text: string): SivoKeyCombo {
  // Reversed, "ctrl+alt+k" starts with its key "k", and the modifiers are turned round again
  // below. "rightCtrl+" starts with an empty text, which marks a modifier alone.
  const [key, ...modifiers] = text.split("+").toReversed() as [string, ...("ctrl" | "alt")[]]
  return key === "" && modifiers[0]
    ? { type: "modifier", key: modifiers[0] }
    : { type: "chord", key, modifiers: modifiers.toReversed() }
}

/**
 * The filter makes an empty text an empty list. Without it, "" would become one chord with an
 * empty key.
 */
const list = (text: string) => text.split(" ").filter(Boolean).map(keys)
const custom = (text: string) => ({ state: "custom", bindings: list(text) }) as const
/**
 * With an empty text this still stores a list, unlike { state: "unbound" } alone. The expected
 * values below keep the two forms apart.
 */
const off = (text: string) => ({ state: "unbound", bindings: list(text) }) as const

function aCommand(id: string, defaults: string, scope: SivoKeybinding["scope"] = "application") {
  return defineSivoKeybinding({
    id,
    label: id,
    category: "actions",
    scope,
    availability: [{ environment: "desktop", platforms: ["linux", "windows"] }],
    defaults: { bindings: list(defaults) }
  })
}

/**
 * Both platforms are listed as available for these commands, so the Linux and the Windows context
 * can share them.
 */
const { keybindings: commands } = composeSivoKeybindings([
  aCommand("a", "ctrl+1 ctrl+2"),
  aCommand("b", "ctrl+3"),
  aCommand("everywhere", "ctrl+alt+4", "global")
])
const linux = { commands, platform: "linux" } as const
const windows = { commands, platform: "windows" } as const

const set = (text: string): ShortcutEdit => ({ type: "set", bindings: list(text) })
/**
 * The edits are picked out of an array, so their types may include undefined. This is why the rows
 * assert them with "!".
 */
const [enable, disable] = [true, false].map((enabled) => ({ type: "enable", enabled }) as const)

// Each row is applied to command "a", whose defaults are ctrl+1 and ctrl+2. The reset row also
// shows that the entry of "b" is left alone.
it.each<[string, StoredPreferences, ShortcutEdit, StoredPreferences]>([
  ["other keys", {}, set("ctrl+5"), { a: custom("ctrl+5") }],
  ["the defaults", { a: custom("ctrl+5") }, set("ctrl+1 ctrl+2"), {}],
  ["no keys", { a: custom("ctrl+5") }, set(""), { a: { state: "unbound" } }],
  ["a reset", { a: custom("ctrl+5"), b: off("") }, { type: "reset" }, { b: off("") }],
  ["off, with own keys", { a: custom("ctrl+5") }, disable!, { a: off("ctrl+5") }],
  ["on again, with own keys", { a: off("ctrl+5") }, enable!, { a: custom("ctrl+5") }],
  ["off, with the defaults", {}, disable!, { a: { state: "unbound" } }],
  ["on again, with the defaults", { a: { state: "unbound" } }, enable!, {}]
])("stores %s", (_, before, edit, after) => {
  expect(applyShortcutEdit(before, { commandId: "a", edit }, linux)).toEqual(after)
})

// The text names the giver and the key, and the other one of "a" and "b" is the taker. In the
// third row "b" is left with ctrl+3, its default, so its entry disappears instead of staying
// custom.
it.each<[string, StoredPreferences, string, StoredPreferences]>([
  ["its only keys", {}, "b ctrl+3", { a: custom("ctrl+3"), b: { state: "unbound" } }],
  ["one of two", {}, "a ctrl+2", { b: custom("ctrl+2"), a: custom("ctrl+1") }],
  ["the added ones", { b: custom("ctrl+3 ctrl+6") }, "b ctrl+6", { a: custom("ctrl+6") }],
  ["keys of nobody", {}, "gone ctrl+6", { a: custom("ctrl+6") }]
])("takes from another command %s", (_, before, text, after) => {
  const [from = "", binding = ""] = text.split(" ")
  // The new list replaces all keys of the taker: "a" loses ctrl+1 and ctrl+2 when it takes ctrl+3.
  const reassignment = {
    commandId: from === "a" ? "b" : "a",
    bindings: [keys(binding)],
    from: { commandId: from, binding: keys(binding) }
  }
  expect(applyShortcutReassignment(before, reassignment, linux)).toEqual(after)
})

describe("refuses", () => {
  const taken = (commandId: string, binding: string): ShortcutRejectionReason => ({
    _tag: "Taken",
    commandId,
    binding: keys(binding),
    reassignable: true
  })

  // Rows whose name begins with "not:" expect no refusal. When "b" asks for ctrl+3 while "a" has
  // it, the edit equals the defaults of "b" and leaves no entry, but it is still checked because
  // it is a "set".
  it.each<[string, string, StoredPreferences, string, ShortcutRejectionReason | undefined]>([
    ["the default of another command", "a", {}, "ctrl+3", taken("b", "ctrl+3")],
    ["what another has chosen", "a", { b: custom("ctrl+6") }, "ctrl+6", taken("b", "ctrl+6")],
    [
      "a default that another has taken",
      "b",
      { a: custom("ctrl+3") },
      "ctrl+3",
      taken("a", "ctrl+3")
    ],
    ["keys of a global command", "a", {}, "ctrl+alt+4", taken("everywhere", "ctrl+alt+4")],
    ["the same keys twice", "a", {}, "ctrl+5 ctrl+5", "inUse"],
    ["a key that people type with", "a", {}, "x", "modifierRequired"],
    [
      "keys that copy",
      "a",
      {},
      "ctrl+c",
      { _tag: "Reserved", action: "copy", binding: keys("ctrl+c") }
    ],
    [
      "global keys that the system has",
      "everywhere",
      {},
      "alt+tab",
      { _tag: "ReservedBySystem", shortcut: "appSwitcher", binding: keys("alt+tab") }
    ],
    ["a modifier alone", "everywhere", {}, "rightCtrl+", "notSaved"],
    ["not: keys of the system for the app alone", "a", {}, "alt+tab", undefined],
    [
      "not: such keys from before",
      "everywhere",
      { everywhere: off("alt+tab") },
      "alt+tab",
      undefined
    ],
    ["not: own keys in another order", "a", {}, "ctrl+2 ctrl+1", undefined]
  ])("%s", (_, commandId, previous, bindings, reason) => {
    const edit = { commandId, edit: set(bindings) }
    // The next preferences come from the real edit function, so the check sees the same pair of
    // maps that the service would give it.
    const next = applyShortcutEdit(previous, edit, linux)
    expect(findRejection({ previous, next }, edit, linux)).toEqual(reason)
  })

  it("no modifier alone where somebody watches for it", () => {
    // The same keys are refused as "notSaved" on Linux in the table above. Here only the platform
    // differs.
    const edit = { commandId: "everywhere", edit: set("rightCtrl+") }
    const next = applyShortcutEdit({}, edit, windows)
    expect(findRejection({ previous: {}, next }, edit, windows)).toBeUndefined()
  })
})

// The second row shows that the order of modifiers within one combo does not matter, and the third
// that the order of the combos does.
it.each([
  ["ctrl+a alt+b", "ctrl+a alt+b", undefined],
  ["ctrl+alt+a", "alt+ctrl+a", undefined],
  ["ctrl+a alt+b", "alt+b ctrl+a", "make_primary"],
  ["ctrl+a alt+b", "ctrl+a alt+c", "change"],
  ["ctrl+a", "ctrl+a alt+b", "add"],
  ["ctrl+a alt+b", "alt+b", "remove"],
  ["ctrl+a", "", "remove"],
  ["ctrl+a alt+b", "", "remove_all"],
  ["", "", undefined]
])("calls %j to %j: %s", (previous, next, action) => {
  expect(setBindingsAction(list(previous), list(next), "linux")).toBe(action)
})

it("reports how an edit ended", () => {
  const command = commands.get("a")!
  const report = { action: "add", command, bindingCount: 3 } as const
  const subject = { action: "add", command_id: "a", scope: "application" }
  expect(shortcutEditProperties(report, {})).toEqual({
    ...subject,
    binding_count: 3,
    status: "success"
  })
  // A refused edit carries no binding count, and "altGraph" goes out under the same name as
  // "inUse".
  expect(shortcutEditProperties(report, { reason: "altGraph" })).toEqual({
    ...subject,
    status: "error",
    error_type: "in_use"
  })
})
