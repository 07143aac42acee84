import { CHIP_KINDS } from "./chipKinds.ts"
import type { SlashNodeAttrs } from "./EditorContent.ts"

/** The chip of a skill that is known by its id and its short name. */
export const buildSkillSlashNodeAttrs = ({
  skillId,
  slug
}: {
  readonly skillId: string
  readonly slug: string
}): SlashNodeAttrs => ({
  slashType: "text-tag",
  selectedValue: skillId,
  selectedLabel: slug,
  selectedDescription: "",
  subType: CHIP_KINDS.skill,
  icon: "",
  iconUrl: "",
  componentName: "",
  skillId
})
