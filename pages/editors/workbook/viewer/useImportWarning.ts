import { useEffect, useRef } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SpreadsheetLoad } from "../reading/loadSpreadsheet.ts"

/** Says once that a workbook has more than is shown. Its next versions hardly differ in that. */
export function useImportWarning(load: SpreadsheetLoad | null, showToasts: boolean): void {
  const t = useTranslations("Spreadsheet.not_shown")
  const hasTold = useRef(false)
  const isTold = showToasts && load?.status === "loaded" && load.importWarnings.length > 0
  useEffect(() => {
    if (!isTold || hasTold.current) return
    hasTold.current = true
    toast.warning({ title: t("title"), description: t("description") })
  }, [isTold, t])
}
