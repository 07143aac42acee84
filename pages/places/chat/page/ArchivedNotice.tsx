import { PERMISSIONS, VISIBILITIES } from "#shared/records/chat/index.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSetChatPermission } from "../../../talk/chat-actions/index.ts"
import { useChat } from "../../../talk/conversation/index.ts"

/** In the place of an archived chat's composer. */
export function ArchivedNotice() {
  const { chat, productType } = useChat()
  const t = useTranslations("Chat.page")
  const setPermission = useSetChatPermission(productType)
  // Copies for others can only be read, either, but nobody can change that.
  if (!chat || chat.visibility === VISIBILITIES.PUBLIC) return null
  return (
    <p className="flex flex-wrap items-center justify-center gap-x-2 text-ui-sm text-muted">
      {t("archived")}
      <SivoButton
        variant="secondary"
        onClick={() => setPermission({ id: chat.id, permission: PERMISSIONS.WRITE })}
      >
        {t("restore")}
      </SivoButton>
    </p>
  )
}
