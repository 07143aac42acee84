import {
  IconFolder,
  LoadFailure,
  PageLayout,
  SivoSkeleton
} from "../../../base/design-system/index.ts"
import { useNow, useTranslations } from "../../../base/i18n/index.ts"
import { useLiveScreen, useProjects } from "../../../bots/projects/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { ProjectCard } from "./ProjectCard.tsx"

const screen = { kind: "projects" } as const

/** All that the user works on with others and their bots. */
export function ProjectsPage() {
  const t = useTranslations("Bots.projects_page")
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const { push } = useAppNavigationActions()
  const { projects, isLoading, loadError } = useProjects()
  useLiveScreen(screen)
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconFolder}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
      </PageLayout.Header>
      <PageLayout.Content>
        {loadError ? (
          <LoadFailure
            text={t("failed")}
            onRetry={loadError.retry}
            isRetrying={loadError.isRetrying}
          />
        ) : (
          <div className="grid grid-cols-[repeat(auto-fill,minmax(min(17rem,100%),1fr))] gap-3">
            <button
              type="button"
              onClick={() => push(`${codeRoutes.bot()}/projects/new`)}
              className="flex min-h-40 items-center justify-center gap-3 rounded-card-md text-ui-md font-medium text-muted ring-1 ring-default hover:bg-state-hover"
            >
              <PixelPlusTile />
              {t("new")}
            </button>
            {isLoading && <SivoSkeleton className="min-h-40 rounded-card-md" />}
            {projects.map((project) => (
              <ProjectCard key={project.id} project={project} now={now} />
            ))}
          </div>
        )}
      </PageLayout.Content>
    </PageLayout>
  )
}

/** As coarse as the bots' faces. */
const PixelPlusTile = () => (
  <span aria-hidden className="relative size-10 rounded-card-md bg-muted">
    <span className="absolute inset-x-2.5 inset-y-4.5 bg-current" />
    <span className="absolute inset-x-4.5 inset-y-2.5 bg-current" />
  </span>
)
