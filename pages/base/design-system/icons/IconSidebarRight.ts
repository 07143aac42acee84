/*
 * A frame whose right column is accented and follows the text.
 */
import { drawIcon } from "./drawIcon.tsx"

export const IconSidebarRight = drawIcon({
  accent: "M14 5h6v14h-6z",
  lines: "M14 5H4v14h10",
  followsText: true
})
