/*
 * Decides what a submitted composer record becomes. `submit` tries in turn a waiting taker, the
 * compact command, a change to a message taken back, and a new message, which `send` starts,
 * steers into the running turn or queues. `steer` goes through the composer's own submission and
 * tells `submit` of its wish by a shared ref. False from `submit` means that nothing was sent.
 */
import { useRef } from "react"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useChatInput, type ChatInputRecord } from "../../../talk/composer/index.ts"
import type { MessageToSend, SessionActions } from "../live-session/SessionActions.ts"
import { isOptimisticSessionId } from "../session-model/messageIds.ts"
import { parseCompactCommand, type CompactCommand } from "./compaction/compactCommand.ts"
import { getAttachmentsFromFormData } from "./payload/messageFiles.ts"
import { sendQueuedMessageNow } from "./queue/sendQueuedMessageNow.ts"
import type { SessionComposerProps } from "./SessionComposer.tsx"
import type { useTakenBackMessage } from "./set-aside/useTakenBackMessage.ts"
import { getMessageKeyOf } from "./useCodeFiles.ts"
import { useReadMessage } from "./useReadMessage.ts"
import type { TurnIdempotencyKey } from "./useTurnIdempotencyKey.ts"

interface SessionSubmitOptions extends Pick<
  SessionComposerProps,
  "sessionId" | "taker" | "getMessageContext"
> {
  readonly actions: SessionActions
  readonly hostKind: string
  readonly activeTurn: CodeSessionState["activeTurn"]
  readonly turnQueue: CodeSessionState["turnQueue"]
  readonly canUseFileUpload: boolean
  readonly messageKey: TurnIdempotencyKey
  readonly takenBack: ReturnType<typeof useTakenBackMessage>
  /** Null where the conversation can't be summarised. */
  readonly compact: ((command: CompactCommand) => boolean | Promise<boolean>) | null
  /**
   * Awaited while the session has just an optimistic id; the string it yields is not used here.
   */
  readonly whenReady: () => Promise<string>
}

/** What becomes of what stands in the composer: an answer, a command, a change, or something new to say. */
export function useSessionSubmit(options: SessionSubmitOptions) {
  const { actions, activeTurn, canUseFileUpload, hostKind, messageKey, takenBack } = options
  const t = useTranslations("Code.composer.queue")
  const input = useChatInput()
  // A ref, because `submit` has to see the change at once, without a render in between.
  const isSteerWanted = useRef(false)
  const readMessage = useReadMessage({
    hostKind,
    canUseFileUpload,
    skillAccess: hostKind === "local" && activeTurn ? "busy_local" : "allowed"
  })

  /** From here on the session keeps the message. One that does not arrive shows so in the transcript. */
  const send = useSivoStableCallback((message: MessageToSend, isSteer: boolean): true => {
    // Without a running turn the message is simply sent, even if steering was wanted, as there is
    // no turn to steer.
    const sending = (): Promise<void> => {
      if (!activeTurn) return actions.sendMessage(message)
      return isSteer
        ? actions.steerMessage(message, activeTurn.id)
        : actions.enqueueMessage(message)
    }
    // Nobody waits for the delivery: the caller gets true at once, and a failure goes to the
    // console.
    sending().catch((error: unknown) => console.warn("A message was not taken", { error }))
    return true
  })

  const submit = useSivoStableCallback((record: ChatInputRecord): boolean | Promise<boolean> => {
    const { compact, getMessageContext, sessionId, taker, whenReady } = options
    // Read before anything is awaited, since `steer` lowers the flag again when the submission
    // settles.
    const isSteer = isSteerWanted.current
    if (taker?.current) {
      taker.current.take()
      return false
    }
    // Not looked for while a message is taken back: words that read like the command are then
    // saved as that message's new text.
    const command = compact && !takenBack.message ? parseCompactCommand(record) : undefined
    if (compact && command) return compact(command)
    const payload = readMessage(record)
    if (!payload) return false
    const messageContext = getMessageContext?.()
    const message = {
      content: payload.content,
      // The files wait for a message of this name.
      idempotencyKey: getMessageKeyOf(record.files) ?? messageKey.ensure(),
      attachments: getAttachmentsFromFormData({ data: record, canUseFileUpload }),
      ...(messageContext && { messageContext })
    }
    // Has to follow the building of the message, which uses the key. The next message then gets a
    // key of its own.
    messageKey.reset()
    // Null or undefined from `save` lets the message go on to be sent; any other answer, false
    // included, ends here. With an optimistic id the message waits for the session and goes
    // without steering.
    return (
      takenBack.save(message) ??
      (isOptimisticSessionId(sessionId)
        ? whenReady().then(() => send(message, false))
        : send(message, isSteer))
    )
  })

  /** Lets the running turn hear what stands here, or else what waits first. */
  const steer = useSivoStableCallback(() => {
    const [first] = options.turnQueue?.items ?? []
    // An empty composer with a turn running and messages queued: the first in the queue goes to
    // the turn now. Words in the composer come before the queue.
    if (first && activeTurn && !input.current?.hasMessage()) {
      sendQueuedMessageNow(actions, first, activeTurn.id).catch(() =>
        toast.error(t("steer_failed"))
      )
      return
    }
    isSteerWanted.current = true
    // Runs whether the submission succeeds or fails; a flag left up would turn the next ordinary
    // message into a steering one.
    const end = () => {
      isSteerWanted.current = false
    }
    input.current?.submitWithOverride({}).then(end, end)
  })
  return { submit, steer }
}
