import type { ReactNode } from "react"
import { CustomEmoji, parseCustomEmojiIcon } from "../../../../parts/markdown/index.ts"

export interface WorkspaceIconProps {
  readonly icon: string
  /** In pixels. */
  readonly size: number
  readonly fallback: ReactNode
}

export function WorkspaceIcon({ icon, size, fallback }: WorkspaceIconProps) {
  const shortcode = parseCustomEmojiIcon(icon)
  if (!shortcode) return fallback
  return <CustomEmoji shortcode={shortcode} value={icon} size={size} fallback={fallback} />
}
