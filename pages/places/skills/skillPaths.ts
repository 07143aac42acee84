/** All skills of the user. */
export const SKILLS_PATH = "/skills"

/** Begins with what was imported last, if that is not saved yet. */
export const NEW_SKILL_PATH = `${SKILLS_PATH}/new`

export const getSkillPath = (skillId: string): string =>
  `${SKILLS_PATH}/${encodeURIComponent(skillId)}`
