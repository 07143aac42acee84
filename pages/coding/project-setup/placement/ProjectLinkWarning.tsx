import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Of a folder that belongs to a project already. */
export function ProjectLinkWarning({ projectName }: { readonly projectName: string }) {
  const t = useTranslations("Code.project_links.already_linked")
  return (
    <SivoAlert status="warning" title={t("title", { projectName })} className="wrap-anywhere">
      {t("description")}
    </SivoAlert>
  )
}
