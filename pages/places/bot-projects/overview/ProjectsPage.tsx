/*
 * Lays out the overview page: a grid of projects with a button for a new one, and the bots'
 * section below it. Projects come from useProjects, and each goes to a ProjectCard together with
 * the page's clock. BotTiles loads its own data, so a failure in one section leaves the other
 * standing.
 */
import { IconFolder, PageLayout, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useNow, useTranslations } from "../../../base/i18n/index.ts"
import { useLiveScreen, useProjects } from "../../../bots/projects/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { BotTiles } from "./BotTiles.tsx"
import { ProjectCard } from "./ProjectCard.tsx"
import { ListLoadFailed, PixelPlusTile, SectionHead, tileGridStyles } from "./tiles.tsx"

/**
 * Made once, so that useLiveScreen is given the same object on each render.
 */
const screen = { kind: "projects" } as const

/** All that the user works on with others and their bots. */
export function ProjectsPage() {
  const t = useTranslations("Bots.projects_page")
  // Moves on once a minute. One clock for all cards keeps their time labels in step with each
  // other.
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const { push } = useAppNavigationActions()
  // The heading gets null instead of a number while loading or after a failure, so that an empty
  // list is not taken for 0 projects. The cards are mapped in those states too, so projects that
  // are already held stay visible beside the notice.
  const { projects, isLoading, loadError } = useProjects()
  useLiveScreen(screen)
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconFolder}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
      </PageLayout.Header>
      <PageLayout.Content>
        <div className="grid gap-8">
          <section aria-label={t("title")} className="grid gap-3">
            <SectionHead
              label={t("title")}
              count={isLoading || loadError ? null : projects.length}
            />
            <div className={tileGridStyles}>
              <button
                type="button"
                onClick={() => push(`${codeRoutes.bot()}/projects/new`)}
                className="flex min-h-40 items-center justify-center gap-3 rounded-card-md text-ui-md font-medium text-muted ring-1 ring-default hover:bg-state-hover"
              >
                <PixelPlusTile />
                {t("new")}
              </button>
              {loadError && <ListLoadFailed title={t("failed")} loadError={loadError} />}
              {isLoading && <SivoSkeleton className="min-h-40 rounded-card-md" />}
              {projects.map((project) => (
                <ProjectCard key={project.id} project={project} now={now} />
              ))}
            </div>
          </section>
          <BotTiles />
        </div>
      </PageLayout.Content>
    </PageLayout>
  )
}
