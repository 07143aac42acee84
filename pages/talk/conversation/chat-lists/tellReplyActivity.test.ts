/*
 * Checks what tellReplyActivity does at the moment of subscribing, for a conversation that is not
 * generating: the chat's mark stays with an open answer and goes without one.
 */
import { expect, it } from "vitest"
import { chatAppStore } from "../../../parts/chat-lists/index.ts"
import type { ChatConversation } from "../ChatConversation.ts"
import { tellReplyActivity } from "./tellReplyActivity.ts"

it.each([
  { when: "its answer goes on", hasOpenAnswer: true },
  { when: "its answer has ended", hasOpenAnswer: false }
])("marks a chat rightly that is only passed by while $when", ({ hasOpenAnswer }) => {
  const conversation: Pick<ChatConversation, "getState" | "hasOpenAnswer" | "subscribe"> = {
    getState: () =>
      ({ chatId: "passed", isGenerating: false }) as ReturnType<ChatConversation["getState"]>,
    hasOpenAnswer,
    subscribe: () => () => {}
  }
  // The mark must exist beforehand, or its absence would prove nothing. The stubbed subscribe
  // never calls back, so just the first tell can clear it.
  chatAppStore.setGenerating("passed", true)
  tellReplyActivity(conversation as ChatConversation)()
  expect("passed" in chatAppStore.getState().isGeneratingByChatId).toBe(hasOpenAnswer)
})
