import { useEffect, useState, type ReactNode } from "react"
import { apiWithoutReact } from "../../service/query/index.ts"
import { VoiceConversation } from "./VoiceConversation.ts"
import { VoiceConversationContext } from "./VoiceConversationContext.ts"

/** Lets people talk about the chat around it. Whoever leaves that chat is heard no more. */
export function VoiceConversationProvider({ children }: { readonly children: ReactNode }) {
  const [conversation] = useState(
    () =>
      new VoiceConversation({
        join: (request, signal) => apiWithoutReact.voice.join.mutate(request, { signal }),
        loadRoom: async () => (await import("./room/openVoiceRoom.ts")).openVoiceRoom
      })
  )
  useEffect(() => conversation.end, [conversation])
  return <VoiceConversationContext value={conversation}>{children}</VoiceConversationContext>
}
