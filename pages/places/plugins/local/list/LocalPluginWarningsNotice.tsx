/*
 * Joins the names it is given into one localized warning above the plugin rows. With no names it
 * renders nothing, so its parent can mount it without a check of its own.
 */
import { SivoAlert } from "../../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../../base/i18n/index.ts"

export interface LocalPluginWarningsNoticeProps {
  /** Names of those whose plugins could not be read. */
  readonly projects: readonly string[]
}

export function LocalPluginWarningsNotice({ projects }: LocalPluginWarningsNoticeProps) {
  const t = useTranslations("Plugins.local")
  const format = useFormatter()
  if (projects.length === 0) return null
  const names = format.list(projects, { type: "conjunction" })
  return (
    <SivoAlert
      status="warning"
      title={t("project_unreadable", { projects: names })}
      className="mb-4"
    />
  )
}
