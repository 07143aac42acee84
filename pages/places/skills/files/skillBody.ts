/*
 * Checks the length of a skill's instructions and puts the result into words. The check returns a
 * typed error or null without needing translations; the message is made from that error in a
 * second step.
 */
import { SKILL_BODY_MIN_LENGTH } from "#shared/records/skills/limits.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"

export type SkillBodyError =
  | { readonly type: "required" }
  | { readonly type: "min_length"; readonly minLength: number }

/** Gives a text of the skill editor. */
export type TranslateSkillEditor = ReturnType<typeof useTranslations<"Skills.editor">>

/** What is wrong with a skill's instructions, or null. */
export function validateSkillBodyContent(content: string): SkillBodyError | null {
  // Blanks at either end do not count: "  short  " has 5 characters here, not 9.
  const { length } = content.trim()
  if (length === 0) return { type: "required" }
  return length < SKILL_BODY_MIN_LENGTH
    ? { type: "min_length", minLength: SKILL_BODY_MIN_LENGTH }
    : null
}

export const getSkillBodyValidationErrorMessage = (
  error: SkillBodyError,
  t: TranslateSkillEditor
): string =>
  error.type === "required"
    ? t("fields.body.errors.required")
    : t("fields.body.errors.min_length", { min: error.minLength })
