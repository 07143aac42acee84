import { toast } from "../../base/design-system/index.ts"

/** A path or the report of a program takes its time to read. */
const FULL_TEXT_TOAST_DURATION_MS = 20_000

/** For a text that may be long, and that has to be seen whole. */
export function showFullTextToast(
  level: "error" | "warning" | "info" | "success",
  message: string,
  id: string
): void {
  const title = (
    <span dir="auto" className="text-ui-sm font-semibold wrap-anywhere whitespace-pre-wrap">
      {message}
    </span>
  )
  toast[level]({ title }, { id, duration: FULL_TEXT_TOAST_DURATION_MS, dismissible: true })
}
