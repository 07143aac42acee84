/*
 * Shows a skill as a compact row with a sparkle.
 */
import { IconSparkle } from "../../../../base/design-system/index.ts"
import { formatChatSkillLabel } from "../../defaults/getNewChatComposerDefaults.ts"
import type { RegistrySkill } from "../SlashCommandItem.ts"
import { ChatInputLargeListItem } from "./ChatInputLargeListItem.tsx"
import { ChatInputListItemGlyph } from "./ChatInputListItemGlyph.tsx"

export interface ChatInputSkillItemProps {
  readonly skill: RegistrySkill
  readonly onSelect: () => void
}

export function ChatInputSkillItem({ skill, onSelect }: ChatInputSkillItemProps) {
  // The description goes into the tooltip, not into a second line, so the row stays low. A skill
  // without one gets no tooltip.
  return (
    <ChatInputLargeListItem
      isCompact
      icon={<ChatInputListItemGlyph icon={IconSparkle} />}
      name={formatChatSkillLabel(skill)}
      tooltip={skill.description}
      onSelect={onSelect}
    />
  )
}
