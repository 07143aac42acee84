import { useTranslations } from "../../../base/i18n/index.ts"
import { useHasLastedFor } from "../../../base/wake/index.ts"
import { InteractionCard } from "../../asking/index.ts"

/** Right after the app has started, the desktop may still be reading what it has asked. */
const APPEARS_AFTER_MS = 1000

/** The answer waits for leave that has to be given where the files are. */
export function WaitsElsewhereCard() {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt.elsewhere")
  const isShown = useHasLastedFor(true, APPEARS_AFTER_MS)
  return (
    isShown && (
      <InteractionCard kind="question" title={t("title")}>
        <p>{t("text")}</p>
      </InteractionCard>
    )
  )
}
