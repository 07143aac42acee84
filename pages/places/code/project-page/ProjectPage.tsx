import { SivoAlert, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { findProjectInCache } from "../../../coding/projects/index.ts"
import { isOptimisticProjectId } from "../../../parts/chat-lists/index.ts"
import { ChatInputSkeleton } from "../../../parts/landing/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { codeRoutes, useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { extractProcedureErrorDetails, queryClient } from "../../../service/query/index.ts"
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
  return (
    <ChatInputProvider key={projectId}>
      <ProjectPageOf projectId={projectId} />
    </ChatInputProvider>
  )
}

export function ProjectPageOf({ projectId }: { readonly projectId: string }) {
  const store = composerDrafts(useAuthenticatedSession().session)
  const { data, error, refetch } = useCodeQuery(
    ({ projects }) => projects.byId.queryOptions({ id: projectId }),
    { isEnabled: !isOptimisticProjectId(projectId) }
  )
  const isGone = extractProcedureErrorDetails(error)?.code === "NOT_FOUND"
  // The list of projects knows enough to begin with.
  const project = isGone ? undefined : (data ?? findProjectInCache(queryClient, projectId))
  if (!project) {
    if (!error) return <ProjectPageSkeleton />
    return <ProjectLoadFailure isGone={isGone} onRetry={() => void refetch()} />
  }
  if (project.id === projectId) {
    return <ProjectPageContent key={projectId} project={project} isReading={!data && !error} />
  }
  // A folder of this machine has taken the cloud's project in.
  const href = codeRoutes.project({ projectId: project.id })
  return (
    <ReplaceRedirect
      prepare={() => moveStoredDraft(store, projectId, project.id)}
      hrefFor={(query) => (query ? `${href}?${query}` : href)}
    />
  )
}

interface ProjectLoadFailureProps {
  readonly isGone: boolean
  readonly onRetry: () => void
}

function ProjectLoadFailure({ isGone, onRetry }: ProjectLoadFailureProps) {
  const t = useTranslations("Code.project.load_failure")
  return (
    <div className="mx-auto w-[min(var(--measure),100%-2*var(--hang))] py-8">
      <SivoAlert status="warning" title={t(isGone ? "gone" : "title")} className="-mx-hang">
        <SivoAlert.PrimaryAction onClick={onRetry}>{t("retry")}</SivoAlert.PrimaryAction>
      </SivoAlert>
    </div>
  )
}

const ProjectPageSkeleton = () => (
  <ProjectPageFrame
    heading={
      <div className="flex flex-col gap-3">
        <SivoSkeleton className="h-8 w-56" />
        <OverviewContainer>
          <OverviewItem>
            <AutoSkeleton />
          </OverviewItem>
        </OverviewContainer>
      </div>
    }
    composer={<ChatInputSkeleton />}
  >
    <SessionsListSkeleton />
  </ProjectPageFrame>
)
