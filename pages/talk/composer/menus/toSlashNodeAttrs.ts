/*
 * Turns an item of the slash menu into the attributes of its chip. The item's type decides the
 * chip's kind and which extra fields go along, and the item's name is added as the label for all
 * kinds in one place. Null passes through both functions.
 */
import { createSkillVirtualFilePath } from "../content/buildSkillSlashNodeAttrs.ts"
import { CHIP_KINDS } from "../content/chipKinds.ts"
import { inlineEntityToSlashNodeAttrs, type InlineEntity } from "../content/contentChunks.ts"
import type { SlashNodeAttrs } from "../content/EditorContent.ts"
import type { SlashCommandItem } from "./SlashCommandItem.ts"

/** The chip that stands for an item in the text. Null for what acts on the composer instead. */
export function toSlashNodeAttrs(item: SlashCommandItem): SlashNodeAttrs | null {
  const entity = toInlineEntity(item)
  return entity && inlineEntityToSlashNodeAttrs({ ...entity, label: item.name })
}

function toInlineEntity(item: SlashCommandItem): Omit<InlineEntity, "label"> | null {
  const { id, description } = item
  switch (item.type) {
    case "skill":
      // Skills come in two shapes. One with a skillId is named by its virtual file, so the slug
      // "weekly-minutes" gives /skills/weekly-minutes/SKILL.md; the other keeps the item's own id.
      return "skillId" in item.data
        ? {
            id: createSkillVirtualFilePath(item.data.slug),
            subType: CHIP_KINDS.skill,
            skillId: item.data.skillId,
            description
          }
        : { id, subType: CHIP_KINDS.hostSkill, description }
    case "plugin":
      return {
        id,
        subType: CHIP_KINDS.plugin,
        description,
        pluginName: item.data.name,
        pluginIcon: "icon" in item.data ? item.data.icon : undefined
      }
    case "knowledge": {
      const { isMeeting } = item.data
      return {
        id,
        subType: isMeeting ? CHIP_KINDS.meeting : CHIP_KINDS.knowledgeTopic,
        description
      }
    }
    case "connector":
      return { id, subType: CHIP_KINDS.connection, iconUrl: item.data.iconUrl ?? undefined }
    case "tool":
      return { id, subType: CHIP_KINDS.tool }
    case "library":
      return { id, subType: CHIP_KINDS.library }
    // A type without a case above ends here, so a new one makes no chip until it gets a case.
    default:
      return null
  }
}
