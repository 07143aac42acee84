import { defineSivoKeybindingBoundary } from "../keybinding.ts"
import { appCommands, OPEN_PANEL_COMMANDS } from "./appCommands.ts"

/**
 * What a region that is an editor of its own lets through: the ways out of it. Finding, going back
 * and the sheet of shortcuts are missing, for editors have their own use for those keys.
 */
export const FULL_EDITOR_ALLOWED_COMMANDS = [
  appCommands.newChat,
  appCommands.terminal,
  appCommands.openTerminal,
  appCommands.toggleSidebar,
  appCommands.goToWork,
  appCommands.goToCode,
  appCommands.nextRecentSession,
  appCommands.previousRecentSession,
  appCommands.openSettings,
  appCommands.closeTab,
  appCommands.closeWindow,
  appCommands.commandPalette,
  appCommands.newTab,
  appCommands.nextTab,
  appCommands.previousTab,
  appCommands.reopenClosedTab,
  appCommands.newSessionInProject,
  ...OPEN_PANEL_COMMANDS
]

export const spreadsheetBoundary = defineSivoKeybindingBoundary({
  id: "spreadsheet",
  label: "spreadsheet",
  keys: { type: "opaque", allowedCommands: FULL_EDITOR_ALLOWED_COMMANDS }
})

export const terminalBoundary = defineSivoKeybindingBoundary({
  id: "terminal",
  label: "terminal",
  keys: { type: "opaque", allowedCommands: FULL_EDITOR_ALLOWED_COMMANDS }
})

export const paletteBoundary = defineSivoKeybindingBoundary({
  id: "palette",
  label: "command_palette",
  keys: { type: "opaque", allowedCommands: [appCommands.commandPalette] }
})

export const sessionMenuBoundary = defineSivoKeybindingBoundary({
  id: "sessionMenu",
  label: "session_menu",
  keys: { type: "opaque", allowedCommands: [] }
})

/** A card that asks whether something may be done. Beside its own keys all others work as around it. */
export const confirmationBoundary = defineSivoKeybindingBoundary({
  id: "confirmation",
  label: "confirmation",
  keys: { type: "opaque", allowedCommands: Object.values(appCommands) }
})
