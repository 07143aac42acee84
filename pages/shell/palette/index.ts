export { CommandPalette } from "./CommandPalette.tsx"
export { DictationHistoryCommands } from "./dictations/lateDictationHistoryCommands.ts"
export { commandPaletteState } from "./paletteState.ts"
