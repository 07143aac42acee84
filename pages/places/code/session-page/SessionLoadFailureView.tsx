/*
 * Chooses the screen for a failed load: not found for a missing session, an explained error for a
 * reason that has a wording, and otherwise a plain error that can be retried.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SessionLoadFailure } from "../../../coding/failures/index.ts"
import { RouteErrorScreen, SurfaceRouteNotFound } from "../../../service/routes/index.ts"

/**
 * Only the keys count. Each needs a text of the same name under Code.session.load_failure.
 */
const worded = { oska_config_invalid: true, too_new: true, damaged: true } as const

interface SessionLoadFailureViewProps {
  readonly failure: SessionLoadFailure
  readonly isRetrying: boolean
  readonly onRetry: () => void
}

/** Stands in the place of a session that can't be shown, with the reason where one is known. */
export function SessionLoadFailureView({ failure, ...retry }: SessionLoadFailureViewProps) {
  const t = useTranslations("Code.session.load_failure")
  const { reason, message } = failure
  if (reason === "missing") return <SurfaceRouteNotFound />
  // This check is what makes the cast of the reason below hold.
  if (!Object.hasOwn(worded, reason)) return <RouteErrorScreen {...retry} />
  return (
    <RouteErrorScreen {...retry} reason={t(reason as keyof typeof worded)}>
      {message && (
        <pre
          dir="auto"
          className="mt-2 text-start font-mono text-code wrap-anywhere whitespace-pre-wrap"
        >
          {message}
        </pre>
      )}
    </RouteErrorScreen>
  )
}
