/*
 * Shows a strip with a waveform, a status line and two buttons as long as the voice conversation
 * has a state. What the room sends goes to the conversation through `voice.tell` and comes back as
 * the conversation's own events, which set the heard text or hand an answer to the chat. The other
 * way, mute and page visibility become one value that tells the room whether to listen.
 */
import { useEffect, useState, useSyncExternalStore } from "react"
import { IconMicrophone, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useChatInput } from "../../composer/index.ts"
import { useChat } from "../../conversation/index.ts"
import { useListenToAgentChatEvents } from "../room/useListenToAgentChatEvents.ts"
import { useVoiceConversationChatEvents } from "../useVoiceConversationChatEvents.ts"
import type { VoiceConversationState } from "../VoiceConversation.ts"
import { useVoiceConversation, useVoiceConversationState } from "../VoiceConversationContext.ts"
import { Waveform } from "../wave/Waveform.tsx"
import { ChatInputCard } from "./ChatInputCard.tsx"

/** Stands above the composer as long as somebody talks. */
export function VoiceConversationCard() {
  const state = useVoiceConversationState()
  // Without a state `OpenCard` is unmounted, so the heard text of one conversation doesn't show up
  // in the next.
  return state && <OpenCard {...state} />
}

function OpenCard({ status, room, isMuted, own, agent }: VoiceConversationState) {
  const t = useTranslations("Chat.voice")
  const voice = useVoiceConversation()
  const composer = useChatInput()
  const { conversation } = useChat()
  const [heard, setHeard] = useState("")
  useListenToAgentChatEvents({ onChatEvent: voice.tell })
  useVoiceConversationChatEvents((event) => {
    // An event of another type clears the text, so an answer takes the person's words off the
    // card.
    setHeard(event.type === "heard" ? event.text : "")
    if (event.type === "answer") {
      void conversation.readAnswer({ ...event.answer, chatId: event.chatId })
    }
  })
  // The hook has to stay left of `&&`: behind `!isMuted` it would be skipped while muted, and
  // React needs the same hooks on each render.
  const isHearing = useIsPageSeen() && !isMuted
  useEffect(() => {
    // A room that has just come is told the present value too, even if nobody has pressed
    // anything.
    if (room) void voice.setListening(isHearing)
  }, [voice, room, isHearing])
  return (
    <ChatInputCard className="mb-2">
      <section aria-label={t("name")} className="flex items-center gap-3 py-2 ps-6 pe-2 text-ui-sm">
        <Waveform own={isHearing ? own : null} agent={agent} />
        <p role="status" className={heard ? "sr-only" : "min-w-0 flex-1 text-muted"}>
          {t(status === "open" ? (isMuted ? "muted" : "listening") : status)}
        </p>
        {heard && (
          <p dir="auto" className="line-clamp-2 min-w-0 flex-1">
            {heard}
          </p>
        )}
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconMicrophone}
          aria-label={t("mute")}
          aria-pressed={isMuted}
          isDisabled={!room}
          onClick={() => voice.setMuted(!isMuted)}
        />
        <SivoButton
          variant="secondary"
          onClick={() => {
            // Ending takes the card away, and this button with it, so the focus needs a new place.
            voice.end()
            composer.current?.focus()
          }}
        >
          {t("end")}
        </SivoButton>
      </section>
    </ChatInputCard>
  )
}

/** Behind a closed window nobody would know that the microphone is open. */
const useIsPageSeen = (): boolean =>
  useSyncExternalStore(followVisibility, () => document.visibilityState === "visible")

/**
 * Stands outside the hook to stay the same function; a new one on each render would subscribe anew
 * each time.
 */
function followVisibility(listener: () => void): () => void {
  document.addEventListener("visibilitychange", listener)
  return () => document.removeEventListener("visibilitychange", listener)
}
