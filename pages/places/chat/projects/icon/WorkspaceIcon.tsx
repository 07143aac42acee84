import { CustomEmoji, parseCustomEmojiIcon } from "../../../../parts/markdown/index.ts"

export interface WorkspaceIconProps {
  readonly icon: string
  /** In pixels. */
  readonly size: number
}

export function WorkspaceIcon({ icon, size }: WorkspaceIconProps) {
  const shortcode = parseCustomEmojiIcon(icon)
  return shortcode && <CustomEmoji shortcode={shortcode} value={icon} size={size} />
}
