/*
 * Offers an icon-only link to the page of libraries, with a translated tooltip.
 */
import { IconArrowUpRight, SivoButtonTooltip } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { AppButtonLink } from "../../../../service/navigation/index.ts"

/** Where libraries are made. */
export const CREATE_LIBRARY_URL = "/libraries"

export function GoToLibrariesButton() {
  const t = useTranslations("Chat.files.document_library")
  // Used twice: the tooltip shows it, and aria-label names a link that has no visible text.
  const label = t("view_libraries")
  return (
    <AppButtonLink
      variant="ghost"
      mode="icon-only"
      icon={IconArrowUpRight}
      href={CREATE_LIBRARY_URL}
      aria-label={label}
    >
      <SivoButtonTooltip side="bottom">{label}</SivoButtonTooltip>
    </AppButtonLink>
  )
}
