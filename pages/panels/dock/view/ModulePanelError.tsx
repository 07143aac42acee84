/*
 * Shows a danger alert with a translated title and one button; pressing it calls the retry
 * function from the props, as the component holds no state to reset.
 */
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface ModulePanelErrorProps {
  readonly retry: () => void
}

/** Stands in place of a panel that failed. */
export function ModulePanelError({ retry }: ModulePanelErrorProps) {
  const t = useTranslations("Panels")
  return (
    <div className="p-4">
      <SivoAlert status="danger" title={t("module_error")}>
        <SivoAlert.PrimaryAction onClick={retry}>{t("retry")}</SivoAlert.PrimaryAction>
      </SivoAlert>
    </div>
  )
}
