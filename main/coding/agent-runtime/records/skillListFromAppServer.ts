import type { AppServerSkill } from "#shared/desktop/agent-runtime/skills.ts"

/** The skills that the user can name in a message. */
export const skillListFromAppServer = (skills: readonly AppServerSkill[]) => ({
  skills: skills.filter(({ userInvocable, enabled }) => userInvocable && enabled).map(offeredSkill)
})

const offeredSkill = ({ name, description, source, skillId }: AppServerSkill) => ({
  name,
  description,
  source,
  ...(skillId !== undefined && { registrySkillId: skillId })
})
