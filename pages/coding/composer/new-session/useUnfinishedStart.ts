import { useEffect, useEffectEvent, useMemo } from "react"
import { isRetryableError } from "#shared/helpers/retry/index.ts"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { CodeSession, NewSession } from "#shared/service/code/sessions.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { extractProcedureErrorDetails, queryClient } from "../../../service/query/index.ts"
import {
  composerDrafts,
  getNewSessionDraftName,
  readDraft,
  useChatInput,
  type EditorContent
} from "../../../talk/composer/index.ts"
import {
  findSessionInCache,
  getOptimisticSessionId,
  isOptimisticSessionId
} from "../../session-records/index.ts"
import { useMoveSessionDraft } from "../draftOwners.ts"
import { emptyContent } from "../set-aside/useEditedWords.ts"
import { tellSessionIsMade } from "../useReadySession.ts"
import { createSession } from "./createSession.ts"
import { KeptStart, type Start } from "./KeptStart.ts"
import { onFailedStart } from "./unmadeSessions.ts"

/** By key. What this page has begun goes on by itself. */
const begun = new Set<string>()

/**
 * Keeps what was asked for until the service has answered. If the app was killed meanwhile, it is asked for
 * once more: the key makes it the same session, and its message leaves the draft. If only the answer was lost,
 * the lists tell of the session later.
 */
export function useUnfinishedStart(projectId: string | null) {
  const t = useTranslations("Code.composer")
  const procedures = useCodeTRPC()
  const input = useChatInput()
  const { push } = useAppNavigationActions()
  const moveDraft = useMoveSessionDraft()
  const account = useSession()?.session
  const drafts = account && composerDrafts(account)
  const kept = useMemo(() => new KeptStart(account, projectId), [account, projectId])

  const operations = useMemo(
    () => ({
      /** The same words go under the same key: the service makes one session of them. */
      findKey(request: Omit<NewSession, "idempotencyKey">): string | undefined {
        const start = kept.read()
        return start && isSameWork(start.request, request)
          ? start.request.idempotencyKey
          : undefined
      },
      /** Whether the service may have a session of this key, with other words. */
      wasAsked: (idempotencyKey: string): boolean =>
        kept.read()?.request.idempotencyKey === idempotencyKey,
      keep(request: NewSession, message: EditorContent): void {
        begun.add(request.idempotencyKey)
        kept.write({ request, message: [...message] })
      },
      /** What was said in the session before it had its id goes along. */
      end(idempotencyKey: string, { id }: CodeSession): void {
        const startedAs = getOptimisticSessionId(idempotencyKey)
        moveDraft(startedAs, id)
        tellSessionIsMade(startedAs, id)
        kept.forget(idempotencyKey)
      },
      fail(idempotencyKey: string, isUnanswered: boolean): void {
        const start = kept.read()
        if (start?.request.idempotencyKey !== idempotencyKey) return
        kept.write(isUnanswered ? { ...start, isUnanswered } : null)
      }
    }),
    [kept, moveDraft]
  )

  const takeUp = useEffectEvent((session: CodeSession, { request, message }: Start): void => {
    operations.end(request.idempotencyKey, session)
    const composer = input.current
    if (composer) {
      if (isEqual(composer.getValues().message, message)) composer.setValues(emptyContent)
      return
    }
    const draftName = getNewSessionDraftName(projectId)
    const draft = drafts?.read(draftName)
    if (draft && isEqual(readDraft(draft).message, message)) drafts?.forget(draftName)
  })
  const finish = useEffectEvent(async (start: Start): Promise<void> => {
    const { request } = start
    begun.add(request.idempotencyKey)
    try {
      takeUp(await createSession(procedures, request).created, start)
    } catch (error) {
      // Its message is a draft, as after any other refusal.
      logFailure("A session that was begun before could not be started", { error })
      operations.fail(request.idempotencyKey, isUnanswered(error))
    }
  })
  const tellFound = useEffectEvent((session: CodeSession, start: Start): void => {
    if (!operations.wasAsked(start.request.idempotencyKey)) return
    takeUp(session, start)
    const { projectId, id: sessionId } = session
    const open = () => push(codeRoutes.session({ projectId, sessionId }))
    toast.info({ title: t("has_begun"), actions: [{ children: t("open_message"), onClick: open }] })
  })
  useEffect(() => {
    let isOver = false
    let stop: (() => void) | undefined
    const follow = async (): Promise<void> => {
      const start = await kept.whenLoaded()
      stop?.()
      if (!start || isOver) return
      if (start.isUnanswered) stop = whenListed(start, (session) => tellFound(session, start))
      else if (!begun.has(start.request.idempotencyKey)) await finish(start)
    }
    void follow()
    const stopHearing = onFailedStart(() => void follow())
    return () => {
      isOver = true
      stopHearing()
      stop?.()
    }
  }, [kept])
  return operations
}

/** The service may have made the session. */
export const isUnanswered = (error: unknown): boolean =>
  isRetryableError(error) && extractProcedureErrorDetails(error)?.code !== "TOO_MANY_REQUESTS"

/** With another model it is still the same work. With other rights it is not: one that has begun keeps its own. */
const isSameWork = (asked: NewSession, request: Omit<NewSession, "idempotencyKey">): boolean =>
  isEqual(withRightsOnly(asked), withRightsOnly(request))

const withRightsOnly = ({ config, ...work }: Omit<NewSession, "idempotencyKey">) => ({
  ...work,
  idempotencyKey: null,
  config: config?.approvalPolicy ?? null
})

function whenListed({ request }: Start, onListed: (session: CodeSession) => void): () => void {
  const startedAs = getOptimisticSessionId(request.idempotencyKey)
  const look = (): void => {
    const session = findSessionInCache(queryClient, startedAs)
    if (!session || isOptimisticSessionId(session.id)) return
    stop()
    onListed(session)
  }
  const stop = queryClient.getQueryCache().subscribe(look)
  look()
  return stop
}
