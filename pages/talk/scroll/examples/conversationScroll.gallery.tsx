/*
 * Puts the long example chat into the gallery.
 */
import { useState } from "react"
import { ExampleChat } from "./ExampleChat.tsx"
import { ExampleConversation } from "./ExampleConversation.ts"

/** 100 turns, of which the newest 20 are loaded. */
function LongChat() {
  // Kept in state, because a new conversation on each render would lose what was asked.
  const [conversation] = useState(() => new ExampleConversation(100))
  return <ExampleChat conversation={conversation} />
}

export default {
  title: "Scrolling in a conversation",
  examples: { "A long chat": { Example: LongChat, frameHeight: 760 } }
}
