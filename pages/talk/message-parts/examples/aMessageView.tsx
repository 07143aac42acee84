/*
 * Builds the messages of the examples and draws them with harmless defaults, so that an example
 * names only what sets it apart. `anAnswer` is made from `aQuestion`, and that from `aMessage`;
 * the caller's fields are spread last and win over the defaults.
 */
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import type { ChatMessage, ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"
import { Message, type MessageProps } from "../../messages/index.ts"

const doNothing = () => {}

/** A message as a chat shows it, the last one of its chat. */
export function MessageView({
  isGenerating = false,
  isLastMessage = true,
  ...props
}: Pick<MessageProps, "message"> & Partial<MessageProps>) {
  // `props` comes last, so an example can replace the settings above it, even `isLastTurn`, which
  // otherwise follows `isLastMessage`.
  return (
    <Message
      isGenerating={isGenerating}
      isReadOnly={false}
      isLastTurn={isLastMessage}
      isLastMessage={isLastMessage}
      handleEdit={doNothing}
      handleRewrite={doNothing}
      handleToolCallConfirmation={doNothing}
      user={null}
      session={null}
      productType="chat"
      {...props}
    />
  )
}

/**
 * Months count from 0, so this is 12 March, in the local time zone.
 */
export const aQuestion = (fields: Partial<ChatMessage> = {}): ChatMessage =>
  aMessage({ id: "question", createdAt: new Date(2026, 2, 12, 9, 14), ...fields })

/**
 * Has the time of the question too, unless `fields` brings another.
 */
export const anAnswer = (
  contentChunks: readonly ContentChunk[],
  fields: Partial<ChatMessage> = {}
): ChatMessage =>
  aQuestion({ id: "answer", role: "assistant", contentChunks: [...contentChunks], ...fields })

export const aText = (text: string): ChunkOf<"text"> => ({ type: "text", text })

/** A finished call of a second, from the moment `at`. */
export const aToolCall = (fields: Partial<ChunkOf<"tool_call">> = {}): ChunkOf<"tool_call"> => ({
  type: "tool_call",
  id: "call",
  name: "web_search",
  isDone: true,
  success: true,
  startTime: 0,
  endTime: 1000,
  ...fields
})
