import { opensDadiVud } from "#shared/service/bots/opensDadiVud.ts"
import { toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { writeToBot } from "../../../../bots/thread/index.ts"
import { useAuthenticatedSession } from "../../../../service/account/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../../service/navigation/index.ts"
import type { ChatInputRecord } from "../../../../talk/composer/index.ts"
import { findKivetMessageRefusal, homeKivetMessage } from "./kivetMessage.ts"

/** Brings a message that calls a bot to that bot, and leads to its page. Null for one that calls none. */
export function useSendToKivet(): (record: ChatInputRecord) => boolean | null {
  const t = useTranslations("Code.home")
  const { session } = useAuthenticatedSession()
  const { push } = useAppNavigationActions()
  return (record) => {
    const message = opensDadiVud(session)
      ? homeKivetMessage(record.message, { richText: false })
      : null
    if (!message) return null
    const { botId, text } = message
    const refusal = findKivetMessageRefusal(text, record)
    if (refusal) toast.error(t(refusal))
    if (refusal) return false
    // Before anybody goes anywhere, and in the moment in which it leaves the composer.
    writeToBot(session, botId, text)
    push(codeRoutes.kivet({ botId }))
    return true
  }
}
