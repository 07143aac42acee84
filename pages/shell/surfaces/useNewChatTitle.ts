import { useParams } from "@tanstack/react-router"
import { getProductPageTitleFromAppNameSetting, useAppSetting } from "../../account/index.ts"
import { useLocale } from "../../i18n/index.ts"

/** The title of a page where a chat begins; null once the address names a chat, which has its own. */
export function useNewChatTitle(productName: string): string | null {
  const { chatId }: { readonly chatId?: string } = useParams({ strict: false })
  const appName = useAppSetting("appName")
  const locale = useLocale()
  return chatId === undefined
    ? getProductPageTitleFromAppNameSetting(appName, productName, locale)
    : null
}
