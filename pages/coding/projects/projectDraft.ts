/*
 * Holds the limits for a project's name and instructions and finds the first rule that a draft
 * breaks, as a reason that maps to a text key.
 */
import type { RepositoryDraft } from "#shared/service/code/projects.ts"

/** A project that somebody fills in. */
export interface ProjectDraft {
  readonly name: string
  readonly instructions?: string | undefined
  readonly repositories: readonly RepositoryDraft[]
}

export const PROJECT_NAME_MAX_LENGTH = 100
export const PROJECT_INSTRUCTIONS_MAX_LENGTH = 20_000

export type DraftValidationReason =
  | "missing_name"
  | "project_name_too_long"
  | "project_instructions_too_long"

/** In the texts of `Code.project_draft`. Those of a length are given it as `max`. */
export const DRAFT_VALIDATION_REASON_KEYS = {
  missing_name: "missing_name",
  project_name_too_long: "name_too_long",
  project_instructions_too_long: "instructions_too_long"
} as const satisfies Record<DraftValidationReason, string>

export interface DraftValidation {
  readonly isValid: boolean
  /** The first that is wrong. */
  readonly reason: DraftValidationReason | null
}

/**
 * Missing instructions count as empty and pass. Repositories are not looked at.
 */
export function validateDraft({ name, instructions = "" }: ProjectDraft): DraftValidation {
  const reason = findReason(name, instructions)
  return { isValid: reason === null, reason }
}

function findReason(name: string, instructions: string): DraftValidationReason | null {
  // Trimming serves this check only: the length below counts surrounding spaces too. A name of
  // exactly 100 passes, one of 101 does not.
  if (!name.trim()) return "missing_name"
  if (name.length > PROJECT_NAME_MAX_LENGTH) return "project_name_too_long"
  if (instructions.length > PROJECT_INSTRUCTIONS_MAX_LENGTH) return "project_instructions_too_long"
  return null
}
