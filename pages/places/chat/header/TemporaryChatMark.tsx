/*
 * Puts the temporary chat's name at the end of the header with a cross that leads to an ordinary
 * new chat. One product type, resolved by useHostProductType, feeds both the link and its click
 * handler.
 */
import type { ProductType } from "#shared/records/chat/index.ts"
import {
  IconXmark,
  SivoButtonTooltip,
  SivoTypographySpan
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AppButtonLink, getProductChatRoute } from "../../../service/navigation/index.ts"
import { useHostProductType } from "../../../service/product-surfaces/index.ts"
import { useTakeWordsBack } from "../new-chat/useHandedOffPrompt.ts"

export interface TemporaryChatMarkProps {
  readonly productType: ProductType
}

/** Says that the chat will be forgotten, and leads out of it. */
export function TemporaryChatMark({ productType }: TemporaryChatMarkProps) {
  const t = useTranslations("Chat.temporary")
  // Link and handler must share this value, or the words could be taken back for one product while
  // the link opens another.
  const hostProductType = useHostProductType(productType)
  // The hook in onClick runs on every render, as hooks must; what it returns is the handler.
  return (
    <span className="ms-auto flex shrink-0 items-center gap-1">
      <SivoTypographySpan size="sm" variant="muted">
        {t("name")}
      </SivoTypographySpan>
      <AppButtonLink
        href={getProductChatRoute(hostProductType)}
        variant="ghost"
        mode="icon-only"
        icon={IconXmark}
        aria-label={t("leave")}
        onClick={useTakeWordsBack(hostProductType)}
      >
        <SivoButtonTooltip>{t("leave")}</SivoButtonTooltip>
      </AppButtonLink>
    </span>
  )
}
