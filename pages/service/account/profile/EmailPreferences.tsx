/*
 * Renders a link to the email preferences page once its address has been fetched. Until then a
 * button takes its place.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useQueryEmailPreferencesLink } from "../console/useQueryEmailPreferencesLink.ts"
import { externalAnchorProps } from "../help-links/externalAnchorProps.ts"

/** Leads to the page where people choose which mail they get. */
export function EmailPreferences() {
  const t = useTranslations("Shared.Account.emailPreferences")
  const { data, isError, refetch } = useQueryEmailPreferencesLink()
  // While the address loads the button is disabled. After a failure it becomes a retry, since
  // isError both enables it and changes its label.
  if (!data) {
    return (
      <SivoButton variant="secondary" isDisabled={!isError} onClick={() => void refetch()}>
        {t(isError ? "tryAgain" : "open")}
      </SivoButton>
    )
  }
  return (
    <SivoButton variant="secondary" href={data.url} {...externalAnchorProps(data.url)}>
      {t("open")}
    </SivoButton>
  )
}
