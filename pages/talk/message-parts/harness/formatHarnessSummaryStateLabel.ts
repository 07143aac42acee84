/*
 * Picks the translation key for how the work stands and returns a function, so the caller supplies
 * the translator. A waiting agent goes before any state, and the duration is used only when the
 * work neither waits nor runs.
 */
import type { HarnessSummary, TranslatedString } from "../../steps/index.ts"
import { getPendingCallbackKind } from "./getPendingCallbackKind.ts"

/** How the work stands, such as "Worked for 42s". */
export function formatHarnessSummaryStateLabel(
  { state, pendingCallbackName, waitingAgent }: HarnessSummary,
  duration: string | null
): TranslatedString {
  if (waitingAgent) return (t) => t("Chat.tool.summary.waiting_agent", { name: waitingAgent })
  if (state === "waiting_for_user" || state === "waiting_for_connection") {
    // Without a known callback the key ends in "other".
    const kind = pendingCallbackName && getPendingCallbackKind(pendingCallbackName)
    return (t) => t(`Chat.tool.summary.waiting.${kind || "other"}`)
  }
  if (state === "thinking" || state === "working")
    return (t) => t(`Chat.tool.summary.state.${state}`)
  return (t) =>
    duration
      ? t(`Chat.tool.summary.state.${state}_after`, { duration })
      : t(`Chat.tool.summary.state.${state}`)
}
