/**
 * "Weekly minutes" is typed as "weekly-minutes": what people type calls only one skill, so two that are
 * typed alike have the same name. Empty for a title without letters and digits.
 */
export const normalizeSkillName = (title: string): string =>
  title
    .normalize()
    .toLowerCase()
    .replaceAll(/[^\p{L}\p{M}\p{N}]+/gu, "-")
    .replaceAll(/^-|-$/g, "")
