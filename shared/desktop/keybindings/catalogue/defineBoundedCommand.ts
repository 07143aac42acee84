/*
 * Helpers that each bind a command to one region of the page and fix what its commands have in
 * common, leaving ids and keys to the caller. The boundary decides which commands contend for the
 * same keys, so a key need only be unique within its region.
 */
import {
  defineSivoKeybinding,
  DESKTOP_AND_WEB,
  DESKTOP_ONLY,
  type SivoKeybindingCategory
} from "../keybinding.ts"
import { chord, type SivoKeyCombo } from "../keyCombo.ts"
import {
  confirmationBoundary,
  paletteBoundary,
  sessionMenuBoundary,
  terminalBoundary
} from "./boundaries.ts"

interface SessionMenuCommand {
  readonly id: string
  readonly label: string
  readonly key: string
}

/**
 * The key stands without a modifier, so "p" alone pins a session. All these commands share one
 * boundary, hence two with the same key would conflict.
 */
export function defineSessionMenuCommand({ id, label, key }: SessionMenuCommand) {
  return defineSivoKeybinding({
    id,
    label,
    category: "session",
    scope: "application",
    boundary: sessionMenuBoundary,
    availability: DESKTOP_AND_WEB,
    defaults: { bindings: [chord(key)] }
  })
}

/**
 * Takes finished chords rather than one key, because making the font larger has two.
 */
export function defineTerminalFontSizeCommand(
  id: string,
  label: string,
  bindings: readonly SivoKeyCombo[]
) {
  return defineSivoKeybinding({
    id,
    label,
    category: "view",
    scope: "application",
    boundary: terminalBoundary,
    availability: DESKTOP_ONLY,
    defaults: { bindings },
    repeatWhileHeld: true
  })
}

/** An answer to the card that has the focus. Nobody gives it without seeing the card. */
export function defineConfirmationCommand(id: string, key: string) {
  // The id serves as the label too, so the English texts need an entry under that very name.
  return defineSivoKeybinding({
    id,
    label: id,
    category: "actions",
    scope: "application",
    boundary: confirmationBoundary,
    availability: DESKTOP_AND_WEB,
    defaults: { bindings: [chord(key)] },
    hiddenFromPalette: true
  })
}

/**
 * Callers pass the bare key and mod is added here. "k" would shadow `commandPalette`, the one app
 * command that the palette lets through.
 */
export function definePaletteCommand(
  id: string,
  label: string,
  category: SivoKeybindingCategory,
  key: string
) {
  return defineSivoKeybinding({
    id,
    label,
    category,
    scope: "application",
    boundary: paletteBoundary,
    availability: DESKTOP_AND_WEB,
    defaults: { bindings: [chord(key, "mod")] }
  })
}
