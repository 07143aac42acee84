import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Says why nothing happens, by what somebody tried to change. */
export function useBlockedEdit(isEditable: boolean): (trigger: string) => void {
  const t = useTranslations("Spreadsheet.blocked")
  return useSivoStableCallback((trigger: string) => {
    const isKnown = trigger === "rows_and_columns" || trigger === "sheets" || trigger === "panes"
    const description = !isEditable ? t("reading") : isKnown ? t(trigger) : undefined
    toast.info({ title: t("title"), description }, { id: "spreadsheet-blocked" })
  })
}
