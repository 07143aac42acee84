/*
 * Shows an `ExampleConversation` in a `ChatShell`, with a row of buttons that change it. The
 * buttons call the conversation's methods, the conversation replaces its state, and the
 * subscription renders the chat again with the new messages. Nothing about the chat itself is kept
 * in the component.
 */
import { useEffect, useMemo, useSyncExternalStore } from "react"
import { SivoButton, SivoFlex } from "../../../base/design-system/index.ts"
import { MessageView } from "../../message-parts/examples/aMessageView.tsx"
import { ChatScrollToBottomButton } from "../../thread/index.ts"
import { ChatShell } from "../ChatShell.tsx"
import type { FloatingSlotProps } from "../ChatShellConversation.tsx"
import type { EarlierHistory } from "../ConversationScroll.ts"
import type { ExampleConversation, ExampleMessage } from "./ExampleConversation.ts"

const getItemKey = ({ key }: ExampleMessage): string => key

const renderItem = ({ message, isGenerating, isLast, picture }: ExampleMessage) => (
  <>
    <MessageView message={message} isGenerating={isGenerating} isLastMessage={isLast} />
    {picture && <img src={picture} alt="A range of hills" className="mx-auto rounded-card-md" />}
  </>
)

const renderFloatingSlot = ({ isAtEnd, scrollToEnd }: FloatingSlotProps) =>
  !isAtEnd && <ChatScrollToBottomButton label="Go to the end" onClick={scrollToEnd} />

/** Its buttons stand for what happens to a reader. */
export function ExampleChat({ conversation }: { readonly conversation: ExampleConversation }) {
  // React compares the results of `getState` by identity, which works because the conversation
  // keeps one state object until something changes.
  const state = useSyncExternalStore(conversation.subscribe, conversation.getState)
  const { messages, hasOlder, askedKey, isGenerating, requestCount } = state
  // The effect does nothing but hand over `stop` as its cleanup, so the timer of a running answer
  // ends when the component goes or gets another conversation.
  useEffect(() => conversation.stop, [conversation])
  // Chunks render this component many times a second. The memo keeps one history object through
  // them, until `hasOlder` or the conversation changes.
  const earlierHistory = useMemo(
    (): EarlierHistory =>
      hasOlder
        ? { status: "available", loadWithinScreen: true, load: () => conversation.loadOlder() }
        : { status: "none" },
    [conversation, hasOlder]
  )
  const situations: Readonly<Record<string, () => void>> = {
    Ask: conversation.ask,
    Stop: conversation.stop,
    "One chunk": () => conversation.addChunk(),
    "Older page": () => void conversation.loadOlder(0),
    "Late picture": () => conversation.showPicture(messages.at(-6)?.key ?? ""),
    "Edit the question": conversation.edit,
    "Shrink the answer": conversation.shrink
  }
  // No exchange is active until something has been asked. After that the exchange stays active
  // when its answer ends, with `isGenerating` false.
  return (
    <div className="flex h-screen flex-col bg-default">
      <ChatShell
        conversationKey="example"
        label="Conversation"
        items={messages}
        getItemKey={getItemKey}
        renderItem={renderItem}
        activeExchange={askedKey === null ? null : { itemKey: askedKey, isGenerating }}
        requestKey={requestCount}
        earlierHistory={earlierHistory}
        renderFloatingSlot={renderFloatingSlot}
      />
      <SivoFlex gap={1.5} wrap="wrap" justifyContent="center" className="px-4 pb-4">
        {Object.entries(situations).map(([name, happen]) => (
          <SivoButton key={name} variant="secondary" onClick={happen}>
            {name}
          </SivoButton>
        ))}
      </SivoFlex>
    </div>
  )
}
