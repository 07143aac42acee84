/*
 * Renders a small link out of a temporary chat, to the chat route of a product type.
 */
import type { ProductType } from "#shared/records/chat/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { AppButtonLink, getProductChatRoute } from "../../service/navigation/index.ts"
import { useHostProductType } from "../../service/product-surfaces/index.ts"

/** Leads out of a temporary chat, which nobody will find again. */
export function IncognitoChatEndAction({ productType }: { readonly productType: ProductType }) {
  const t = useTranslations("Chat.temporary")
  // The chat's own product type goes through useHostProductType first, and the outcome picks the
  // route, so the two may differ.
  const href = getProductChatRoute(useHostProductType(productType))
  return (
    <AppButtonLink href={href} size="xs" variant="ghost">
      {t("end")}
    </AppButtonLink>
  )
}
