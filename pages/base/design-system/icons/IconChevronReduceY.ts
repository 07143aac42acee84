/*
 * Two chevrons, above and below, that point at each other.
 */
import { drawIcon } from "./drawIcon.tsx"

export const IconChevronReduceY = drawIcon({ accent: "M7 4l5 5 5-5", lines: "M7 20l5-5 5 5" })
