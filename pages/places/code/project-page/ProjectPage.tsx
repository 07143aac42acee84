/*
 * Resolves the id in the address to a project and picks what to show for it. The project comes
 * from the query for that id or, until that answers, from a cached list, so a known project shows
 * without a skeleton. Without a project the outcome depends on the error: none yet, not found, or
 * a failure that can be retried. A project that comes back under another id leads to a redirect,
 * which moves the stored draft before it changes the address.
 */
import { PageContainer, SivoSkeleton } from "../../../base/design-system/index.ts"
import { findProjectInCache } from "../../../coding/projects/index.ts"
import { isOptimisticProjectId } from "../../../parts/chat-lists/index.ts"
import { ChatInputSkeleton } from "../../../parts/landing/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { tryCodeAgain, useCodeQuery } from "../../../service/code-procedures/index.ts"
import { codeRoutes, useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { extractProcedureErrorDetails, queryClient } from "../../../service/query/index.ts"
import { RouteErrorScreen, SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import { ChatInputProvider, composerDrafts } from "../../../talk/composer/index.ts"
import { moveStoredDraft } from "./moveStoredDraft.ts"
import { AutoSkeleton, OverviewContainer, OverviewItem } from "./overview/Overview.tsx"
import { ProjectPageContent } from "./ProjectPageContent.tsx"
import { ProjectPageFrame } from "./ProjectPageFrame.tsx"
import { ReplaceRedirect } from "./ReplaceRedirect.tsx"
import { SessionsListSkeleton } from "./sessions/SessionsList.tsx"

/** The project that the address names. */
export function ProjectPage() {
  const projectId = useRequiredRouteStringParam("projectId")
  // The key remounts the provider when the id changes, so state held below it does not pass from
  // one project to the next.
  return (
    <ChatInputProvider key={projectId}>
      <ProjectPageOf projectId={projectId} />
    </ChatInputProvider>
  )
}

export function ProjectPageOf({ projectId }: { readonly projectId: string }) {
  const store = composerDrafts(useAuthenticatedSession().session)
  // An optimistic id is not sent to the service, so its project has to come from what is cached.
  const { data, error, isFetching, refetch } = useCodeQuery(
    ({ projects }) => projects.byId.queryOptions({ id: projectId }),
    { isEnabled: !isOptimisticProjectId(projectId) }
  )
  // This outranks the cache: a project that is gone may still stand in a list, and must not be
  // drawn from there.
  const isGone = extractProcedureErrorDetails(error)?.code === "NOT_FOUND"
  // The list of projects knows enough to begin with.
  const project = isGone ? undefined : (data ?? findProjectInCache(queryClient, projectId))
  if (!project) {
    if (!error) return <ProjectPageSkeleton />
    if (isGone) return <SurfaceRouteNotFound />
    return <RouteErrorScreen isRetrying={isFetching} onRetry={() => void tryCodeAgain(refetch)} />
  }
  if (project.id === projectId) {
    // An error ends the reading as well, otherwise placeholders further down would wait for data
    // that does not come.
    return <ProjectPageContent key={projectId} project={project} isReading={!data && !error} />
  }
  // A folder of this machine has taken the cloud's project in.
  const href = codeRoutes.project({ projectId: project.id })
  // The query string survives the redirect: "a=1" gives the new path followed by "?a=1", and an
  // empty one adds no question mark.
  return (
    <ReplaceRedirect
      prepare={() => moveStoredDraft(store, projectId, project.id)}
      hrefFor={(query) => (query ? `${href}?${query}` : href)}
    />
  )
}

const ProjectPageSkeleton = () => (
  <ProjectPageFrame
    head={
      <PageContainer className="flex flex-col gap-3 pt-8 pb-6">
        <SivoSkeleton className="h-8 w-56" />
        <OverviewContainer>
          <OverviewItem>
            <AutoSkeleton />
          </OverviewItem>
        </OverviewContainer>
      </PageContainer>
    }
    composer={<ChatInputSkeleton />}
  >
    <SessionsListSkeleton />
  </ProjectPageFrame>
)
