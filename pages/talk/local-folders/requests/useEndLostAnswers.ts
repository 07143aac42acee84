/*
 * Ends the running answer once the bridge to this computer has failed while a computer call is
 * still open. The last message decides whether anything waits, and only then does the bridge state
 * get the api.
 */
import { useEffect, useMemo } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { useChat } from "../../conversation/index.ts"
import type { LocalFolderApi } from "../desktop/LocalFolderApi.ts"
import { useLocalBridgeState } from "../menu/useLocalBridgeState.ts"
import { isComputerCall } from "./isComputerCall.ts"

/** An answer whose way to this computer is lost would wait for minutes: it ends, and the person learns why. */
export function useEndLostAnswers(api: LocalFolderApi | null): void {
  const { chatId, conversation, messages } = useChat()
  const chat = useMemo(() => ({ chatId: chatId ?? "" }), [chatId])
  const isWaiting = chatId !== null && waitsForComputer(messages.at(-1))
  const isLost = useLocalBridgeState(isWaiting ? api : null, chat) === "failed"
  useEffect(() => {
    if (isLost) void conversation.endWithoutComputer()
  }, [conversation, isLost])
}

/**
 * One unfinished computer call is enough; finished calls, or an answer no longer in progress, do
 * not count.
 */
const waitsForComputer = (answer: ChatMessage | undefined): boolean =>
  answer?.generationStatus === "in-progress" &&
  (answer.contentChunks?.some((chunk) => isComputerCall(chunk) && !chunk.isDone) ?? false)
