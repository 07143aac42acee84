export { CommandPalette } from "./CommandPalette.tsx"
export { commandPaletteState } from "./paletteState.ts"
