/*
 * Gathers commands that are tied to a boundary: the terminal, the confirmation card, the
 * spreadsheet and the palette. Helpers set the boundary for them, except for the spreadsheet's
 * command, which names its own. Commands of the page contend for keys only within one boundary, so
 * mod with 0 can reset the terminal's font size here and the page's in `appCommands.ts`.
 */
import { defineSivoKeybinding, DESKTOP_AND_WEB } from "../keybinding.ts"
import { chord } from "../keyCombo.ts"
import { spreadsheetBoundary } from "./boundaries.ts"
import {
  defineConfirmationCommand,
  definePaletteCommand,
  defineTerminalFontSizeCommand
} from "./defineBoundedCommand.ts"

// The commands that work only inside a region of the page. A new one needs an entry here.

export const boundedCommands = {
  increaseTerminalFontSize: defineTerminalFontSizeCommand(
    "increaseTerminalFontSize",
    "increase_terminal_font_size",
    [chord("+", "mod"), chord("=", "mod")]
  ),
  decreaseTerminalFontSize: defineTerminalFontSizeCommand(
    "decreaseTerminalFontSize",
    "decrease_terminal_font_size",
    [chord("-", "mod")]
  ),
  resetTerminalFontSize: defineTerminalFontSizeCommand(
    "resetTerminalFontSize",
    "reset_terminal_font_size",
    [chord("0", "mod")]
  ),
  approve: defineConfirmationCommand("approve", "enter"),
  decline: defineConfirmationCommand("decline", "escape")
}

/**
 * The id carries the prefix "spreadsheet." while the property does not, so a lookup in the
 * composed catalogue needs the full id. Global commands contend even with bounded ones, so the
 * letter must differ from the R and K that they hold with mod and Alt.
 */
export const spreadsheetCommands = {
  commentOnSelection: defineSivoKeybinding({
    id: "spreadsheet.commentOnSelection",
    label: "spreadsheet_comment_on_selection",
    category: "actions",
    scope: "application",
    boundary: spreadsheetBoundary,
    availability: DESKTOP_AND_WEB,
    defaults: { bindings: [chord("m", "mod", "alt")] }
  })
}

/** The commands inside the command palette. */
export const paletteCommands = {
  editSelectedItem: definePaletteCommand("editSelectedItem", "edit_selected_item", "actions", "e"),
  searchCommands: definePaletteCommand("searchCommands", "search_commands", "actions", "p"),
  searchSessions: definePaletteCommand("searchSessions", "search_sessions", "session", "o")
}
