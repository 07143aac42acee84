/*
 * Two lines from below that join into one upward arrow.
 */
import { drawIcon } from "./drawIcon.tsx"

export const IconMerge = drawIcon({ lines: "M12 6v7l-7 7M12 13l7 7M8 8l4-4 4 4" })
