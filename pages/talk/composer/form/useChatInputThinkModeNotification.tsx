/*
 * Tells someone who has chosen "think" without being able to send it why the message is held back,
 * and offers a button that calls `disableThinkMode`. It keeps no state: the notice follows from
 * the arguments on each render, so it goes as soon as the caller passes another mode or the
 * permission.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { AnswerMode } from "../input-data/ChatInputData.ts"
import { makeNotification, type ChatInputNotice } from "../settings/ChatInputNotification.tsx"

export interface ThinkModeNotificationOptions {
  readonly mode: AnswerMode
  /** Signed out, nobody gets thorough answers. */
  readonly canSendThinkMode: boolean
  readonly disableThinkMode: () => void
}

export function useChatInputThinkModeNotification({
  mode,
  canSendThinkMode,
  disableThinkMode
}: ThinkModeNotificationOptions): ChatInputNotice | null {
  const t = useTranslations("Chat.chat_input.think_mode_logged_out")
  // This stands below the translation hook because React needs the same hooks on each render.
  if (mode !== "think" || canSendThinkMode) return null
  return makeNotification({
    id: "think-mode-logged-out",
    type: "blocker",
    active: true,
    element: (
      <>
        <span className="flex-1">{t("text")}</span>
        <SivoButton size="xs" variant="secondary" onClick={disableThinkMode}>
          {t("switch_off")}
        </SivoButton>
      </>
    )
  })
}
