/*
 * Gives the gallery the card in each status, muted, and with heard words. `talk` starts a real
 * `VoiceConversation` on a room that does nothing but report the status and text of the example,
 * and `Example` puts it into the contexts that the card reads. No microphone, server or token is
 * needed.
 */
import { useState } from "react"
import { AGENT_CHAT_TOPIC } from "#shared/service/voiceRoom.ts"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { ChatInputProvider } from "../composer/index.ts"
import { ChatProvider, type ChatContextValue } from "../conversation/index.ts"
import { VoiceConversationCard } from "./card/VoiceConversationCard.tsx"
import type { RoomState, VoiceRoom } from "./room/openVoiceRoom.ts"
import { VoiceConversation } from "./VoiceConversation.ts"
import { VoiceConversationContext } from "./VoiceConversationContext.ts"

interface ExampleProps {
  readonly status: RoomState["status"]
  readonly isMuted?: boolean
  readonly heard?: string | undefined
}

/** A card that nobody listens to. */
function Example({ status, isMuted = false, heard }: ExampleProps) {
  // Kept in state, since a call in the body would start another conversation on each render.
  const [conversation] = useState(() => talk({ status, isMuted, heard }))
  // An empty conversation is enough, as no example sends an answer for the chat to read.
  const [chat] = useState(() => ({ conversation: {} }) as unknown as ChatContextValue)
  return (
    <ChatInputProvider>
      <ChatProvider value={chat}>
        <VoiceConversationContext value={conversation}>
          <VoiceConversationCard />
        </VoiceConversationContext>
      </ChatProvider>
    </ChatInputProvider>
  )
}

function talk({ status, isMuted, heard }: ExampleProps): VoiceConversation {
  const room: VoiceRoom = {
    onData(listener) {
      const message = JSON.stringify({ type: "heard", text: heard })
      const payload = new TextEncoder().encode(message)
      // Waits until `onData` has returned, so the listener isn't called in the middle of
      // subscribing.
      if (heard !== undefined) queueMicrotask(() => listener({ topic: AGENT_CHAT_TOPIC, payload }))
      return () => {}
    },
    setListening: async () => {}
  }
  const conversation = new VoiceConversation({
    join: async () => ({ token: "" }),
    loadRoom: async () => async (options) => {
      options.onChange({ status })
      // The promise never settles, so `start` gets no room and the example stays at connecting.
      return status === "connecting" ? new Promise<never>(() => {}) : room
    }
  })
  void conversation.start("", { chatId: "", productType: "chat" }, () => {})
  // Comes while `start` is still under way, as that isn't awaited.
  conversation.setMuted(isMuted === true)
  return conversation
}

export default {
  title: "Voice conversation",
  examples: {
    Connecting: () => <Example status="connecting" />,
    Listening: () => <Example status="open" />,
    "While somebody speaks": () => (
      <Example status="open" heard="What can I cook from yesterday’s potatoes, and from" />
    ),
    Muted: () => <Example status="open" isMuted />,
    Interrupted: () => <Example status="reconnecting" />
  }
} satisfies GallerySection
