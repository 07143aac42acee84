/*
 * Starts a summary at a chosen message and tells which entry a pending one belongs to. A failure
 * is logged and shown as a toast.
 */
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import {
  usePendingConversationSummary,
  useSummarizeConversation
} from "../../../coding/composer/index.ts"
import type { SummaryScope, UserMessageItem } from "../../../coding/session/index.ts"

/** Summarises one half of a session's conversation. */
export function useSummaries(sessionId: string) {
  const t = useTranslations("Code.session.thread.summarize")
  const { mutate } = useSummarizeConversation({
    onError(error) {
      logFailure("A conversation could not be summarised", { error })
      toast.error(t("failed"))
    }
  })
  // While this is not null, `useSessionThreadHostValue` offers no further summary.
  const summarizedEntryId = usePendingConversationSummary(sessionId)
  // Only the message's id is sent; `scope` says which half is meant.
  const summarize = useSivoStableCallback(({ id: entryId }: UserMessageItem, scope: SummaryScope) =>
    mutate({ sessionId, entryId, scope })
  )
  return { summarize, summarizedEntryId }
}
