/*
 * A speech bubble, open at the upper right for the pen.
 */
import { drawIcon } from "./drawIcon.tsx"

export const IconChatBubblePen = drawIcon({
  accent: "M12 12V9l6-6 3 3-6 6z",
  lines: "M11 5H4v11h3v4l5-4h8v-3"
})
