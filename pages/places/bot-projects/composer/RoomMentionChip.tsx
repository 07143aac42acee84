/*
 * Draws mentions in a room's editor as pills: `isMentionAttrs` tells which slash nodes belong to
 * the room, and the view reads label and value from the node's attributes.
 */
import type { InlineView } from "../../../editors/rich-text/index.ts"
import { MentionPill, slashAttrsOf } from "../../../talk/composer/index.ts"
import { isMentionAttrs } from "./roomTextOfMessage.ts"

function RoomMentionChipView({ view }: { readonly view: InlineView }) {
  const { selectedLabel, selectedValue } = slashAttrsOf(view.node)
  return (
    <MentionPill label={selectedLabel} isSelected={view.isSelected} roomMention={selectedValue} />
  )
}

/** For the editor of a composer in a room. */
export const roomChips = { SlashNode: RoomMentionChipView, ownsSlashNode: isMentionAttrs }
