/*
 * A slanted needle, as the accent, inside the shared circle.
 */
import { drawIcon } from "./drawIcon.tsx"
import { circle } from "./pieces.ts"

export const IconCompass = drawIcon({ accent: "M15.5 8.5l-2 5-5 2 2-5z", lines: circle })
