/** Among a skill's extra attributes, whether people choose for themselves that it is on. */
export const DREVO_SKILL_ENABLE_STATE_ATTRIBUTE = "drevo.skill.enable_state"

export const DREVO_SKILL_ENABLE_STATE = {
  /** On for everyone, and nobody can switch it off. */
  ForcedOn: "forced_on",
  /** On until somebody switches it off. */
  DefaultOn: "default_on",
  /** Off until somebody switches it on. */
  DefaultOff: "default_off"
} as const

export type SkillEnableState =
  (typeof DREVO_SKILL_ENABLE_STATE)[keyof typeof DREVO_SKILL_ENABLE_STATE]
