/*
 * A filled play triangle within a clockwise arrow.
 */
import { drawIcon } from "./drawIcon.tsx"

export const IconPlayRotateClockwise = drawIcon({
  accent: "M20 3v5h-5",
  lines: "M20 12a8 8 0 1 1-3-6.2",
  solid: "M9 7.5v9l7.5-4.5z"
})
