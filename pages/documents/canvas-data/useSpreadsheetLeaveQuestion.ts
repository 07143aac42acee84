/*
 * Puts a yes-or-no dialog before a person whose sheet has unsaved changes. The returned function
 * opens it and hands back a promise, which the first button or close settles. A ref holds that
 * promise while the question is open.
 */
import { useCallback, useRef } from "react"
import { useSivoConfirmDialog } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"

/** Asks whether changes of a sheet may be lost that could not be saved. Resolves to true if so. */
export function useSpreadsheetLeaveQuestion(): (next: "leave" | "continue") => Promise<boolean> {
  const t = useTranslations("Chat.canvas.spreadsheet_viewer")
  const { confirm } = useSivoConfirmDialog()
  const open = useRef<Promise<boolean> | null>(null)
  return useCallback(
    (next) => {
      // A second call joins the open question, even if its `next` differs.
      if (open.current) return open.current
      const isLeaving = next === "leave"
      const { promise, resolve } = Promise.withResolvers<boolean>()
      open.current = promise
      const answer = (isDiscarded: boolean) => {
        // Closing may follow a click: the second `resolve` does nothing, and this comparison keeps
        // a late answer from clearing a newer question.
        if (open.current === promise) open.current = null
        resolve(isDiscarded)
      }
      confirm({
        title: t("save_error_title"),
        description: t(
          isLeaving
            ? "leave_with_unsaved_changes_description"
            : "continue_with_unsaved_changes_description"
        ),
        cancel: { label: t("keep_editing"), onClick: () => answer(false) },
        confirm: {
          label: t(isLeaving ? "discard_and_leave" : "discard_and_continue"),
          isDestructive: true,
          onClick: () => answer(true)
        },
        // Escape answers nothing, and keeps what is there.
        onClose: () => answer(false)
      })
      return promise
    },
    [confirm, t]
  )
}
