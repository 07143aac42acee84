/** Why the assistant is kept from an entry. */
export type Exclusion =
  /** It holds credentials: the user is asked. */
  | { readonly kind: "protected" }
  /** Nobody can allow it. */
  | { readonly kind: "blocked"; readonly by: "organization" | "settings" | "oska" | "unverifiable" }

export const PROTECTED: Exclusion = { kind: "protected" }
export const BLOCKED_BY_ORGANIZATION: Exclusion = { kind: "blocked", by: "organization" }
export const BLOCKED_BY_SETTINGS: Exclusion = { kind: "blocked", by: "settings" }
/** The app's own data. */
export const BLOCKED_BY_OSKA: Exclusion = { kind: "blocked", by: "oska" }
/** It may hold credentials, and has another name that hides it. */
export const UNVERIFIABLE: Exclusion = { kind: "blocked", by: "unverifiable" }

export type ExcludedAccess = "read" | "change"

/** In the order in which the assistant is told about them. */
export const EXCLUSION_CAUSES = [
  "protected_read",
  "protected_change",
  "organization",
  "settings",
  "oska",
  "unverifiable"
] as const
export type ExclusionCause = (typeof EXCLUSION_CAUSES)[number]

export function toExclusionCause({
  exclusion,
  access
}: {
  readonly exclusion: Exclusion
  readonly access: ExcludedAccess
}): ExclusionCause {
  return exclusion.kind === "protected" ? `protected_${access}` : exclusion.by
}

/** What follows the path in a refusal. */
export const EXCLUDED_PATH_REASONS: Readonly<Record<ExclusionCause, string>> = {
  protected_read: "it may hold credentials, so Oska reads it only once the user approves it",
  protected_change: "it may hold credentials, so it can't leave its place",
  organization: "the user's organization keeps it from Oska",
  settings: "the user excluded it in Oska's settings",
  oska: "it holds Oska's own data",
  unverifiable: "it may hold credentials, and this disk has short names that would hide it"
}

/** What the assistant had better do. */
export const EXCLUDED_PATH_CLOSINGS: Readonly<Record<ExclusionCause, string>> = {
  protected_read:
    "Read a protected file with read_file if the task needs it: the user is then asked.",
  protected_change: "Leave protected files where they are, or ask the user to move them.",
  organization: "Don't look for a way around what the organization excluded: tell the user.",
  settings: "If the task needs what the user excluded, ask them to change their settings.",
  oska: "Oska's own data isn't needed for any task.",
  unverifiable: "If the task needs such a file, ask the user to open it themselves."
}

export const EXCLUDED_PATH_RULES = {
  windows:
    "Some files and folders on the user's computer are out of reach: those that may hold credentials, such as keys and stored passwords, those that start with Windows, those that the user or their organization excluded, and Oska's own data.",
  macos:
    "Some files and folders on the user's computer are out of reach: those that may hold credentials, such as keys and stored passwords, those that the user or their organization excluded, and Oska's own data."
} as const
