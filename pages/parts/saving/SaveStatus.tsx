/*
 * Shows how saving stands as a short text, with a button beside it after a failure. The status
 * serves as the translation key itself, except for "error", where chooseReason picks one of three
 * keys from the error. An idle status leaves the text empty, but its element stays in the page.
 */
import { isRetryableError } from "#shared/helpers/retry/index.ts"
import { cn, SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { isTooLargeSaveError } from "../../documents/canvas-data/index.ts"
import type { TextDraftState } from "../../service/text-drafts/index.ts"

export interface SaveStatusProps extends Pick<TextDraftState, "status" | "error"> {
  readonly onRetry: () => void
}

/** How far the service has what was changed. */
export function SaveStatus({ status, error, onRetry }: SaveStatusProps) {
  const t = useTranslations("Saving.status")
  const hasFailed = status === "error"
  return (
    <span className="me-1 flex min-w-0 items-center gap-1">
      <span
        role="status"
        className={cn("truncate text-ui-xs", hasFailed ? "text-danger" : "text-subtle")}
      >
        {status !== "idle" && t(hasFailed ? chooseReason(error) : status)}
      </span>
      {hasFailed && (
        <SivoButton variant="ghost" size="xs" onClick={onRetry}>
          {t("try_again")}
        </SivoButton>
      )}
    </span>
  )
}

/**
 * Size is asked about first, so a too-large error keeps its own words whatever isRetryableError
 * says of it.
 */
function chooseReason(error: unknown) {
  if (isTooLargeSaveError(error)) return "too_large"
  return isRetryableError(error) ? "error" : "refused"
}
