/*
 * Shows a session that is known by its id alone within a page outside of coding. LocalSession puts
 * the surroundings of the code pages around it, and FoundSession inside them loads the session.
 * Depending on the answer it shows the caller's summary, a failure that can be retried, a loader
 * or the session's page with a button that leads to it in code.
 */
import type { ReactNode } from "react"
import { SivoButton, SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getSessionLoadFailure } from "../../../coding/failures/index.ts"
import { getSessionHref } from "../../../coding/session-lists/index.ts"
import { FollowCodeConnection } from "../../../coding/session/index.ts"
import { tryCodeAgain, useCodeQuery } from "../../../service/code-procedures/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { CodeSurfaceProviders } from "../layout/CodeLayoutFrame.tsx"
import { CodeReconnectRefresh } from "../layout/CodeReconnectRefresh.tsx"
import { SessionLoadFailureView } from "./SessionLoadFailureView.tsx"
import { SessionPageView } from "./SessionPageView.tsx"

interface LocalSessionProps {
  readonly sessionId: string
  /** Tells of a session that isn't here any more. */
  readonly summary: ReactNode
}

/** A session of this machine on a page that isn't one of coding. */
export const LocalSession = (props: LocalSessionProps) => (
  <CodeSurfaceProviders>
    <FollowCodeConnection />
    <CodeReconnectRefresh />
    <FoundSession {...props} />
  </CodeSurfaceProviders>
)

function FoundSession({ sessionId, summary }: LocalSessionProps) {
  const t = useTranslations("Code.session")
  const { push } = useAppNavigationActions()
  const {
    data: session,
    error,
    isFetching,
    refetch
  } = useCodeQuery(({ sessions }) => sessions.byId.queryOptions({ id: sessionId }))
  // A session at hand outweighs an error: when a later fetch fails, the page stays instead of
  // giving way to the failure view.
  const failure = session ? undefined : getSessionLoadFailure(error)
  // Has to come before the general case, where SessionLoadFailureView would answer the same reason
  // with its not-found screen.
  if (failure?.reason === "missing") return summary
  if (failure) {
    return (
      <SessionLoadFailureView
        failure={failure}
        isRetrying={isFetching}
        onRetry={() => void tryCodeAgain(refetch)}
      />
    )
  }
  // Reached with neither a session nor a failure.
  if (!session) return <SivoLoaderCentered />
  // The project id is taken from the loaded session, as the caller passes none.
  return (
    <div className="flex size-full flex-col">
      <div className="flex items-center justify-end px-2 py-1">
        <SivoButton variant="ghost" size="sm" onClick={() => push(getSessionHref(session))}>
          {t("open_in_code")}
        </SivoButton>
      </div>
      <SessionPageView
        projectId={session.projectId}
        sessionId={sessionId}
        conversationKey={sessionId}
        isWithinPage
      />
    </div>
  )
}
