/*
 * Fills the code sidebar: a short menu on top, and below it the projects with their sessions. The
 * general view and the view of one agent end in the same inner list. The agent's name goes down
 * through it to narrow the sessions, and its absence brings in the pinned section. The list shows
 * a skeleton until the projects arrive, a failure with a retry if they do not, and rows after
 * that. Further projects are read page by page, and the sessions without a project wait for the
 * last page.
 */
import { useEffect, useMemo } from "react"
import { IconArrowLeft, LoadFailure, SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useGetSystemDefaultProject, useListProjects } from "../../../coding/projects/index.ts"
import {
  useFollowSessionLists,
  useListSessions,
  useLoadSessionsArtifacts,
  usePinnedSessions,
  usePinnedTrees,
  useSeeOpenSession
} from "../../../coding/session-lists/index.ts"
import { useCanUseAgents } from "../../../places/agents/index.ts"
import { tryCodeAgain } from "../../../service/code-procedures/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { ChatTitleField } from "../../../talk/chat-actions/index.ts"
import { ReadMoreWhenNear } from "../chats/ReadMoreWhenNear.tsx"
import { SearchItem } from "../rows/SearchItem.tsx"
import { SidebarRowsNavigation } from "../rows/SidebarRowsNavigation.tsx"
import { SeenOrderProvider } from "../sections/SeenOrder.tsx"
import { SidebarCategoryBody, SidebarSectionHeaderTitle } from "../sections/SidebarSection.tsx"
import { AgentsItem } from "./AgentsItem.tsx"
import { CodeSidebarSkeletonRow } from "./CodeSidebarSkeletonRow.tsx"
import { FoldersMissingNotice } from "./FoldersMissingNotice.tsx"
import { InboxItem } from "./InboxItem.tsx"
import { NewSessionItem } from "./NewSessionItem.tsx"
import { ProjectSessions, type ProjectSessionsProps } from "./ProjectSessions.tsx"
import { SessionProjectsContext } from "./sessionProjects.ts"
import { SessionRows } from "./SessionRows.tsx"

/** Pinned sessions, then projects that fold, each with its sessions and what came of them. */
export function CodeSidebarEnabledContent() {
  return (
    <>
      <SivoSidebar.Menu>
        <NewSessionItem />
        <SearchItem />
        <InboxItem />
        <AgentsItem />
      </SivoSidebar.Menu>
      <SessionLists />
    </>
  )
}

export interface CodeAgentSidebarContentProps {
  readonly agentName: string
}

/** The same for the sessions of one named agent. */
export function CodeAgentSidebarContent({ agentName }: CodeAgentSidebarContentProps) {
  const t = useTranslations("Code.left_panel.nav")
  const { push } = useAppNavigationActions()
  // The hook stands in the condition and not in a branch, so it runs on every render as React
  // demands. Whoever cannot use agents is led home by the same button.
  const agents = useCanUseAgents() ? codeRoutes.agents() : codeRoutes.home()
  return (
    <>
      <SivoSidebar.Menu>
        <SivoSidebar.MenuItem>
          <SivoSidebar.MenuButton icon={IconArrowLeft} onClick={() => push(agents)}>
            {t("back_to_agents")}
          </SivoSidebar.MenuButton>
        </SivoSidebar.MenuItem>
        <NewSessionItem agentName={agentName} />
      </SivoSidebar.Menu>
      <SessionLists agentName={agentName} />
    </>
  )
}

/**
 * An agentName of undefined means the sessions of everybody. It also decides on the pinned
 * section, which an agent's list leaves out.
 */
function SessionLists({ agentName }: Partial<CodeAgentSidebarContentProps>) {
  const t = useTranslations("Code.left_panel")
  useFollowSessionLists()
  useSeeOpenSession()
  // Runs once for each mount and fetches the title field ahead, while the browser is idle. A
  // failed preload is swallowed, because nothing here waits for it.
  useEffect(() => {
    // Whoever renames a session types at once.
    const idle = requestIdleCallback(() => void ChatTitleField.preload().catch(() => {}))
    // Takes back a request that has not run yet when the list unmounts first.
    return () => cancelIdleCallback(idle)
  }, [])
  // The project that stands for "no project". It is undefined until its own query has answered,
  // and the rows below do not wait for it.
  const { data: noProject } = useGetSystemDefaultProject()
  const list = useListProjects()
  const { data, isError, hasNextPage, isFetchingNextPage, fetchNextPage, refetch } = list
  // Data is looked at before the error. A later read that fails therefore leaves the rows in
  // place, and the failure shows just when there are no projects to fall back on.
  if (!data) {
    if (!isError) return <SessionsSkeleton />
    return (
      <LoadFailure
        className="px-7 py-2"
        text={t("projects_failed")}
        onRetry={() => void tryCodeAgain(refetch)}
      />
    )
  }
  // The context hands the loaded projects to the rows, whose menus offer them as places to move
  // to. The reader at the end is absent while a page is on its way, so it cannot ask twice for the
  // same one. Its key is the number of projects: when 20 become 40, a new reader mounts and looks
  // afresh whether the end is near. Sessions without a project come after the last page, or later
  // projects would push them down.
  return (
    <SessionProjectsContext value={data}>
      <SidebarRowsNavigation label={t("sessions")}>
        <SeenOrderProvider>
          {agentName === undefined && <PinnedSessions />}
          {list.foldersMissing && (
            <FoldersMissingNotice
              why={list.foldersMissing}
              onRetry={() => void tryCodeAgain(refetch)}
            />
          )}
          {data.map((project) => (
            <ProjectSessions key={project.id} project={project} agentName={agentName} />
          ))}
          {hasNextPage && !isFetchingNextPage && (
            <ReadMoreWhenNear key={data.length} readMore={() => void fetchNextPage()} />
          )}
          {noProject && !hasNextPage && (
            <SessionsWithoutProject project={noProject} agentName={agentName} />
          )}
        </SeenOrderProvider>
      </SidebarRowsNavigation>
    </SessionProjectsContext>
  )
}

/** Below all projects, once there is one. */
function SessionsWithoutProject({ project, agentName }: ProjectSessionsProps) {
  const t = useTranslations("Code.navigation")
  // Asks for the sessions before it draws anything, so that a heading does not appear above
  // nothing. Loading, failed without data and empty all end in null. An agent's name becomes part
  // of the question, and without one the filter is an empty object.
  const { data } = useListSessions(project.id, "all", agentName === undefined ? {} : { agentName })
  if (!data?.length) return null
  // Puts the translated name on a copy, since the project itself belongs to the query's data.
  return <ProjectSessions project={{ ...project, name: t("no_project") }} agentName={agentName} />
}

/** Each with what came of it, wherever that belongs. */
function PinnedSessions() {
  const t = useTranslations("Code.left_panel")
  const pinned = usePinnedSessions()
  const trees = usePinnedTrees()
  // The list of ids is memoized so that the hook gets the same array until the pinned sessions
  // change.
  useLoadSessionsArtifacts(useMemo(() => pinned.map(({ id }) => id), [pinned]))
  // Gives each pinned session the sessions of its tree, in the shape that the rows take. With A
  // and B pinned and a tree of C for A alone, the result is A with [C] and B with an empty list.
  // The memo matters, because SessionRows expects the same list until something in it changes.
  const groups = useMemo(
    () =>
      pinned.map((session) => ({
        session,
        started: (trees.get(session.id) ?? []).map((started) => ({ session: started }))
      })),
    [pinned, trees]
  )
  // Stands below the hooks, as they must run in the same order whether or not anything is pinned.
  if (groups.length === 0) return null
  const label = t("pinned")
  return (
    <section aria-label={label}>
      <SivoSidebar.StickyGroupLabel>
        <SidebarSectionHeaderTitle fold={null} label={label} />
      </SivoSidebar.StickyGroupLabel>
      <SidebarCategoryBody fold={null}>
        <SessionRows groups={groups} />
      </SidebarCategoryBody>
    </section>
  )
}

/**
 * Percentages or not, each width also serves as key and id of its row, so no number may occur
 * twice.
 */
const skeletonWidths = [45, 70, 55, 80, 40]

/**
 * The rows get delays of 0, 80, 160, 240 and 320 ms. It is hidden from screen readers, as it holds
 * nothing to read.
 */
const SessionsSkeleton = () => (
  <SivoSidebar.Menu aria-hidden className="pt-3">
    {skeletonWidths.map((width, index) => (
      <CodeSidebarSkeletonRow
        key={width}
        id={`session-${width}`}
        width={width}
        delayMs={index * 80}
      />
    ))}
  </SivoSidebar.Menu>
)
