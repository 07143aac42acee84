import type { Skill } from "#shared/service/skills.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

// What the page shows of the user's skills. Changes stand there before the service has taken them.

const { skills } = procedureUtils
const queryKey = skills.list.queryKey()

export const readShownSkills = (): readonly Skill[] =>
  queryClient.getQueryData(queryKey)?.data ?? []

/** At once, so that the next press finds it changed. */
export function showSkills(change: (skills: readonly Skill[]) => Skill[]): void {
  // An answer that is on its way tells how things were before.
  void queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData(queryKey, (list) => list && { ...list, data: change(list.data) })
}

export const showSkill = (skillId: string, change: (skill: Skill) => Skill): void =>
  showSkills((skills) => skills.map((skill) => (skill.skillId === skillId ? change(skill) : skill)))

/** What the service says meanwhile would take back the changes that are still on their way. */
export function readSkillsAgain(): void {
  const path = skills.pathKey()
  if (queryClient.isMutating({ mutationKey: path }) > 1) return
  void queryClient.invalidateQueries({ queryKey: path })
}
