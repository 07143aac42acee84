/*
 * Returns a function that shows a toast for a blocked change, with a description looked up by its
 * trigger.
 */
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Others have no reason of their own. */
const REASONS = {
  rows_and_columns: "blocked.rows_and_columns",
  sheets: "blocked.sheets",
  panes: "blocked.panes",
  names: "blocked.names",
  locked_cells: "blocked.locked_cells",
  pivot_table: "blocked.pivot_table",
  formula_part: "save.reasons.formula_part"
} as const

type Reason = (typeof REASONS)[keyof typeof REASONS]

/** Says why nothing happens, by what somebody tried to change. */
export function useBlockedEdit(isEditable: boolean): (trigger: string) => void {
  const t = useTranslations("Spreadsheet")
  return useSivoStableCallback((trigger: string) => {
    const reason: Reason | undefined = REASONS[trigger as keyof typeof REASONS]
    // Reading alone outranks the trigger: "sheets" gives "blocked.sheets" where editing is
    // allowed, and "blocked.reading" otherwise. An unlisted trigger leaves the title without a
    // description.
    const description = !isEditable ? t("blocked.reading") : reason && t(reason)
    toast.info({ title: t("blocked.title"), description }, { id: "spreadsheet-blocked" })
  })
}
