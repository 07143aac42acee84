/*
 * A whole diamond above the lower edge of another.
 */
import { drawIcon } from "./drawIcon.tsx"

export const IconLayers = drawIcon({ accent: "M12 4l8 5-8 5-8-5z", lines: "M4 15l8 5 8-5" })
