/*
 * Draws bot mentions in the composer's editor as pills with the bot's id and label.
 */
import type { InlineView } from "../../../../editors/rich-text/index.ts"
import {
  chipText,
  KIVET_MENTION_SUBTYPE,
  MentionPill,
  slashAttrsOf,
  type ChatInputEditorExtensions
} from "../../../../talk/composer/index.ts"

function KivetChip({ view }: { readonly view: InlineView }) {
  const attrs = slashAttrsOf(view.node)
  return (
    <MentionPill label={chipText(attrs)} isSelected={view.isSelected} botId={attrs.selectedValue} />
  )
}

/** For the editor of a composer that can call bots. */
export const kivetChips: ChatInputEditorExtensions = {
  SlashNode: KivetChip,
  // Claims just the bot mentions; other slash nodes, such as skills, aren't taken over by
  // KivetChip.
  ownsSlashNode: ({ subType }) => subType === KIVET_MENTION_SUBTYPE
}
