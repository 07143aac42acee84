import type { ReactNode } from "react"
import { CustomEmoji } from "./CustomEmoji.tsx"

/** For editors that show short codes as pictures. */
export const renderCustomEmoji = (shortcode: string): ReactNode => (
  <CustomEmoji shortcode={shortcode} value={`:${shortcode}:`} />
)
