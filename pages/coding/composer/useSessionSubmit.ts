/*
 * Decides what happens to a submitted record and sends it on. Submit tries the possible meanings
 * in a fixed order: an answer for whoever has claimed the input, a compact command, the start of
 * longer work, a change to a message taken back, and last a new message. A new message is sent,
 * queued or steered depending on the running turn, or held until the service has made the session.
 * Steer shares this path by setting a flag that submit reads.
 */
import { useRef } from "react"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { toast, useSivoStableCallback } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { logFailure } from "../../base/telemetry/index.ts"
import { useSession } from "../../service/account/index.ts"
import { useCodeTRPC, useCodeTRPCClient } from "../../service/code-procedures/index.ts"
import { useChatInput, type ChatInputRecord } from "../../talk/composer/index.ts"
import { sessionAppContext } from "../live-apps/index.ts"
import { isOptimisticSessionId } from "../session-records/index.ts"
import {
  keptMessages,
  makeCodeSessionActions,
  type MessageToSend,
  type CodeSessionActions
} from "../session/index.ts"
import { parseCompactCommand, type CompactCommand } from "./compaction/compactCommand.ts"
import { getAttachmentsFromFormData } from "./payload/messageFiles.ts"
import { sendQueuedMessageNow } from "./queue/sendQueuedMessageNow.ts"
import type { SessionComposerProps } from "./SessionComposer.tsx"
import type { useTakenBackMessage } from "./set-aside/useTakenBackMessage.ts"
import { getMessageKeyOf } from "./useCodeFiles.ts"
import { useReadMessage } from "./useReadMessage.ts"
import type { TurnIdempotencyKey } from "./useTurnIdempotencyKey.ts"

/**
 * The key names the message to the service and also links it to the app context that was taken for
 * it.
 */
type KeyedMessage = MessageToSend & { readonly idempotencyKey: string }

interface SessionSubmitOptions extends Pick<SessionComposerProps, "sessionId" | "taker"> {
  readonly actions: CodeSessionActions
  readonly hostKind: string
  readonly activeTurn: CodeSessionState["activeTurn"]
  readonly turnQueue: CodeSessionState["turnQueue"]
  readonly canUseFileUpload: boolean
  readonly messageKey: TurnIdempotencyKey
  readonly takenBack: ReturnType<typeof useTakenBackMessage>
  readonly compact: (command: CompactCommand) => boolean | Promise<boolean>
  /** Null for a message that begins no goal and no loop. */
  readonly beginWork: (record: ChatInputRecord) => Promise<boolean> | null
  readonly whenReady: () => Promise<string>
}

/** What becomes of what stands in the composer: an answer, a command, a change, or something new to say. */
export function useSessionSubmit(options: SessionSubmitOptions) {
  const { actions, activeTurn, canUseFileUpload, hostKind, messageKey, takenBack } = options
  const t = useTranslations("Code.composer.queue")
  const input = useChatInput()
  const procedures = useCodeTRPC()
  const client = useCodeTRPCClient()
  const account = useSession()?.session
  const isSteerWanted = useRef(false)
  const readMessage = useReadMessage({
    hostKind,
    canUseFileUpload,
    skillAccess: hostKind === "local" && activeTurn ? "busy_local" : "allowed"
  })

  // Without a running turn there is nothing to steer or to queue behind, so the wish to steer is
  // dropped.
  const send = (message: KeyedMessage, isSteer: boolean): true => {
    if (!activeTurn) return follow(message, actions.sendMessage(message))
    return follow(
      message,
      isSteer ? actions.steerMessage(message, activeTurn.id) : actions.enqueueMessage(message)
    )
  }
  /** By then the page may show another session. */
  const sendToMade = (madeId: string, message: KeyedMessage): true => {
    // Actions are made anew for the id that the service gave, since those in the options belong to
    // the session on the page. Without an account the message is sent all the same, but without
    // opening the kept messages.
    const made = makeCodeSessionActions(madeId, procedures, client)
    if (account) made.open(keptMessages(account))
    return follow(message, made.sendMessage(message))
  }

  const submit = useSivoStableCallback((record: ChatInputRecord): boolean | Promise<boolean> => {
    const { beginWork, compact, sessionId, taker, whenReady } = options
    // Read at the start, because steer clears the flag once the submission has settled.
    const isSteer = isSteerWanted.current
    // Whoever has claimed the input gets it before anything is parsed. False tells the composer
    // that no message was sent.
    if (taker?.current) {
      taker.current.take()
      return false
    }
    // A message being changed is text to save, so it is read neither as a command nor as the start
    // of work.
    const command = takenBack.message ? undefined : parseCompactCommand(record)
    if (command) return compact(command)
    const begun = takenBack.message ? null : beginWork(record)
    if (begun !== null) return begun
    const payload = readMessage(record)
    if (!payload) return false
    // The files wait for a message of this name.
    const idempotencyKey = getMessageKeyOf(record.files) ?? messageKey.ensure()
    // Taken under the key of this message, so that the same key can accept it after the message
    // has arrived.
    const messageContext = sessionAppContext.current?.take(sessionId, idempotencyKey)
    const message = {
      content: payload.content,
      idempotencyKey,
      attachments: getAttachmentsFromFormData({ data: record, canUseFileUpload }),
      ...(messageContext && { messageContext })
    }
    // The message already holds its key, so the reset affects only the next one.
    messageKey.reset()
    const saving = takenBack.save(message)
    // Null means that no earlier message is being changed, and the record goes on as a new one.
    // Otherwise the result of saving decides, and the app context is accepted only if it
    // succeeded.
    if (saving !== null) {
      return saving.then((isSaved) => {
        if (isSaved) sessionAppContext.current?.acceptSubmission(idempotencyKey)
        return isSaved
      })
    }
    // An optimistic id is unknown to the service, so the message waits for the real one. It is
    // then sent plainly, even if steering was asked for.
    return isOptimisticSessionId(sessionId)
      ? whenReady().then((madeId) => sendToMade(madeId, message))
      : send(message, isSteer)
  })

  /** Lets the running turn hear what stands here, or else what waits first. */
  const steer = useSivoStableCallback(() => {
    // The queue has its turn only when the composer is empty; what the user has written goes
    // first.
    const [first] = options.turnQueue?.items ?? []
    if (first && activeTurn && !input.current?.hasMessage()) {
      sendQueuedMessageNow(actions, first, activeTurn.id).catch(() =>
        toast.error(t("steer_failed"))
      )
      return
    }
    // Submit takes just the record, so the wish reaches it through this ref.
    isSteerWanted.current = true
    const end = () => {
      isSteerWanted.current = false
    }
    // Both success and failure clear the flag. Left set, it would turn the next ordinary
    // submission into a steer.
    input.current?.submitWithOverride({}).then(end, end)
  })
  return { submit, steer }
}

/** From here on the session keeps the message. One that does not arrive shows so in the transcript. */
function follow({ idempotencyKey }: KeyedMessage, sending: Promise<void>): true {
  // The context is accepted only after the service has taken the message; a failure is logged and
  // leaves it unaccepted.
  sending.then(
    () => sessionAppContext.current?.acceptSubmission(idempotencyKey),
    (error: unknown) => logFailure("A message was not taken", { error })
  )
  // Given at once, without waiting for the sending, so the composer can treat the message as
  // handed over.
  return true
}
