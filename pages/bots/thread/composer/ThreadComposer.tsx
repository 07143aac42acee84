import { useEffect, useLayoutEffect, useRef, useState } from "react"
import { flushSync } from "react-dom"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { isFocusLost, useMediaQuery } from "../../../base/design-system/index.ts"
import { AttachmentAcceptsAnyFileProvider } from "../../../talk/attachments/index.ts"
import { ChatInputContainer, useChatInput } from "../../../talk/composer/index.ts"
import {
  AskTray,
  CompactTray,
  TRAY_FOLDED,
  useHeldClaim,
  useTrayAsks,
  type AskTrayHandle,
  type TrayView
} from "../../asks/index.ts"
import { useNow } from "../../faces/index.ts"
import type { QuoteTarget } from "../quotes/QuoteTarget.ts"
import { AnswerComposer } from "./AnswerComposer.tsx"
import { MessageComposer, type MessageComposerProps } from "./MessageComposer.tsx"
import type { ThreadComposerTarget, ThreadWriting } from "./ThreadWriting.ts"

export interface ThreadComposerProps extends Omit<MessageComposerProps, "ref" | "hasAutoFocus"> {
  /** What the bot puts before its user in this thread. Null where all of that is shown elsewhere. */
  readonly inbox: readonly InboxItem[] | null
  readonly computerCount: number
  readonly writing: ThreadWriting
}

/** At the foot of a thread: what waits for an answer, and where one writes. */
export function ThreadComposer({ inbox, computerCount, writing, ...message }: ThreadComposerProps) {
  const { botId, botName, threadId } = message
  const { claims } = writing
  const now = useNow()
  const input = useChatInput()
  const asks = useTrayAsks({ botId, botName, threadId, inbox, now })
  const [view, setView] = useState<TrayView>(TRAY_FOLDED)
  const tray = useRef<AskTrayHandle>(null)
  const open = asks.filter(({ item }) => item.status === "open")
  const claim = useHeldClaim(claims, new Set(open.map(({ key }) => key)))

  // Later the focus is where its user has left it.
  const [hasAnswered, setHasAnswered] = useState(false)
  if (claim && !hasAnswered) setHasAnswered(true)

  const messages = useRef<ThreadComposerTarget>(null)
  const answers = useRef<QuoteTarget>(null)
  useLayoutEffect(() => {
    const current = () => answers.current ?? messages.current
    /** What is for the bot itself is no answer. */
    const toMessages = () => {
      if (claim) flushSync(() => claims.setAside(claim.cardId))
      return messages.current
    }
    writing.setComposer({
      quote: (source, note) => current()?.quote(source, note) ?? false,
      focus: () => current()?.focus(),
      insert: (text) => toMessages()?.insert(text),
      restore: (unsent) => toMessages()?.restore(unsent)
    })
    return () => writing.setComposer(null)
  }, [writing, claims, claim])
  useEffect(() => {
    // Up from an empty field leads to what waits above it, whichever composer has the field now.
    const enter = () => tray.current?.enter() ?? false
    input.current?.setSuggestions({ focusFirst: () => false, focusLast: enter })
  })

  const Tray = useMediaQuery("(max-height: 560px)") ? CompactTray : AskTray
  const toComposer = (): void => input.current?.focus()
  return (
    <ChatInputContainer className="composer-at-end pb-4">
      <Tray
        ref={tray}
        asks={asks}
        view={view}
        onView={setView}
        now={now}
        computerCount={computerCount}
        claims={claims}
        onLeave={toComposer}
      />
      {claim ? (
        <AnswerComposer
          key={`${claim.cardId} ${claim.answer.question}`}
          ref={answers}
          answer={claim.answer}
          botName={botName}
          onAnswered={() => {
            flushSync(() => claims.release(claim))
            // A card with more questions has taken the focus back.
            if (isFocusLost()) toComposer()
          }}
          onLeave={() => {
            flushSync(() => claims.setAside(claim.cardId))
            toComposer()
          }}
        />
      ) : (
        // A bot has a computer of its own, for whatever it gets.
        <AttachmentAcceptsAnyFileProvider value>
          <MessageComposer {...message} ref={messages} hasAutoFocus={!hasAnswered} />
        </AttachmentAcceptsAnyFileProvider>
      )}
    </ChatInputContainer>
  )
}
