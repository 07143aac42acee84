import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"

/** What the user has said to a wish of the agent instead of yes. Empty for a bare no; undefined for a yes. */
export function readDenialReason({
  callbackName,
  result
}: Pick<ChunkOf<"task_callback">, "callbackName" | "result">): string | undefined {
  if (result.status !== "submitted" || !isRecord(result.value)) return undefined
  const { confirmation, confirmed, optionId, reason } = result.value
  const isDenied =
    callbackName === "ask_user_confirmation"
      ? confirmation === "deny"
      : callbackName === "ask_user_permission" && (confirmed === false || optionId === "deny")
  if (!isDenied) return undefined
  return typeof reason === "string" ? reason.trim() : ""
}
