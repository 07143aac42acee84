/*
 * Puts one callback card into a small working chat, for the gallery and the tests. `Chat` keeps
 * the callback's result as state and builds the part, the message and the host around it. When the
 * card resumes the conversation, the answer goes to `onResume`. If it is taken, the result becomes
 * "submitted" and the card renders again with it.
 */
import { useState, type ComponentType } from "react"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import type { ChunkOf, TaskCallbackAnswer, TaskCallbackResult } from "#shared/records/chat/index.ts"
import { SivoKeybindingProvider } from "../../../../base/keybindings/index.ts"
import { ChatInput, ChatInputProvider, useChatInput } from "../../../composer/index.ts"
import { TalkHostContext, type TalkHost } from "../../../host/index.ts"
import { MessageContext } from "../../../message-model/index.ts"

type Callback = ChunkOf<"task_callback">

export interface WaitingAnswerProps {
  readonly Card: ComponentType<{ readonly part: Callback }>
  readonly callbackName:
    | "ask_enable_connector"
    | "ask_enable_skill"
    | "ask_retry_or_continue_rate_limit"
  readonly input: Callback["input"]
  readonly result?: TaskCallbackResult
  /** Each has choices of its own. */
  readonly callbackId?: string
  /** Tells whether the service takes an answer. */
  readonly onResume?: (result: TaskCallbackAnswer) => boolean | Promise<boolean>
  /**
   * Spread over the host last, so it can replace any default, such as `isReadOnly`.
   */
  readonly chat?: Partial<TalkHost>
}

/** An answer that waits with one callback, above a composer. */
export function WaitingAnswer(props: WaitingAnswerProps) {
  return (
    <SivoKeybindingProvider>
      <ChatInputProvider>
        <Chat {...props} />
      </ChatInputProvider>
    </SivoKeybindingProvider>
  )
}

function Chat({
  Card,
  callbackName,
  input,
  callbackId = "callback",
  onResume,
  chat,
  ...given
}: WaitingAnswerProps) {
  // `given.result` counts for the first render alone; a later change of the prop is not picked up.
  const [result, setResult] = useState<TaskCallbackResult>(given.result ?? { status: "pending" })
  const part = { type: "task_callback", callbackId, callbackName, input, result } as Callback
  const message = aMessage({ id: "answer", role: "assistant", contentChunks: [part] })
  const conversation = {
    messages: [message],
    forgetUnsentAnswers() {},
    async refreshMessages() {},
    // Looks at the first answer alone. Without an `onResume` the answer counts as taken; a false
    // from it leaves the result as it was, so the card keeps waiting, and the false is returned to
    // the caller.
    async onTaskCallbackResume(_: unknown, [answer]: readonly TaskCallbackAnswer[]) {
      const isTaken = (await onResume?.(answer!)) ?? true
      if (isTaken) setResult({ status: "submitted", value: answer!.result })
      return isTaken
    }
  }
  const value = { conversation, messages: [message], isGenerating: false, isReadOnly: false }
  return (
    <TalkHostContext value={{ ...value, error: null, ...chat } as unknown as TalkHost}>
      <MessageContext value={message}>
        <div className="mx-auto flex w-[min(var(--measure),100%-2*var(--hang))] flex-col gap-3.5">
          <Card part={part} />
        </div>
        <Composer />
      </MessageContext>
    </TalkHostContext>
  )
}

/**
 * Asks for the focus when it mounts, as a composer in a chat does, so a card that expects the
 * focus is tried against it. What is submitted goes nowhere.
 */
const Composer = () => (
  <div className="mx-auto mt-4 w-full max-w-[calc(var(--measure)+2*var(--hang))]">
    <ChatInput ref={useChatInput()} hasAutoFocus onSubmit={() => true} />
  </div>
)
