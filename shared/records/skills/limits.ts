/** A skill's text in characters, without the spaces around it. */
export const SKILL_BODY_MIN_LENGTH = 10

/** Each file beside SKILL.md, and SKILL.md itself. */
export const MAX_SKILL_ASSET_BYTES = 256 * 1024

/** Files beside SKILL.md. */
export const MAX_SKILL_ASSET_COUNT = 500

export const MAX_SKILL_TITLE_LENGTH = 100
export const MAX_SKILL_DESCRIPTION_LENGTH = 1000
