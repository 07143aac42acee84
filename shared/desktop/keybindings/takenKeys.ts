/*
 * Tells whether a key combination already belongs to a common action or to the operating system.
 * Two tables hold the keys by platform, and both lookups compare through the same overlap check,
 * so that keys written in another way are still found. A lookup walks its list of names in order
 * and gives the first that matches, or undefined.
 */
import { chord, type SivoKeyCombo } from "./keyCombo.ts"
import type { SivoPlatform } from "./modifiers.ts"
import { sivoKeyCombosOverlap } from "./overlap.ts"
import {
  SIVO_RESERVED_ACTIONS,
  SIVO_SYSTEM_KEYBINDINGS,
  type SivoReservedAction,
  type SivoSystemKeybinding
} from "./takenKeyNames.ts"

/**
 * A platform that is left out has no keys for that name.
 */
type KeysOnPlatforms = Readonly<Partial<Record<SivoPlatform, readonly SivoKeyCombo[]>>>

/**
 * Where `macos` follows the spread it replaces the shared list and does not add to it. Redo on
 * macOS is thus only Meta, Shift and "z", while Ctrl and "y" also count on Windows and Linux.
 */
const RESERVED_KEYS: Readonly<Record<SivoReservedAction, KeysOnPlatforms>> = {
  copy: everywhere(chord("c", "mod")),
  cut: everywhere(chord("x", "mod")),
  paste: everywhere(chord("v", "mod")),
  pasteAndMatchStyle: {
    ...everywhere(chord("v", "mod", "shift")),
    macos: [chord("v", "mod", "alt", "shift")]
  },
  quit: { macos: [chord("q", "mod")] },
  redo: {
    ...everywhere(chord("y", "mod"), chord("z", "mod", "shift")),
    macos: [chord("z", "mod", "shift")]
  },
  selectAll: everywhere(chord("a", "mod")),
  undo: everywhere(chord("z", "mod"))
}

/**
 * The record type demands an entry for each name, so a new name does not compile until it has one
 * here. Shift counts for "tab", which is why the app switcher lists it with and without; for "."
 * it is left out of the comparison, so one chord covers both.
 */
const SYSTEM_KEYS: Readonly<Record<SivoSystemKeybinding, KeysOnPlatforms>> = {
  appSwitcher: {
    macos: [chord("tab", "meta"), chord("tab", "meta", "shift")],
    windows: [chord("tab", "alt"), chord("tab", "alt", "shift")],
    linux: [chord("tab", "alt"), chord("tab", "alt", "shift")]
  },
  characterPicker: { macos: [chord("space", "ctrl", "meta")], windows: [chord(".", "meta")] },
  clipboardHistory: { windows: [chord("v", "meta")] },
  closeWindow: { windows: [chord("f4", "alt")], linux: [chord("f4", "alt")] },
  fileManager: { windows: [chord("e", "meta")] },
  forceQuit: { macos: [chord("escape", "alt", "meta")] },
  inputSource: {
    macos: [chord("space", "ctrl"), chord("space", "ctrl", "alt")],
    windows: [chord("space", "meta")],
    linux: [chord("space", "meta")]
  },
  lockScreen: {
    macos: [chord("q", "ctrl", "meta")],
    windows: [chord("l", "meta")],
    linux: [chord("l", "meta")]
  },
  runCommand: { windows: [chord("r", "meta")], linux: [chord("f2", "alt")] },
  screenshot: {
    macos: [chord("3", "meta", "shift"), chord("4", "meta", "shift"), chord("5", "meta", "shift")],
    windows: [chord("s", "meta", "shift"), chord("printscreen")],
    linux: [chord("printscreen")]
  },
  securityOptions: {
    windows: [chord("delete", "ctrl", "alt")],
    linux: [chord("delete", "ctrl", "alt")]
  },
  showDesktop: { windows: [chord("d", "meta")], linux: [chord("d", "ctrl", "alt")] },
  startMenu: { windows: [chord("escape", "ctrl")] },
  systemSearch: { macos: [chord("space", "meta")], windows: [chord("s", "meta")] },
  systemSettings: { windows: [chord("i", "meta")] },
  taskManager: { windows: [chord("escape", "ctrl", "shift")] },
  terminal: { linux: [chord("t", "ctrl", "alt")] },
  windowMenu: { windows: [chord("space", "alt")], linux: [chord("space", "alt")] },
  windowOverview: {
    macos: [chord("arrowup", "ctrl"), chord("arrowdown", "ctrl")],
    windows: [chord("tab", "meta")]
  },
  workspaceSwitcher: {
    macos: [chord("arrowleft", "ctrl"), chord("arrowright", "ctrl")],
    windows: [chord("arrowleft", "ctrl", "meta"), chord("arrowright", "ctrl", "meta")],
    linux: [chord("arrowleft", "ctrl", "alt"), chord("arrowright", "ctrl", "alt")]
  }
}

/** The action that no command may take these keys from. */
export function sivoReservedAction(
  binding: SivoKeyCombo,
  platform: SivoPlatform
): SivoReservedAction | undefined {
  // Shift sets letters apart: Ctrl, Shift and "z" on Linux is redo, and Ctrl and "z" is undo.
  return SIVO_RESERVED_ACTIONS.find((action) => holds(RESERVED_KEYS[action], binding, platform))
}

/** The shortcut of the operating system that these keys would run instead of a command. */
export function sivoLockedSystemKeybinding(
  binding: SivoKeyCombo,
  platform: SivoPlatform
): SivoSystemKeybinding | undefined {
  return SIVO_SYSTEM_KEYBINDINGS.find((name) => holds(SYSTEM_KEYS[name], binding, platform))
}

function holds(keys: KeysOnPlatforms, binding: SivoKeyCombo, platform: SivoPlatform): boolean {
  // Both sides are read for the same platform, so a held "mod" matches "ctrl" on Linux and "meta"
  // on macOS. Without a list, as for quit on Linux, the answer is false.
  return keys[platform]?.some((held) => sivoKeyCombosOverlap(held, binding, platform)) ?? false
}

/**
 * Has to stay a hoisted function declaration, because the table above calls it while the module
 * loads. The three platforms share one array.
 */
function everywhere(...bindings: SivoKeyCombo[]): KeysOnPlatforms {
  return { macos: bindings, windows: bindings, linux: bindings }
}
