/*
 * Puts a button with the project's name into the page header while the route names both a project
 * and a session. The outer component only reads the route, so the project is queried just where
 * the button is shown. The name comes from the query, or from the cache until that has answered.
 */
import { useParams } from "@tanstack/react-router"
import { SivoButton, SivoButtonTooltip } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { findProjectInCache } from "../../../coding/projects/index.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { describeProject } from "../home/describeProject.ts"

/** In the window's title bar, before what a page says there: the way up from a session to its project. */
export function CodeNavigationBar() {
  // Not strict, because the bar stands above many routes and can't count on the params of one.
  // Hence they are unknown here and are checked before use.
  const { projectId, sessionId }: Readonly<Record<string, unknown>> = useParams({ strict: false })
  return typeof projectId === "string" && sessionId !== undefined ? (
    <ProjectStep projectId={projectId} />
  ) : null
}

function ProjectStep({ projectId }: { readonly projectId: string }) {
  const t = useTranslations("Code.navigation")
  const { replace } = useAppNavigationActions()
  const { data: project } = useCodeQuery(({ projects }) =>
    projects.byId.queryOptions({ id: projectId })
  )
  // With a cached project the name is there at once, without a moment of the general label.
  const known = project ?? findProjectInCache(queryClient, projectId)
  // Two fallbacks: a known project without a name of its own reads as "no_project", one that isn't
  // known yet as "project".
  const name = known ? (describeProject(known).name ?? t("no_project")) : t("project")
  return (
    <PageHeader>
      <nav aria-label={t("name")} className="order-first flex max-w-40 shrink-0 items-center">
        <SivoButton
          variant="ghost-muted"
          className="-ms-2.75 min-w-0 shrink"
          onClick={() => replace(codeRoutes.project({ projectId }))}
        >
          <span dir="auto" className="truncate">
            {name}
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
