/*
 * A clock with an anticlockwise arrow on its ring.
 */
import { drawIcon } from "./drawIcon.tsx"

export const IconHistory = drawIcon({
  accent: "M12 8.5V12l2.5 1.5",
  lines: "M4 12a8 8 0 1 0 3-6.2M4 3v5h5"
})
