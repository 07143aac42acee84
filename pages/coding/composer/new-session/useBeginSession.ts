import type { CodeSession, NewSession } from "#shared/service/code/sessions.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { useCodeTRPC } from "../../../service/code-procedures/index.ts"
import type { ChatInputRecord } from "../../../talk/composer/index.ts"
import { getAttachmentsFromFormData } from "../payload/messageFiles.ts"
import { createSession } from "./createSession.ts"
import { useNewSessionExchange } from "./NewSessionExchangeProvider.tsx"
import { noteBeginning } from "./unmadeSessions.ts"
import { useTellStartFailure } from "./useTellStartFailure.ts"
import { isUnanswered, type useUnfinishedStart } from "./useUnfinishedStart.ts"

export interface BeginSessionOptions {
  readonly draftName: string
  readonly draftProjectId: string | null
  readonly canUseFileUpload: boolean
  readonly start: ReturnType<typeof useUnfinishedStart>
  /** The session can be shown, under an id of this page. */
  readonly onStart: (session: CodeSession) => void
  /** The service has made it, under its own id. */
  readonly onCreated: (session: CodeSession, startedAs: CodeSession) => void
  /** It was not made, and its message is a draft again. Gives true when it has told why. */
  readonly onFailed?: ((startedAs: CodeSession, error: unknown) => unknown) | undefined
}

/** Asks the service for a session, and shows it meanwhile. Tells whether it was made. */
export function useBeginSession({
  draftName,
  draftProjectId,
  canUseFileUpload,
  start,
  onStart,
  onCreated,
  onFailed
}: BeginSessionOptions) {
  const procedures = useCodeTRPC()
  const exchange = useNewSessionExchange()
  const tellFailure = useTellStartFailure(draftProjectId)

  return (request: NewSession, record: ChatInputRecord): Promise<boolean> => {
    const { idempotencyKey, content, worktree } = request
    start.keep(request, record.message)
    noteBeginning(idempotencyKey, draftName)
    const { session, created } = createSession(procedures, request)
    const attachments = getAttachmentsFromFormData({ data: record, canUseFileUpload })
    exchange?.beginExchange({
      sessionId: session.id,
      entered: { attachments, optimisticContent: content }
    })
    onStart(session)
    return created.then(
      (made) => {
        start.end(idempotencyKey, made)
        onCreated(made, session)
        return true
      },
      (error: unknown) => {
        logFailure("A session could not be started", { error })
        start.fail(idempotencyKey, isUnanswered(error))
        tellFailure({
          session,
          error,
          wasInWorktree: worktree !== undefined,
          tellReason: () => onFailed?.(session, error) === true
        })
        return false
      }
    )
  }
}
