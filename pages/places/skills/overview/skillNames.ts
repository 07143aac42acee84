import { normalizeSkillName } from "#shared/records/skills/normalizeSkillName.ts"
import type { Skill } from "#shared/service/skills.ts"

/** Another skill that has that name already. */
export function getDuplicateSkillName({
  candidateName,
  currentSkillId,
  skills
}: {
  readonly candidateName: string
  /** Null for a skill that is not saved yet. */
  readonly currentSkillId: string | null
  readonly skills: readonly Skill[]
}): Skill | null {
  const [first = null] = findNamesakes(candidateName, currentSkillId, skills)
  return first
}

/** The skill that has to be switched off before the candidate can be switched on. */
export function getEnabledSkillNameConflict({
  candidateSkill: { skillId, title, metadata },
  skills
}: {
  readonly candidateSkill: Skill
  readonly skills: readonly Skill[]
}): Skill | null {
  const enabled = findNamesakes(title, skillId, skills).filter(({ isEnabled }) => isEnabled)
  // What the whole workspace has gives way to nobody's own skill.
  const conflicts =
    metadata.sharingScope === "workspace"
      ? enabled.filter((skill) => skill.metadata.sharingScope === "workspace")
      : enabled
  return conflicts[0] ?? null
}

function findNamesakes(
  title: string,
  exceptId: string | null,
  skills: readonly Skill[]
): readonly Skill[] {
  const name = normalizeSkillName(title)
  if (!name) return []
  return skills.filter(
    (skill) => skill.skillId !== exceptId && normalizeSkillName(skill.title) === name
  )
}
