/*
 * Shows a failed save as an alert that screen readers announce. It draws nothing without a failure
 * or for a name problem, and gives a running update its own wording.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SaveFailure } from "./names.ts"

interface SaveFailureLineProps {
  readonly failure: SaveFailure | null
}

/** What is wrong with a name stands at its field. */
export function SaveFailureLine({ failure }: SaveFailureLineProps) {
  const t = useTranslations("Bots.profile")
  if (!failure || failure.kind === "name") return null
  return (
    <p role="alert" className="text-ui-xs text-danger">
      {t(failure.kind === "updating" ? "updating" : "save_failed")}
    </p>
  )
}
