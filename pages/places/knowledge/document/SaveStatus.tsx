/*
 * Shows the save status of a draft as a short text, with a button to try again after a failure.
 */
import { isRetryableError } from "#shared/helpers/retry/index.ts"
import { cn, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TextDraftState } from "../../../service/text-drafts/index.ts"

export interface SaveStatusProps extends Pick<TextDraftState, "status" | "error"> {
  readonly onRetry: () => void
}

/** How far the service has what was typed. */
export function SaveStatus({ status, error, onRetry }: SaveStatusProps) {
  const t = useTranslations("Knowledge.save_status")
  const hasFailed = status === "error"
  // An error that a retry is not expected to cure reads "refused" instead of "error". The button
  // is offered for both, since it depends on hasFailed alone. When idle the text is empty, but its
  // status element stays in place for later announcements.
  const text = hasFailed && !isRetryableError(error) ? "refused" : status
  return (
    <span className="me-1 flex min-w-0 items-center gap-1">
      <span
        role="status"
        className={cn("truncate text-ui-xs", hasFailed ? "text-danger" : "text-subtle")}
      >
        {text !== "idle" && t(text)}
      </span>
      {hasFailed && (
        <SivoButton variant="ghost" size="xs" onClick={onRetry}>
          {t("try_again")}
        </SivoButton>
      )}
    </span>
  )
}
