import { CodeLoading } from "../../../parts/landing/index.ts"
import { tryCodeAgain, useCodeQuery } from "../../../service/code-procedures/index.ts"
import { AppRedirect, codeRoutes } from "../../../service/navigation/index.ts"
import {
  isReadRefused,
  RouteErrorScreen,
  SurfaceRouteNotFound
} from "../../../service/routes/index.ts"

/** A link can name a session alone: it leads to the session's page once its project is known. */
export function LinkedSession({ id }: { readonly id: string }) {
  const { data, error, isFetching, refetch } = useCodeQuery(({ sessions }) =>
    sessions.byId.queryOptions({ id })
  )
  if (data) {
    const { projectId, id: sessionId } = data
    return <AppRedirect href={codeRoutes.session({ projectId, sessionId })} />
  }
  if (!error) return <CodeLoading />
  if (isReadRefused(error)) return <SurfaceRouteNotFound />
  return <RouteErrorScreen isRetrying={isFetching} onRetry={() => void tryCodeAgain(refetch)} />
}
