/*
 * Draws the button that starts or ends a voice conversation about the current chat. Whether it is
 * pressed comes from the shared conversation's state, which is set from connecting on, so a second
 * press also breaks off a start.
 */
import { IconVoice, SivoButton, SivoButtonTooltip, toast } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useClientEnv } from "../../service/account/index.ts"
import { useChat } from "../conversation/index.ts"
import { pageReadAloud } from "../messages/index.ts"
import { useVoiceConversation, useVoiceConversationState } from "./VoiceConversationContext.ts"

/** For the composer's bar: begins to talk, and ends it. */
export function VoiceConversationButton() {
  const t = useTranslations("Chat.voice")
  const url = useClientEnv("VOICE_ROOM_URL")
  const voice = useVoiceConversation()
  const isTalking = useVoiceConversationState() !== null
  const { conversation } = useChat()
  // Stands after all hooks, so that each render calls the same ones.
  if (url === undefined) return null
  const start = (): void => {
    // Reading aloud stops before the conversation takes the microphone.
    pageReadAloud.stop()
    void voice.start(url, conversation.asked, (failure) => toast.error(t(`failures.${failure}`)))
  }
  return (
    <SivoButton
      variant="ghost"
      mode="icon-only"
      icon={IconVoice}
      aria-label={t("start")}
      aria-pressed={isTalking}
      onClick={isTalking ? voice.end : start}
    >
      <SivoButtonTooltip>{t("start")}</SivoButtonTooltip>
    </SivoButton>
  )
}
