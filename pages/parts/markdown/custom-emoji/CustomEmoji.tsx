import { useContext, useState, type ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { resolveCustomEmojiEntry } from "./catalogue/customEmojiEntries.ts"
import { useCustomEmojiCatalog } from "./catalogue/useCustomEmojiCatalog.ts"
import {
  CustomEmojiSizeContext,
  getCustomEmojiBoxStyle,
  type CustomEmojiSize
} from "./customEmojiBox.ts"

export interface CustomEmojiProps {
  /** Normalized, without colons. */
  readonly shortcode: string
  /** The text that named it. */
  readonly value: string
  /** Where the workspace has no such emoji; without it the text stays. */
  readonly fallback?: ReactNode
  readonly size?: CustomEmojiSize | undefined
  readonly isFramed?: boolean
  /** Somebody has searched for it. */
  readonly isHighlighted?: boolean
  /** Tells its name to the pointer. */
  readonly hasTooltip?: boolean
  readonly loading?: "eager" | "lazy"
}

/** An emoji of the workspace. What is copied of it is its shortcode. */
export function CustomEmoji({
  shortcode,
  value,
  fallback = value,
  size,
  isFramed = false,
  isHighlighted = false,
  hasTooltip = false,
  loading = "lazy"
}: CustomEmojiProps) {
  const { emojis, isLoading, workspaceId } = useCustomEmojiCatalog()
  const [brokenUrl, setBrokenUrl] = useState<string>()
  const contextSize = useContext(CustomEmojiSizeContext)
  const box = getCustomEmojiBoxStyle(size, isFramed, contextSize, isHighlighted)
  const boxProps = {
    "data-custom-emoji": shortcode,
    className: cn("inline-block object-contain", box.className),
    style: { width: box.fixedPixelSize, height: box.fixedPixelSize }
  }
  // Keeps the place: the text around it must not move when the picture comes.
  if (isLoading) return <span {...boxProps} role="img" aria-label={shortcode} />

  const emoji = emojis && workspaceId && resolveCustomEmojiEntry(emojis, workspaceId, shortcode)
  if (!emoji || emoji.imageUrl === brokenUrl) {
    return <span data-custom-emoji={shortcode}>{fallback}</span>
  }
  const { description, imageUrl } = emoji
  return (
    <img
      {...boxProps}
      src={imageUrl}
      alt={value}
      aria-label={description ?? shortcode}
      title={hasTooltip ? [value, description].filter(Boolean).join("\n") : undefined}
      loading={loading}
      decoding="async"
      draggable={false}
      onError={() => setBrokenUrl(imageUrl)}
    />
  )
}
