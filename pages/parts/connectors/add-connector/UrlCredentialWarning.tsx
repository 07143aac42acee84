import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** `id` lets the address's input name it as its description. */
export function UrlCredentialWarning({ id }: { readonly id: string }) {
  const t = useTranslations("Shared")
  return (
    <SivoAlert
      id={id}
      status="warning"
      title={t("connectors.addConnector.url_credential_warning_title")}
    >
      {t("connectors.addConnector.url_credential_warning_description")}
    </SivoAlert>
  )
}
