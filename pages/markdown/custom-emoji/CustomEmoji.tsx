export interface CustomEmojiProps {
  /** Normalized, without colons. */
  readonly shortcode: string
  /** The text that named it. */
  readonly value: string
}

export function CustomEmoji({ shortcode, value }: CustomEmojiProps) {
  return <span data-custom-emoji={shortcode}>{value}</span>
}
