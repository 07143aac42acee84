import { useLocale } from "../../../base/i18n/index.ts"
import { useChatDocumentTitle } from "../../../places/chat/index.ts"
import {
  getProductPageTitleFromAppNameSetting,
  useAppSetting
} from "../../../service/account/index.ts"

/** The chat's title, or on the page where a new one begins the product's. */
export function useChatPageTitle(productName: string): string {
  const chatTitle = useChatDocumentTitle()
  const appName = useAppSetting("appName")
  const locale = useLocale()
  return chatTitle ?? getProductPageTitleFromAppNameSetting(appName, productName, locale)
}
