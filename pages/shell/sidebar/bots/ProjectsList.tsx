/*
 * Lists the bots' projects in the sidebar, under a heading that is itself a button to the projects
 * page below the bot route. BotProjectsProvider surrounds ProjectRows, which hands the view of a
 * row to ProjectRow to be drawn. A row compares its own href with the current path to know whether
 * it is the open one, and pushes that same href on a click.
 */
import { SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  BotProjectsProvider,
  projectHref,
  ProjectMentionPill,
  ProjectRowEmoji,
  ProjectRowName,
  ProjectRows,
  type ProjectRowView
} from "../../../bots/projects/index.ts"
import {
  codeRoutes,
  useAppNavigationActions,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"

/** What people and bots work on together. */
export function ProjectsList() {
  const t = useTranslations("Bots.sidebar")
  const { push } = useAppNavigationActions()
  return (
    <section aria-label={t("projects")}>
      <SivoSidebar.GroupLabel>
        <button
          type="button"
          onClick={() => push(`${codeRoutes.bot()}/projects`)}
          className="rounded-control hover:text-default"
        >
          {t("projects")}
        </button>
      </SivoSidebar.GroupLabel>
      <SivoSidebar.Menu>
        <BotProjectsProvider>
          <ProjectRows renderRow={(row) => <ProjectRow row={row} />} />
        </BotProjectsProvider>
      </SivoSidebar.Menu>
    </section>
  )
}

function ProjectRow({ row }: { readonly row: ProjectRowView }) {
  const { push } = useAppNavigationActions()
  const { projectId, emoji, name, isUnread, mentionCount, news } = row
  const href = projectHref(projectId)
  // Only the exact path counts: a longer path below the project leaves its row unmarked. The click
  // pushes the same href, so both must keep coming from projectHref.
  const isActive = useAppNavigationSelector(({ pathname }) => pathname === href)
  return (
    <SivoSidebar.MenuItem>
      <SivoSidebar.MenuButton isActive={isActive} onClick={() => push(href)}>
        <span className="flex min-w-0 flex-1 items-center gap-2">
          <ProjectRowEmoji emoji={emoji} hasMention={mentionCount > 0} />
          <ProjectRowName name={name} isUnread={isUnread} />
          {mentionCount > 0 && <ProjectMentionPill count={mentionCount} />}
          {news !== null && <span className="sr-only">{news}</span>}
        </span>
      </SivoSidebar.MenuButton>
    </SivoSidebar.MenuItem>
  )
}
