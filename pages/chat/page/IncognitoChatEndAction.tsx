/*
 * Draws a small link in two steps: the hook maps the given product type to the one that counts in
 * this host, and the route is built from that result.
 */
import type { ProductType } from "#shared/chat/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { AppButtonLink, getProductChatRoute } from "../../navigation/index.ts"
import { useHostProductType } from "../../product-surfaces/index.ts"

/** Leads out of a temporary chat, which nobody will find again. */
export function IncognitoChatEndAction({ productType }: { readonly productType: ProductType }) {
  const t = useTranslations("Chat.temporary")
  const href = getProductChatRoute(useHostProductType(productType))
  return (
    <AppButtonLink href={href} size="xs" variant="ghost">
      {t("end")}
    </AppButtonLink>
  )
}
