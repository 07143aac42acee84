import { drawIcon } from "./drawIcon.tsx"
import { ring } from "./pieces.ts"

/** Somebody who does not want to be known. */
export const IconHatGlasses = drawIcon({
  accent: "M7 11l1.5-7h7L17 11z",
  lines: `M3 11h18${ring(7, 17, 3)}${ring(17, 17, 3)}M10 16.5c1.3-.8 2.7-.8 4 0`
})
