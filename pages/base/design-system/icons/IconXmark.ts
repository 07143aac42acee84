/*
 * Two diagonals that cross at (12, 12), one of them accented.
 */
import { drawIcon } from "./drawIcon.tsx"

export const IconXmark = drawIcon({ accent: "M7 7l10 10", lines: "M17 7L7 17" })
