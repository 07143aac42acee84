import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TableColumn } from "../table/TableData.ts"

/** What columns are called where they are spoken of. Some have no name in the file. */
export function useColumnNames(columns: readonly TableColumn[]): readonly string[] {
  const t = useTranslations("TableEditor")
  return useMemo(
    () => columns.map(({ name }, index) => name.trim() || t("unnamed", { number: index + 1 })),
    [columns, t]
  )
}
