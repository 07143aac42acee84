/*
 * Checks a command's shortcut on its way from the keymap through the layout to the label, and
 * which modifiers two browsers get for closing a tab. The keymaps are built by hand, so no
 * component is drawn.
 */
import { afterEach, expect, it, vi } from "vitest"
import {
  appCommands,
  type SivoKeyboardLayout,
  type SivoKeyCombo,
  type SivoPlatform
} from "#shared/desktop/keybindings/index.ts"
import { layoutOf } from "../../../../shared/desktop/keybindings/fixtures/keyboards.ts"
import { applySafariCloseTabFallback } from "../keymap/applySafariCloseTabFallback.ts"
import { NO_LAYOUT } from "../keymap/hostKeys.ts"
import { pendingKeymap, sivoResolvedKeymap } from "../keymap/SivoKeymapResolver.ts"
import { formatCommandShortcut } from "./formatCommandShortcut.ts"

const { closeTab } = appCommands
const keys = (key: string, ...modifiers: ("ctrl" | "alt" | "meta")[]): SivoKeyCombo => ({
  type: "chord",
  key,
  modifiers
})

/** Where the command to close a tab has these keys, or does not exist. */
function keymapWith(bindings: readonly SivoKeyCombo[] | null, platform: SivoPlatform = "linux") {
  // With null the id is missing and the command resolves as unavailable; an empty list keeps the
  // id, so the command is available but has no keys.
  return sivoResolvedKeymap({
    environment: "desktop",
    platform,
    bindings: bindings ? { [closeTab.id]: bindings } : {},
    suppressedDefaults: [],
    boundaryShadows: []
  })
}

// Labels are matched in part, so a row names just the fields it is about. Of two combos the first
// becomes `primary` and the second an alias.
it.each<[string, readonly SivoKeyCombo[] | null, SivoKeyboardLayout, object]>([
  [
    "its keys",
    [keys("1", "ctrl"), keys("w", "alt")],
    NO_LAYOUT,
    { primary: "Ctrl 1", aliases: ["Alt W"] }
  ],
  ["what its key types", [keys("1", "ctrl")], layoutOf("french"), { primary: "Ctrl &" }],
  ["a bracket as itself", [keys("[", "ctrl")], layoutOf("german"), { primary: "Ctrl [" }],
  ["nothing when it has none", [], NO_LAYOUT, { state: "unbound", primary: null }],
  ["nothing when it does not exist", null, NO_LAYOUT, { state: "unavailable", primary: null }]
])("calls a command's shortcut by %s", (_, bindings, layout, label) => {
  const keymap = keymapWith(bindings)
  expect(formatCommandShortcut({ keymap, layout }, closeTab)).toMatchObject(label)
})

it("knows no shortcuts before the keymap has come", () => {
  const sources = { keymap: pendingKeymap("linux"), layout: NO_LAYOUT }
  expect(formatCommandShortcut(sources, closeTab).state).toBe("unknown")
})

afterEach(() => vi.unstubAllGlobals())

// Both user agents contain "Safari/", but "Chrome" rules the second one out. So Meta, Alt and W
// turns into Ctrl, Alt and W in the first row and stays in the second.
it.each([
  { browser: "Version/18.1 Safari/605.1.15", modifiers: ["ctrl", "alt"] },
  { browser: "Chrome/156.0.0.0 Safari/537.36", modifiers: ["meta", "alt"] }
])("closes a tab with $modifiers in $browser", ({ browser, modifiers }) => {
  // Has to come before the fallback is applied, which reads the user agent right then and not when
  // a command is resolved.
  vi.stubGlobal("navigator", { userAgent: `Mozilla/5.0 (Macintosh) ${browser}` })
  const keymap = applySafariCloseTabFallback(keymapWith([keys("w", "meta", "alt")], "macos"))
  expect(keymap.resolve(closeTab)?.bindings).toMatchObject([{ modifiers }])
})
