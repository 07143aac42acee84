/*
 * Reads the enable policy from a skill's attributes and works out how a skill looks once a new
 * policy is set.
 */
import {
  DREVO_SKILL_ENABLE_STATE,
  DREVO_SKILL_ENABLE_STATE_ATTRIBUTE,
  type SkillEnableState
} from "#shared/records/skills/enableState.ts"
import type { Skill } from "#shared/service/skills.ts"

/** Undefined while everybody decides alone. */
export const getSkillEnablePolicy = ({ attributes }: Skill): string | undefined =>
  attributes.extra[DREVO_SKILL_ENABLE_STATE_ATTRIBUTE]?.stringValue

export const isForcedOn = (skill: Skill): boolean =>
  getSkillEnablePolicy(skill) === DREVO_SKILL_ENABLE_STATE.ForcedOn

export function updateSkillEnablePolicy({
  enablePolicy,
  skill,
  skillId
}: {
  readonly enablePolicy: SkillEnableState
  readonly skill: Skill
  readonly skillId: string
}): Skill {
  // Other skills come back as the same object, so memoized rows need not be drawn again.
  if (skill.skillId !== skillId) return skill
  // ForcedOn switches the skill on as well. Any other policy leaves isEnabled alone: what was on
  // stays on.
  return {
    ...skill,
    isEnabled: enablePolicy === DREVO_SKILL_ENABLE_STATE.ForcedOn || skill.isEnabled,
    attributes: {
      extra: {
        ...skill.attributes.extra,
        [DREVO_SKILL_ENABLE_STATE_ATTRIBUTE]: { stringValue: enablePolicy }
      }
    }
  }
}
