import { useParams } from "@tanstack/react-router"
import { SivoButton, SivoButtonTooltip } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { describeProject } from "../home/describeProject.ts"
import { useSelectedProjectId } from "../project-data/selectedProject.ts"

/** In the window's title bar, before what a page says there: the way up from it. The home has none. */
export function CodeNavigationBar() {
  const { projectId }: Readonly<Record<string, unknown>> = useParams({ strict: false })
  return typeof projectId === "string" ? <ProjectStep projectId={projectId} /> : null
}

/** Leads to where the project's next session begins. */
function ProjectStep({ projectId }: { readonly projectId: string }) {
  const t = useTranslations("Code.navigation")
  const { replace } = useAppNavigationActions()
  const { selectProject, clearSelectedProject } = useSelectedProjectId()
  const { data: project } = useCodeQuery(({ projects }) =>
    projects.byId.queryOptions({ id: projectId })
  )
  const name = project && describeProject(project).name
  return (
    <PageHeader>
      <nav aria-label={t("name")} className="order-first flex max-w-40 shrink-0 items-center">
        <SivoButton
          variant="ghost-muted"
          className="-ms-2.75 min-w-0 shrink"
          onClick={() => {
            if (name) selectProject(projectId)
            else if (project) clearSelectedProject()
            replace(codeRoutes.home())
          }}
        >
          <span dir="auto" className="truncate">
            {name ?? t("all_sessions")}
          </span>
          <SivoButtonTooltip side="bottom">{t("up")}</SivoButtonTooltip>
        </SivoButton>
        <span aria-hidden className="me-2 text-ui-sm text-subtle">
          /
        </span>
      </nav>
    </PageHeader>
  )
}
