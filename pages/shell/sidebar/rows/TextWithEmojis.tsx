/*
 * Hands its text to `CustomEmojiText`, with the compact size fixed for callers.
 */
import { CustomEmojiText } from "../../../parts/markdown/index.ts"

export const TextWithEmojis = ({ text }: { readonly text: string }) => (
  <CustomEmojiText text={text} size="compact" />
)
