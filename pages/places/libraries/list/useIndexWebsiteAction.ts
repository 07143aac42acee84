/*
 * Pairs the translated label with the step to the page for a new crawler, so that the caller
 * decides how the button looks.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { NEW_CRAWLER_PATH } from "../libraryPaths.ts"

/** The way to a library that holds a website. */
export function useIndexWebsiteAction(): {
  readonly label: string
  readonly action: () => void
} {
  const t = useTranslations("Libraries")
  const { push } = useAppNavigationActions()
  return { label: t("overview.indexWebsite"), action: () => push(NEW_CRAWLER_PATH) }
}
