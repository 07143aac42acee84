/*
 * Opens a dialog over the window and plays an invented chat in it with the app's own chat
 * components. The hook at the end keeps the messages in React state: a question appears whole, its
 * answer grows piece by piece, and the end of one answer begins the next turn. The thread reads
 * them through a context value that covers the real chat's messages. Unmounting stops the running
 * timer.
 */
import { useEffect, useMemo, useState } from "react"
import { PRODUCT_TYPES, type ChatMessage } from "#shared/records/chat/index.ts"
import {
  SivoDialog,
  SivoDialogContent,
  SivoDialogTitle
} from "../../../base/design-system/index.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import { ChatContainer, ChatProvider, useChat } from "../../../talk/conversation/index.ts"
import { ReactionPromptProvider } from "../../../talk/messages/index.ts"
import { ChatThread } from "../../../talk/thread/index.ts"
import { buildSimulatedTurns } from "./buildSimulatedTurns.ts"
import { makeContent, makeMessage } from "./makeMessage.ts"
import { streamText } from "./streamText.ts"

export interface StressTestChatProps {
  readonly onClose: () => void
}

export function StressTestChat({ onClose }: StressTestChatProps) {
  return (
    <SivoDialog open onOpenChange={(isOpen) => !isOpen && onClose()}>
      <SivoDialogContent size="lg" aria-describedby={undefined} className="h-dvh w-dvw">
        <SivoDialogTitle className="p-4">Stress test (simulated)</SivoDialogTitle>
        <ChatInputProvider>
          <ChatContainer productType={PRODUCT_TYPES.CHAT} isTemporary newChatName="stress test">
            <ReactionPromptProvider>
              <SimulatedThread />
            </ReactionPromptProvider>
          </ChatContainer>
        </ChatInputProvider>
      </SivoDialogContent>
    </SivoDialog>
  )
}

/** The chat's own thread with messages that are nowhere else: neither in the page's copies nor at the service. */
function SimulatedThread() {
  const chat = useChat()
  const messages = useSimulatedMessages()
  const isGenerating = messages.at(-1)?.generationStatus === "in-progress"
  // The overrides come after the spread, so that they replace what the surrounding container says
  // of its own chat. Everything else the thread asks for still comes from there.
  const value = useMemo(
    () => ({ ...chat, messages, isGenerating, isReadOnly: true }),
    [chat, messages, isGenerating]
  )
  // The first render has no messages, since the effect fills them in afterwards, so the thread
  // mounts with a question and an empty answer already there.
  return (
    <ChatProvider value={value}>
      <div className="flex min-h-0 flex-1 flex-col">{messages.length > 0 && <ChatThread />}</div>
    </ChatProvider>
  )
}

function useSimulatedMessages(): readonly ChatMessage[] {
  const [messages, setMessages] = useState<readonly ChatMessage[]>([])
  useEffect(() => {
    const turns = buildSimulatedTurns()
    // Holds the stopper of the stream that runs now. Each turn replaces it, and the cleanup calls
    // it through a closure to reach the latest one.
    let stop = (): void => {}
    const play = (turn: number, before: readonly ChatMessage[]): void => {
      const simulated = turns[turn]
      if (!simulated) return
      const { userText, agentText } = simulated
      const role = "assistant"
      const question = makeMessage({
        turn,
        role: "user",
        text: userText,
        generationStatus: "success"
      })
      const answer = makeMessage({ turn, role, text: "", generationStatus: "in-progress" })
      const earlier = [...before, question]
      setMessages([...earlier, answer])
      stop = streamText(agentText, (text, isComplete) => {
        const generationStatus = isComplete ? "success" : "in-progress"
        // Built anew from the fixed earlier messages, so that a longer text replaces the answer
        // instead of adding another. Spreading the answer keeps its id and creation time.
        const all = [...earlier, { ...answer, ...makeContent(text), generationStatus } as const]
        setMessages(all)
        // Runs from a timer, after the assignment to stop above, so the next turn's stopper is not
        // overwritten by this one. Past the last turn, play returns and the chat stays as it is.
        if (isComplete) play(turn + 1, all)
      })
    }
    play(0, [])
    return () => stop()
  }, [])
  return messages
}
