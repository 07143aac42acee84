/*
 * The shared screen shape with the window buttons drawn on it.
 */
import { drawIcon } from "./drawIcon.tsx"
import { screen, windowButtons } from "./pieces.ts"

export const IconWindow = drawIcon({ accent: screen, lines: windowButtons })
