/*
 * Toggles the panel beside the chat between the sources of this answer and nothing. It renders
 * nothing without an answer around it or without a panel.
 */
import { IconSidebarRight, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useMessageContext } from "../../message-model/index.ts"
import { useReferencesPanel } from "./ReferencesPanelContext.tsx"

/** Shows the sources of the answer around it beside the chat, with the passages that it rests on. */
export function ReferencesPanelButton() {
  const t = useTranslations("Chat.references")
  const place = useMessageContext()
  const panel = useReferencesPanel()
  if (!place || !panel) return null
  const { chatId, id, version } = place
  const shown = panel.message
  // An open file of this answer does not count as open: the button stays unpressed, and a press
  // puts the list of sources back.
  const isOpen = shown?.id === id && shown.version === version && !shown.file
  return (
    <SivoButton
      variant="ghost"
      size="xs"
      icon={IconSidebarRight}
      aria-pressed={isOpen}
      onClick={() => panel.setMessage(isOpen ? null : { chatId, id, version })}
      className="-ms-2 self-start"
    >
      {t("show_beside")}
    </SivoButton>
  )
}
