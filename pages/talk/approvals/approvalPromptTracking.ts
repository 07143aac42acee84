import type { ApprovalEnd } from "#shared/desktop/computer-access/approvalEnds.ts"
import type { HeldApprovalPrompt } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"

export const describeTrackedPrompt = (prompt: HeldApprovalPrompt): TelemetryFields => ({
  prompt_id: prompt.promptId,
  call_id: prompt.toolCallId,
  prompt_kind: prompt.kind,
  has_protected_files: prompt.kind === "read" || prompt.summary.protectedFiles !== undefined,
  is_allow_for_chat_offered: prompt.optionIds.includes("allow_for_chat")
})

export interface ApprovalPromptDone {
  readonly chatId: string | null
  readonly prompt: HeldApprovalPrompt
  readonly end: ApprovalEnd | null
  readonly errorCode: string | null
  /** In milliseconds, on the same clock. */
  readonly shownAt: number
  readonly endedAt: number
}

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
