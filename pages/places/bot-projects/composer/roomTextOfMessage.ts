import { escapeRoomText, isMentionToken } from "../../../bots/projects/index.ts"
import {
  EMPTY_SLASH_NODE_ATTRS,
  HOST_SLASH_NODE_SUBTYPE_PREFIX,
  INLINE_ATOM_TRAILING_SPACE,
  OPENS_AFTER_CHIP,
  type EditorContent,
  type SlashNodeAttrs
} from "../../../talk/composer/index.ts"

/** A chip that calls somebody, or names one of the project's files. */
const MENTION_KIND = `${HOST_SLASH_NODE_SUBTYPE_PREFIX}room-mention`

export const mentionAttrs = (token: string, label: string): SlashNodeAttrs => ({
  ...EMPTY_SLASH_NODE_ATTRS,
  subType: MENTION_KIND,
  selectedValue: token,
  selectedLabel: label
})

export const isMentionAttrs = ({ subType }: SlashNodeAttrs): boolean => subType === MENTION_KIND

/** What stands in a composer, as a room keeps it. Only chips are mentions, whatever was typed. */
export function roomTextOfMessage(message: EditorContent): string {
  let isAfterChip = false
  return message
    .map((run) => {
      const gap = isAfterChip ? INLINE_ATOM_TRAILING_SPACE : ""
      if (run.type === "text") {
        isAfterChip = false
        const text = escapeRoomText(run.content)
        return text === "" || OPENS_AFTER_CHIP.test(text) ? text : gap + text
      }
      if (!isMentionAttrs(run.content)) return ""
      isAfterChip = true
      const { selectedValue, selectedLabel } = run.content
      return gap + (isMentionToken(selectedValue) ? selectedValue : escapeRoomText(selectedLabel))
    })
    .join("")
    .trim()
}
