/*
 * A five-pointed star, drawn as one closed outline.
 */
import { drawIcon } from "./drawIcon.tsx"

export const IconStar = drawIcon({
  lines: "M12 5l2.3 4.7 5 .7-3.6 3.5.8 5L12 16.5l-4.5 2.4.8-5-3.6-3.5 5-.7z"
})
