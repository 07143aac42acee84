/*
 * Gives its component a function that logs a failed link and shows it as a toast with a button to
 * try again. The toast's id belongs to the component instance, so the effect's cleanup can dismiss
 * it on unmount, and its retry doesn't outlive the component that supplied it.
 */
import { useCallback, useEffect, useId } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { extractProcedureErrorDetails } from "../../../service/query/index.ts"

/** Says that a folder was not linked, for as long as somebody can try again from here. */
export function useLinkErrorToast(): (error: unknown, retry: () => void) => void {
  const t = useTranslations("Code.project_links.picker")
  const id = `link-error ${useId()}`
  useEffect(() => () => toast.dismiss(id), [id])
  return useCallback(
    (error, retry) => {
      logFailure("A folder could not be linked", { error })
      // An error without procedure details has no code and gets the general text.
      const isTaken = extractProcedureErrorDetails(error)?.code === "CONFLICT"
      const actions = [{ children: t("retry"), onClick: retry }]
      toast.error({ title: t(isTaken ? "folder_in_other_project" : "link_error"), actions }, { id })
    },
    [t, id]
  )
}
