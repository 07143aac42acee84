import { normalizeSkillName } from "#shared/records/skills/normalizeSkillName.ts"
import type { Skill } from "#shared/service/skills.ts"
import type { RegistrySkill } from "./SlashCommandItem.ts"

/** As messages mention a skill; none when it is switched off. */
export const toRegistrySkill = ({ isEnabled, title, ...skill }: Skill): RegistrySkill[] => {
  if (!isEnabled) return []
  const { skillId, description, source } = skill
  const slug = normalizeSkillName(title) || skillId
  return [{ skillId, title, description, source, slug }]
}
