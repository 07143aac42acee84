import { CHIP_KINDS } from "./chipKinds.ts"
import type { SlashNodeAttrs } from "./EditorContent.ts"

/** Where the assistant finds a skill's text among its files. */
export const createSkillVirtualFilePath = (slug: string): string => `/skills/${slug}/SKILL.md`

/** The chip of a skill that is known by its id and its short name. */
export const buildSkillSlashNodeAttrs = ({
  skillId,
  slug
}: {
  readonly skillId: string
  readonly slug: string
}): SlashNodeAttrs => ({
  slashType: "text-tag",
  selectedValue: createSkillVirtualFilePath(slug),
  selectedLabel: slug,
  selectedDescription: "",
  subType: CHIP_KINDS.skill,
  icon: "",
  iconUrl: "",
  componentName: "",
  skillId
})
