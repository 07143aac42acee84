/*
 * An exclamation mark in a triangle; its dot has no length.
 */
import { drawIcon } from "./drawIcon.tsx"

export const IconTriangleWarning = drawIcon({
  accent: "M12 4.5L20.5 19h-17z",
  lines: "M12 10v4M12 16.5h0"
})
