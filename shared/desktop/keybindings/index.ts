export {
  appCommands,
  GO_TO_SURFACE_COMMANDS,
  OPEN_PANEL_COMMANDS
} from "./catalogue/appCommands.ts"
export {
  confirmationBoundary,
  paletteBoundary,
  sessionMenuBoundary,
  spreadsheetBoundary,
  terminalBoundary
} from "./catalogue/boundaries.ts"
export {
  boundedCommands,
  paletteCommands,
  spreadsheetCommands
} from "./catalogue/boundedCommands.ts"
export { composeSivoKeybindings, SHARED_COMMANDS } from "./catalogue/composeKeybindings.ts"
export { globalCommands } from "./catalogue/globalCommands.ts"
export { focusedSessionCommands, sessionMenuCommands } from "./catalogue/sessionCommands.ts"
export {
  formatSivoKeybinding,
  formatSivoKeyCombo,
  SIVO_SIDE_MARKERS,
  sivoKeyComboParts,
  type SivoShortcutLabel
} from "./display.ts"
export {
  defineSivoKeybinding,
  defineSivoKeybindingBoundary,
  type SivoKeybinding,
  type SivoKeybindingBoundary
} from "./keybinding.ts"
export type { SivoKeyCombo } from "./keyCombo.ts"
export { sivoKeyComboSchema } from "./keyComboSchema.ts"
export { sivoKeyComboInLayout } from "./keyComboInLayout.ts"
export { resolveSivoKeymap, validateSivoKeybindingPolicy, type SivoKeymap } from "./keymap.ts"
export { sivoKeyComboMatchesQuery } from "./keyComboMatchesQuery.ts"
export { sivoKeyPosition, type SivoKeyboardLayout } from "./keyPosition.ts"
export { matchSivoKeystroke, sivoTypedKey, type SivoKeystroke } from "./matchKeystroke.ts"
export {
  modifierFamilies,
  SIVO_KEYBINDING_PLATFORMS,
  toSivoPlatform,
  type SivoModifier,
  type SivoPlatform
} from "./modifiers.ts"
export { sivoKeyCombosOverlap } from "./overlap.ts"
export {
  resolveSivoKeybinding,
  type SivoKeybindingCatalogue,
  type SivoResolvedKeybinding,
  type SivoShortcutPreference,
  type SivoShortcutPreferences
} from "./resolveKeybinding.ts"
export { sivoIgnoresShift } from "./shiftedKeys.ts"
export { ShortcutEditRejected, ShortcutRejectionReason } from "./ShortcutEditRejected.ts"
export { sivoLockedSystemKeybinding } from "./takenKeys.ts"
