/*
 * Turns a message with waiting calls into one interaction: its items, an id, and a function that
 * submits all answers together. Submitting converts the answers to results, sends them while the
 * message still waits for them, and remembers allowed browser origins once they are taken. The
 * result is null when there is nothing to ask or more may come.
 */
import { useMemo } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { messageAwaitsTaskCallbackResults } from "#shared/records/task-callbacks/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { desktopApi } from "../../../base/desktop-api/index.ts"
import { syncTrustedBrowserOrigins } from "../../../parts/links/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import type { MessagePart } from "../../message-model/index.ts"
import { useSendAnswers } from "../useSendAnswers.ts"
import { collectPersistedBrowserOpenTabOrigins } from "./collectPersistedBrowserOpenTabOrigins.ts"
import {
  getPlainPendingCalls,
  isPendingConfirmation,
  toCallbackResults
} from "./confirmationCallbacks.ts"
import { getPendingToolConfirmationItems } from "./getPendingToolConfirmationItems.ts"
import { messageAwaitsToolCallConfirmations } from "./messageAwaitsToolCallConfirmations.ts"
import type { PendingToolConfirmationInteraction } from "./ToolConfirmation.ts"

/** The calls that the chat's newest answer waits with, and how to go on with them. */
export function useActivePendingToolConfirmationInteraction(
  message: ChatMessage,
  parts: readonly MessagePart[],
  locale: string
): PendingToolConfirmationInteraction | null {
  // useSendAnswers makes a new function on every render; used directly as a dependency, it would
  // rebuild the interaction each time.
  const sendAnswers = useSivoStableCallback(useSendAnswers())
  const isEnforced = useAppSetting("webSearchConfirmationEnforced").value
  return useMemo(() => {
    const place = { parts, locale, webSearchConfirmationEnforced: isEnforced }
    const items = getPendingToolConfirmationItems(message, place)
    // What is still being written may ask for more, and all of it is answered together.
    const isGrowing =
      message.generationStatus === "in-progress" &&
      message.contentChunks?.some(isPendingConfirmation)
    if (items.length === 0 || isGrowing) return null
    const { id, version } = message
    // A new version of the message or a different set of items gives another id, so answers held
    // for the old one aren't applied to it.
    return {
      id: JSON.stringify([id, version, ...items.map((item) => item.id)]),
      items,
      async submitAnswers(answers) {
        // Throws if an item has no answer, before anything is sent.
        const results = toCallbackResults(message, items, answers)
        const isAwaited = (known?: ChatMessage) => isStillAsked(known, message)
        const outcome = await sendAnswers(message, results, isAwaited)
        // Not for "late": then another window's answers counted, and these may have allowed what
        // those refused.
        if (outcome === "taken") {
          const origins = collectPersistedBrowserOpenTabOrigins(items, answers)
          syncTrustedBrowserOrigins(origins, desktopApi?.trustBrowserDomain)
        }
        // "late" is over too, so the caller lets go of its answers; only "lost" keeps them for
        // another try.
        return outcome !== "lost"
      }
    }
  }, [sendAnswers, isEnforced, locale, message, parts])
}

/**
 * The shown message says which ids were asked about, the cached one whether they still wait. The
 * second check matters even without plain calls: it also fails when the cached message is gone or
 * was canceled since.
 */
function isStillAsked(cachedMessage: ChatMessage | undefined, shownMessage: ChatMessage): boolean {
  const chunks = shownMessage.contentChunks ?? []
  const callbackIds = chunks.filter(isPendingConfirmation).map(({ callbackId }) => callbackId)
  const toolCallIds = getPlainPendingCalls(chunks).map(({ id }) => id)
  return (
    (callbackIds.length === 0 || messageAwaitsTaskCallbackResults(cachedMessage, callbackIds)) &&
    messageAwaitsToolCallConfirmations({ cachedMessage, shownMessage, toolCallIds })
  )
}
