/*
 * Shows an error toast when the query string carries a failed context restore, and then replaces
 * the address with one that lacks the mark.
 */
import { useEffect } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigation } from "../../../service/navigation/index.ts"
import {
  readContextRestoreNotification,
  withoutContextRestoreNotification
} from "../../../service/product-surfaces/index.ts"

/** Says once that a link could not be followed to where it belongs. */
export function ContextRestoreNotice() {
  const t = useTranslations("Errors")
  const { pathname, queryString, replace } = useAppNavigation()
  const isDue = readContextRestoreNotification(queryString) === "failed"
  useEffect(() => {
    if (!isDue) return
    toast.error(t("context_restore_failed"), { id: "context-restore" })
    // Without the mark `isDue` is false, so the effect's next run returns early and the toast is
    // not raised again.
    replace(withoutContextRestoreNotification(pathname, queryString))
  }, [isDue, pathname, queryString, replace, t])
  return null
}
