/*
 * Checks the menu from two sides: the outline of everything it shows, and the command that a key
 * event in the page runs. The first test builds the menu from stubs and flattens it with
 * outlineOf. The second resolves a real keymap and passes it through menuKeys and findMenuKey,
 * without building a menu.
 */
import { expect, it } from "vitest"
import type { AppWindow, KeyInput, MenuEntry } from "#desktop-shell"
import {
  composeSivoKeybindings,
  resolveSivoKeymap,
  SHARED_COMMANDS
} from "#shared/desktop/keybindings/index.ts"
import { buildApplicationMenu } from "./buildApplicationMenu.ts"
import { createTroubleshootMenu } from "./createTroubleshootMenu.ts"
import { outlineOf } from "./fixtures/outlineOf.ts"
import { findMenuKey, menuKeys } from "./menuKeys.ts"
import type { WindowCommands } from "./windowCommands.ts"

/**
 * The functions do nothing, but the property names count: the second test makes its recording
 * commands from them.
 */
const windowCommands: WindowCommands = {
  openSettings: () => {},
  increaseFontSize: () => {},
  decreaseFontSize: () => {},
  resetFontSize: () => {},
  reload: () => {},
  forceReload: () => {},
  closeWindow: () => {}
}
const action = (label: string): MenuEntry => ({ type: "action", label, onClick: () => {} })

it("offers what there is, with the user's own keys", () => {
  const menu = buildApplicationMenu({
    isSignedIn: false,
    // One command alone has a key, so "Reload F5" is the one line of the outline that ends in a
    // key.
    getAccelerator: ({ id }) => (id === "reload" ? "F5" : undefined),
    fileItems: [action("New chat")],
    dictationItems: [action("Dictate")],
    settingsItem: action("Settings"),
    viewItems: [],
    windowCommands,
    runRendererCommand: () => {},
    links: { helpCenter: "https://help.test/", terms: null },
    openLink: () => {},
    troubleshootMenu: createTroubleshootMenu(
      { isPackaged: true },
      action("Export diagnostics"),
      () => null
    ),
    updateItems: [action("Check for updates")],
    debugSubmenus: [],
    aboutItem: action("About")
  })
  // Parentheses mark the two entries that are disabled because nobody is signed in. The empty view
  // items, the null terms link and the empty debug list leave neither a line nor a doubled
  // separator. Developer tools are absent because isPackaged is true.
  expect(outlineOf(menu)).toEqual([
    "File",
    "  New chat",
    "  -",
    "  Dictate",
    "  -",
    "  Settings",
    "  -",
    "  Quit",
    "Edit",
    "  Undo",
    "  Redo",
    "  -",
    "  Cut",
    "  Copy",
    "  Paste",
    "  Select all",
    "  -",
    "  (Find in page)",
    "View",
    "  Larger text",
    "  Smaller text",
    "  Normal text size",
    "  -",
    "  Reload F5",
    "  Reload without cache",
    "Help",
    "  (Keyboard shortcuts)",
    "  Help centre",
    "  -",
    "  Troubleshooting",
    "    Export diagnostics",
    "  -",
    "  Check for updates",
    "  -",
    "  About"
  ])
})

// The sign in press tells keydown (+) from keyup (-), and the part after the space is the key. So
// "+shift W" is a keydown of "W" with shift held. An undefined runs means that nothing may run.
it.each([
  { press: "+ =", code: "Equal", runs: "increaseFontSize" },
  { press: "+shift W", code: "KeyW", runs: "closeWindow" },
  { press: "+ m", code: "KeyM", runs: "minimize" },
  { press: "+ n", code: "KeyN", runs: undefined },
  { press: "- r", code: "KeyR", runs: undefined }
])("Ctrl and $code ($press) in a page without use for it: $runs", ({ press, code, runs }) => {
  const context = { environment: "desktop", platform: "linux" } as const
  const { keybindings } = composeSivoKeybindings(SHARED_COMMANDS)
  const keymap = resolveSivoKeymap(keybindings, {}, context)
  const ran: string[] = []
  // Makes an object whose functions note their own names, so ran[0] tells which one was called
  // first. It stays undefined when no key matched.
  const noting = (names: readonly string[]) =>
    Object.fromEntries(names.map((name) => [name, () => void ran.push(name)]))
  const commands = noting(Object.keys(windowCommands)) as unknown as WindowCommands
  const input: KeyInput = {
    type: press.startsWith("+") ? "keydown" : "keyup",
    key: press.split(" ")[1]!,
    code,
    ctrl: true,
    shift: press.includes("shift"),
    alt: false,
    meta: false,
    isRepeat: false
  }
  // Minimizing is a method of the window and not one of the window commands, so the stub window
  // has to note it itself.
  const window = noting(["minimize"]) as unknown as AppWindow
  // The false is what applicationMenu passes for a packaged app, and the empty map takes the place
  // of the keyboard layout.
  findMenuKey(menuKeys(keymap, commands, false), input, keymap, new Map())?.run(window)
  expect(ran[0]).toBe(runs)
})
