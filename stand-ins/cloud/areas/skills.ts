import type { SkillsHandlers, SkillWithText } from "#shared/service/skills.ts"
import { findOne } from "./findOne.ts"

const all: readonly SkillWithText[] = [
  {
    skillId: "5c111000-0000-4000-8000-000000000001",
    title: "Minutes",
    description: "Writes what was decided, and who does it",
    isEnabled: true,
    isOwner: false,
    source: "builtin",
    version: 3,
    metadata: { sharingScope: "workspace", latestVersion: 3 },
    attributes: { extra: {} },
    markdown: "Write decisions first, then who does what by when.\n"
  }
]

export const skills: SkillsHandlers = {
  list: () => [...all],
  get: (skillId) => findOne(all, (skill) => skill.skillId === skillId)
}
