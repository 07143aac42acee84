/** What people do with the same keys in every program. */
export const SIVO_RESERVED_ACTIONS = [
  "copy",
  "cut",
  "paste",
  "pasteAndMatchStyle",
  "quit",
  "redo",
  "selectAll",
  "undo"
] as const
export type SivoReservedAction = (typeof SIVO_RESERVED_ACTIONS)[number]

/** What the operating system does before any program sees the keys. */
export const SIVO_SYSTEM_KEYBINDINGS = [
  "appSwitcher",
  "characterPicker",
  "clipboardHistory",
  "closeWindow",
  "fileManager",
  "forceQuit",
  "inputSource",
  "lockScreen",
  "runCommand",
  "screenshot",
  "securityOptions",
  "showDesktop",
  "startMenu",
  "systemSearch",
  "systemSettings",
  "taskManager",
  "terminal",
  "windowMenu",
  "windowOverview",
  "workspaceSwitcher"
] as const
export type SivoSystemKeybinding = (typeof SIVO_SYSTEM_KEYBINDINGS)[number]
