/*
 * Turns the reason why a project draft is refused into a translated message, with the length limit
 * filled in where there is one.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  DRAFT_VALIDATION_REASON_KEYS,
  PROJECT_INSTRUCTIONS_MAX_LENGTH,
  PROJECT_NAME_MAX_LENGTH,
  type DraftValidationReason
} from "../../projects/index.ts"

/** What is wrong with a project's texts, in words. */
export function useDraftValidationMessage(
  reason: DraftValidationReason | null
): string | undefined {
  const t = useTranslations("Code.project_draft")
  if (reason === null) return undefined
  if (reason === "missing_name") return t(DRAFT_VALIDATION_REASON_KEYS[reason])
  // Every reason other than the two named ones gets the limit for instructions.
  const max =
    reason === "project_name_too_long" ? PROJECT_NAME_MAX_LENGTH : PROJECT_INSTRUCTIONS_MAX_LENGTH
  return t(DRAFT_VALIDATION_REASON_KEYS[reason], { max })
}
