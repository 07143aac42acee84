/*
 * Fills the common access error page with a 404, a message and a link that leads to the right
 * place. The context is handed on whole to that link, and nothing of it is read here.
 */
import type { ChatPrivateContext } from "#shared/service/chat.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChatLogo } from "../../../parts/landing/index.ts"
import { AccessErrorPage, SwitchContextRecovery } from "../../../service/routes/index.ts"

/** The chat is the user's, but in another organization or workspace. */
export function ChatWrongContextPage(context: ChatPrivateContext) {
  const t = useTranslations("Chat")
  return (
    <AccessErrorPage
      code="404"
      message={t("errors.chat_wrong_context")}
      recovery={<SwitchContextRecovery {...context} />}
      logo={<ChatLogo size={50} />}
    />
  )
}
