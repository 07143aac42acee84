import { useEffect, useMemo, useState, useSyncExternalStore, type RefObject } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { UserContentInput } from "#shared/service/code/content.ts"
import {
  toast,
  useSivoConfirmDialog,
  useSivoStableCallback
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { logFailure } from "../../../../base/telemetry/index.ts"
import type {
  ComposerDraft,
  ComposerRewind,
  SessionComposerHandle
} from "../../../../coding/composer/index.ts"
import { toUserContentInput } from "../../../../coding/session-records/index.ts"
import type {
  MessageToSend,
  ThreadItem,
  UserMessageItem
} from "../../../../coding/session/index.ts"
import { useCodeSession } from "../../../../coding/session/index.ts"
import { keepForAccount } from "../../../../service/account-change/index.ts"
import { useCodeTelemetry, useCodeTRPCClient } from "../../../../service/code-procedures/index.ts"
import { SessionRewind, type RewindComposer, type RewindEvents } from "./SessionRewind.ts"

interface SessionRewindOptions {
  readonly projectId: string
  readonly sessionId: string
  readonly composer: RefObject<SessionComposerHandle | null>
}

/** By session: whoever comes back to one finds its message as it was left. */
const rewinds = new Map<string, SessionRewind<ComposerDraft>>()

keepForAccount({ reset: () => rewinds.clear() })

function getSessionRewind(sessionId: string): SessionRewind<ComposerDraft> {
  const rewind = rewinds.get(sessionId) ?? new SessionRewind<ComposerDraft>()
  rewinds.set(sessionId, rewind)
  return rewind
}

/** Taking messages of this session back. */
export function useSessionRewind({ projectId, sessionId, composer }: SessionRewindOptions) {
  const t = useTranslations("Code.session.thread.rewind")
  const { sessions } = useCodeTRPCClient()
  const confirmStop = useConfirmStop()
  const events = useRewindEvents(projectId, sessionId)
  const rewind = getSessionRewind(sessionId)
  const { pending, cutEntryId } = useSyncExternalStore(rewind.subscribe, rewind.getState)
  const [ofPage] = useState<RewindComposer<ComposerDraft>>(() => ({
    restoreRewoundMessage: (item) => composer.current?.restoreRewoundMessage(item) ?? null,
    keepEditAsDraft: (draftBefore) => composer.current?.keepEditAsDraft(draftBefore)
  }))

  const activeTurnId = useCodeSession().state?.activeTurn?.id
  const hearTurn = useSivoStableCallback(() => rewind.turnStarted(ofPage, events))
  useEffect(() => {
    if (activeTurnId !== undefined) hearTurn()
  }, [activeTurnId, hearTurn])

  const start = useSivoStableCallback((item: UserMessageItem, items: readonly ThreadItem[]) => {
    const later = items.slice(items.indexOf(item) + 1)
    const laterCount = later.filter(({ type }) => type === "user-message").length
    rewind.start(item, laterCount, ofPage, events)
  })
  const send = useSivoStableCallback(async (message: MessageToSend): Promise<boolean> => {
    const { content, idempotencyKey = crypto.randomUUID(), messageContext } = message
    const entryId = rewind.getState().pending?.entryId
    if (entryId === undefined) return false
    const edited = {
      sessionId,
      entryId,
      idempotencyKey,
      content: toUserContentInput(content).map((part) => withOwnTarget(part, sessionId)),
      ...(messageContext && { messageContext })
    }
    try {
      const outcome = await rewind.send(
        { send: (options) => sessions.editMessage.mutate({ ...edited, ...options }), confirmStop },
        ofPage,
        events
      )
      return outcome === "sent" || outcome === "sent_stopping_background_processes"
    } catch (error) {
      logFailure("Failed to send a message that was taken back", { error })
      toast.error(t("failed"))
      return false
    }
  })
  const isPending = pending !== null
  const ofComposer = useMemo<ComposerRewind | null>(
    () => (isPending ? { send, onCancel: () => rewind.cancel(ofPage) } : null),
    [isPending, send, rewind, ofPage]
  )
  return { cutEntryId, start, ofComposer }
}

/** In a copy, the remarks of copied messages still name the session that they were made in. */
const withOwnTarget = (part: UserContentInput, sessionId: string): UserContentInput =>
  part.type === "annotation" && part.target
    ? { ...part, target: { ...part.target, sessionId } }
    : part

function useRewindEvents(projectId: string, sessionId: string): RewindEvents {
  const t = useTranslations("Code.session.thread.rewind")
  const { trackCodeEvent } = useCodeTelemetry({ projectId, sessionId })
  return {
    onClick: (laterUserMessageCount) =>
      trackCodeEvent(TrackingEventName.OSKA_REWIND_CLICKED, {
        later_user_message_count: laterUserMessageCount
      }),
    onCancel: (reason) =>
      trackCodeEvent(TrackingEventName.OSKA_REWIND_DONE, {
        status: "cancelled",
        cancel_reason: reason
      }),
    onInterrupt: (holdsFollowUp) =>
      void toast.info(t(holdsFollowUp ? "interrupted_follow_up" : "interrupted"))
  }
}

/** Asks before commands are stopped that a message has started. */
function useConfirmStop(): (commands: readonly string[]) => Promise<boolean> {
  const t = useTranslations("Code.session.thread.rewind")
  const { confirm } = useSivoConfirmDialog()
  return (commands) =>
    new Promise((answer) =>
      confirm({
        title: t("stop_title"),
        description: (
          <>
            {t("stop_description", { count: commands.length })}
            {commands.map((command, place) => (
              // One command may run twice.
              // oxlint-disable-next-line react/no-array-index-key
              <code key={place} dir="ltr" className="mt-1 line-clamp-3 font-mono wrap-anywhere">
                {command}
              </code>
            ))}
          </>
        ),
        confirm: { label: t("stop_confirm"), isDestructive: true, onClick: () => answer(true) },
        onClose: () => answer(false)
      })
    )
}
