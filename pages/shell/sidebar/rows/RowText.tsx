import { findCustomEmojiShortcodes } from "#shared/records/custom-emoji/index.ts"
import { createLateComponent } from "../../../base/design-system/index.ts"

interface RowTextProps {
  readonly text: string
}

/** The emojis of a workspace stand in few titles, so what draws them comes with the first. */
const TextWithEmojis = createLateComponent<RowTextProps>(
  async () => (await import("./TextWithEmojis.tsx")).TextWithEmojis,
  ({ text }) => text
)

export const RowText = ({ text }: RowTextProps) =>
  findCustomEmojiShortcodes(text).length > 0 ? <TextWithEmojis text={text} /> : text
