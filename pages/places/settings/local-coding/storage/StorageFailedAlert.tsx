/*
 * Shows a danger alert with a button to try again; it holds no state, so the parent decides when
 * it goes and what is repeated.
 */
import { SivoAlert } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"

export interface StorageFailedAlertProps {
  readonly onRetry: () => void
}

/** Something that was asked for was not done. */
export function StorageFailedAlert({ onRetry }: StorageFailedAlertProps) {
  const t = useTranslations("settings.local_coding.storage")
  return (
    <SivoAlert status="danger" title={t("failed_title")}>
      {t("failed_description")}
      <SivoAlert.PrimaryAction onClick={onRetry}>{t("retry")}</SivoAlert.PrimaryAction>
    </SivoAlert>
  )
}
