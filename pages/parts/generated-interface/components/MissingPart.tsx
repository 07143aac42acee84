import { createContext, useContext } from "react"
import { SivoTypography } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** More of the interface is to come, and what a component lacks may come with it. */
export const IsUnfinishedContext = createContext(false)

/** Stands for what can't be shown: without a word, the rest would look whole. */
export function MissingPart() {
  const t = useTranslations("GeneratedInterface")
  if (useContext(IsUnfinishedContext)) return null
  return (
    <SivoTypography size="sm" variant="muted">
      {t("unfit")}
    </SivoTypography>
  )
}
