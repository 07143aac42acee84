/*
 * Translates an approval prompt and its answer into the flat fields of telemetry. The fields that
 * describe the prompt are built in one place and spread into the closing event, so both name them
 * alike. An answer becomes an end through a fixed table, with one exception for a refusal that has
 * words.
 */
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"

export type ApprovalOptionId = "allow_once" | "allow_for_chat" | "allow_for_project" | "reject"

/** Asks whether the assistant may touch a folder of this machine. */
export interface ApprovalPrompt {
  readonly promptId: string
  readonly toolCallId: string
  readonly optionIds: readonly ApprovalOptionId[]
  /** "change" when absent. */
  readonly kind?: "change" | "read"
  readonly summary: { readonly protectedFiles?: readonly string[] }
}

export interface ApprovalAnswer {
  readonly optionId: ApprovalOptionId
  /** The user wrote a reason. */
  readonly hasWords: boolean
}

/**
 * A prompt to read counts as one with protected files even without a list. For a change, an absent
 * or empty list gives false.
 */
export function describeTrackedPrompt({
  promptId,
  toolCallId,
  optionIds,
  kind = "change",
  summary
}: ApprovalPrompt): TelemetryFields {
  return {
    prompt_id: promptId,
    call_id: toolCallId,
    prompt_kind: kind,
    has_protected_files: kind === "read" || (summary.protectedFiles?.length ?? 0) > 0,
    is_allow_for_chat_offered: optionIds.includes("allow_for_chat")
  }
}

/**
 * An option without an entry fails to compile, and the literal values make up the type below.
 */
const ends = {
  allow_once: "allowed_once",
  allow_for_chat: "allowed_for_chat",
  allow_for_project: "allowed_for_project",
  reject: "refused"
} as const satisfies Record<ApprovalOptionId, string>

export type ApprovalEnd = (typeof ends)[ApprovalOptionId] | "refused_with_words"

/**
 * Words matter only with "reject": "allow_once" with words still gives "allowed_once".
 */
export const toApprovalEnd = ({ optionId, hasWords }: ApprovalAnswer): ApprovalEnd =>
  optionId === "reject" && hasWords ? "refused_with_words" : ends[optionId]

export interface ApprovalPromptDone {
  readonly chatId: string
  readonly prompt: ApprovalPrompt
  readonly end: ApprovalEnd | null
  /**
   * Null means success, whatever the end is.
   */
  readonly errorCode: string | null
  /** In milliseconds, on the same clock. */
  readonly shownAt: number
  readonly endedAt: number
}

/**
 * A prompt shown at 1000 and done at 3500 gives 2500. Times from different clocks would make the
 * difference meaningless.
 */
export const buildApprovalPromptDoneProperties = ({
  chatId,
  prompt,
  end,
  errorCode,
  shownAt,
  endedAt
}: ApprovalPromptDone): TelemetryFields => ({
  chat_id: chatId,
  ...describeTrackedPrompt(prompt),
  status: errorCode === null ? "success" : "error",
  approval_end: end,
  error_code: errorCode,
  rendered_to_done_ms: endedAt - shownAt
})
