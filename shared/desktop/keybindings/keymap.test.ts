/*
 * Checks how default keys and the user's preferences become the keys in force, and which
 * preferences are refused. Small catalogues of made-up commands go through the same composing,
 * resolving and validating functions that the program exports. The first cases resolve one command
 * alone, the next ones let commands compete for the same keys, and the last ones read the issues
 * or the accepted assignments of the policy. No state is shared between cases except constant
 * commands and contexts.
 */
import { describe, expect, it } from "vitest"
import { composeSivoKeybindings } from "./catalogue/composeKeybindings.ts"
import {
  defineSivoKeybinding,
  defineSivoKeybindingBoundary,
  DESKTOP_AND_WEB,
  DESKTOP_ONLY,
  type SivoKeybinding
} from "./keybinding.ts"
import { chord, type SivoKeyCombo } from "./keyCombo.ts"
import { resolveSivoKeymap, validateSivoKeybindingPolicy } from "./keymap.ts"
import { resolveSivoKeybinding, type SivoShortcutPreference } from "./resolveKeybinding.ts"

const terminal = defineSivoKeybindingBoundary({
  id: "terminal",
  label: "terminal",
  keys: { type: "opaque", allowedCommands: [] }
})
const onDesktop = { environment: "desktop", platform: "linux" } as const
const onWeb = { environment: "web", platform: "linux" } as const

/**
 * `more` is spread last, so it can replace any field. When it brings its own `defaults`, the
 * `bindings` argument has no effect.
 */
function aCommand(id: string, bindings: SivoKeyCombo[], more: Partial<SivoKeybinding> = {}) {
  return defineSivoKeybinding({
    id,
    label: id,
    category: "actions",
    scope: "application",
    availability: DESKTOP_AND_WEB,
    defaults: { bindings },
    ...more
  })
}

function catalogue(...commands: SivoKeybinding[]) {
  return composeSivoKeybindings(commands).keybindings
}

const custom = (...bindings: SivoKeyCombo[]): SivoShortcutPreference => ({
  state: "custom",
  bindings
})

describe("resolving one command", () => {
  // Each source of defaults has its own letter, so the result shows which one won: K in general, W
  // on Windows, B in the browser.
  const command = aCommand("a", [], {
    defaults: {
      bindings: [chord("k", "mod", "ctrl")],
      platforms: { windows: [chord("w", "mod")] },
      environments: { web: { bindings: [chord("b", "mod")] } }
    }
  })

  // "mod" comes back as "ctrl" on Linux and Windows and as "meta" on macOS. Mod+Ctrl+K therefore
  // shrinks to Ctrl+K on Linux but keeps two modifiers on a Mac. The browser default wins even
  // over the one for Windows, and in the last row also over the user's custom keys, which do not
  // apply on the web.
  it.each([
    { context: onDesktop, bindings: [chord("k", "ctrl")] },
    { context: { ...onDesktop, platform: "macos" }, bindings: [chord("k", "meta", "ctrl")] },
    { context: { ...onDesktop, platform: "windows" }, bindings: [chord("w", "ctrl")] },
    { context: { ...onWeb, platform: "windows" }, bindings: [chord("b", "ctrl")] },
    { context: onDesktop, preference: { state: "unbound" }, bindings: [] },
    { context: onDesktop, preference: custom(chord("x", "mod")), bindings: [chord("x", "ctrl")] },
    { context: onWeb, preference: custom(chord("x", "mod")), bindings: [chord("b", "ctrl")] }
  ] as const)("$context with $preference", ({ context, bindings, ...given }) => {
    // Only some rows have a `preference`, so the property has to be narrowed with `in` before it
    // can be read.
    const preference = "preference" in given ? given.preference : undefined
    expect(resolveSivoKeybinding(command, context, preference)).toEqual({
      available: true,
      bindings
    })
  })

  // An unbound command is still available and has an empty list. One that does not exist in the
  // environment is unavailable, and the keymap has no entry for it at all.
  it("knows no keys where the command does not exist", () => {
    const local = aCommand("a", [chord("k", "mod")], { availability: DESKTOP_ONLY })
    expect(resolveSivoKeybinding(local, onWeb)).toEqual({ available: false, bindings: [] })
    expect(resolveSivoKeymap(catalogue(local), {}, onWeb).bindings).toEqual({})
  })
})

// The user moves "b" from Alt+C to Alt+B, which is the second default of "a". So "a" keeps Alt+A
// only, and the lost default is reported with its index 1 and the command that took it. "off"
// stays in the keymap with an empty list because it still exists.
it("gives a default's keys to the command that the user chose them for", () => {
  const commands = catalogue(
    aCommand("a", [chord("a", "alt"), chord("b", "alt")]),
    aCommand("b", [chord("c", "alt")]),
    aCommand("off", [chord("d", "alt")])
  )
  const preferences = { b: custom(chord("b", "alt")), off: { state: "unbound" } } as const
  expect(resolveSivoKeymap(commands, preferences, onDesktop)).toEqual({
    ...onDesktop,
    bindings: { a: [chord("a", "alt")], b: [chord("b", "alt")], off: [] },
    suppressedDefaults: [
      {
        assignment: {
          commandId: "a",
          bindingIndex: 1,
          binding: chord("b", "alt"),
          source: "inherited"
        },
        takenBy: ["b"]
      }
    ],
    boundaryShadows: []
  })
})

it("lists keys that mean something else inside a boundary, but not those of global commands", () => {
  const commands = catalogue(
    aCommand("outside", [chord("k", "mod")]),
    aCommand("inside", [chord("k", "mod")], { boundary: terminal }),
    aCommand("global", [chord("g", "mod")], { scope: "global" }),
    aCommand("alsoInside", [chord("j", "mod")], { boundary: terminal })
  )
  // The entry pairs the outer command's assignment with the region and the command that has Mod+K
  // there. The array must have exactly this length, so Mod+G and Mod+J may add nothing.
  expect(resolveSivoKeymap(commands, {}, onDesktop).boundaryShadows).toMatchObject([
    { assignment: { commandId: "outside" }, boundary: terminal, commandId: "inside" }
  ])
})

describe("checking preferences", () => {
  const commands = catalogue(
    aCommand("a", [chord("a", "alt")]),
    aCommand("b", [chord("b", "alt")]),
    aCommand("menu", [chord("m")], { boundary: terminal }),
    aCommand("global", [chord("g", "mod", "alt")], { scope: "global" })
  )

  // Each row must raise exactly one issue. The untouched commands stay in force with their
  // defaults, such as bare M and Ctrl+Alt+G, and must not raise another, although a custom
  // Ctrl+Alt+Q for the global command is refused.
  it.each([
    ["the same keys twice", { a: custom(chord("x", "alt"), chord("x", "alt")) }, "duplicate-alias"],
    [
      "the same keys for two commands",
      { a: custom(chord("x", "alt")), b: custom(chord("x", "alt")) },
      "command-conflict"
    ],
    [
      "the keys of a global command",
      { global: custom(chord("x", "alt")), menu: custom(chord("x", "alt")) },
      "command-conflict"
    ],
    ["a key that people type with", { a: custom(chord("x", "shift")) }, "modifierRequired"],
    ["Shift on a sign", { a: custom(chord("/", "mod", "shift")) }, "shiftIgnored"],
    ["AltGr for a global command", { global: custom(chord("q", "mod", "alt")) }, "altGraph"],
    [
      "copying",
      { a: custom(chord("c", "mod")) },
      { _tag: "Reserved", action: "copy", binding: chord("c", "ctrl") }
    ]
  ])("refuses %s", (_, preferences, reason) => {
    // On Windows AltGr arrives as Ctrl+Alt, which the AltGr row relies on.
    const policy = validateSivoKeybindingPolicy(commands, preferences, {
      ...onDesktop,
      platform: "windows"
    })
    const issues = policy.valid ? [] : policy.issues
    // An issue without a `reason` is compared by its `type`.
    expect(issues.map((issue) => ("reason" in issue ? issue.reason : issue.type))).toEqual([reason])
  })

  // F5 needs no modifier, and bare X is fine for "menu", whose default is a bare M too. Alt+A is
  // the default of "a", yet counts as "custom" because it comes from the preference. Assignments
  // keep the order of the catalogue, and `bindingIndex` counts within one command.
  it("accepts bare keys where the command has them, function keys and its own defaults", () => {
    const preferences = { a: custom(chord("f5"), chord("a", "alt")), menu: custom(chord("x")) }
    expect(validateSivoKeybindingPolicy(commands, preferences, onDesktop)).toMatchObject({
      valid: true,
      assignments: [
        { commandId: "a", bindingIndex: 0, source: "custom" },
        { commandId: "a", bindingIndex: 1, source: "custom" },
        { commandId: "b", source: "inherited" },
        { commandId: "menu", source: "custom" },
        { commandId: "global", source: "inherited" }
      ]
    })
  })
})
