import { useTranslations } from "../../../base/i18n/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"
import { useStartChatProductType } from "../../../service/product-surfaces/index.ts"
import { closeSettings } from "../dialog/settingsPlace.ts"

/** Leads to what is remembered, in the product whose chats the user has here. */
export function MemoriesLink() {
  const t = useTranslations("Personalization.chat.memories")
  const productType = useStartChatProductType()
  return (
    productType && (
      <AppLink
        href={`/${productType}/memories`}
        className="text-ui-sm text-link underline"
        onClick={closeSettings}
      >
        {t("show")}
      </AppLink>
    )
  )
}
