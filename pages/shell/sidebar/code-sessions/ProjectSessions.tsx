/*
 * Draws a project as a heading row with its sessions below, and takes sessions dropped on it.
 * Nothing of the project's sessions or branch is read until its section has come near the visible
 * part; until then a skeleton stands in. Once read, sessions are grouped under those that started
 * them where that feature is on, and a long list is cut short. Asking for all lifts the cut, and
 * from then on further pages load as the user scrolls.
 */
import { useMemo, useRef, useState, type ReactNode } from "react"
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  IconChevronDownSm,
  IconFolder,
  IconFolderOpen,
  LoadFailure,
  SivoSidebar
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ProjectIcon as CodeProjectIcon } from "../../../coding/projects/index.ts"
import {
  getProjectDragType,
  groupStartedSessionRows,
  orderStartedSessionsUnderStarters,
  useHasCodeFeature,
  useListedSessionsStore,
  useListSessions,
  useLoadSessionsArtifacts,
  usePinnedSessions,
  useProjectFold,
  useSessionChanges,
  useSessionsOutsidePinnedTrees
} from "../../../coding/session-lists/index.ts"
import { tryCodeAgain } from "../../../service/code-procedures/index.ts"
import { codeRoutes, useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { ReadMoreWhenNear } from "../chats/ReadMoreWhenNear.tsx"
import { ProjectIcon } from "../projects/ProjectIcon.tsx"
import { SidebarMenu } from "../rows/SidebarMenu.tsx"
import { SidebarRow } from "../rows/SidebarRow.tsx"
import { SidebarSubRowsMotion } from "../rows/SidebarSubRows.tsx"
import { useIsNear } from "../rows/useIsNear.ts"
import { DropSlot } from "../sections/DropSlot.tsx"
import { useAwaitItem } from "../sections/SeenOrder.tsx"
import { CodeSidebarSkeletonRow } from "./CodeSidebarSkeletonRow.tsx"
import { ProjectBranch } from "./ProjectBranch.tsx"
import { SessionRows } from "./SessionRows.tsx"

export interface ProjectSessionsProps {
  readonly project: Project
  /** Only those of this agent. */
  readonly agentName?: string | undefined
}

/** So many of a project are found at a glance. */
const firstSessionCount = 10

/** Leads to the project's page, and has its sessions below it. They are read when somebody may see them. */
export function ProjectSessions({ project, agentName }: ProjectSessionsProps) {
  const { id, name } = project
  const { isOpen, onOpenChange } = useProjectFold(id)
  const box = useRef<HTMLElement>(null)
  const [wasNear, setWasNear] = useState(false)
  // State is set during render, which React allows only under a condition that ends: once
  // `wasNear` is true this can't run again. It never goes back to false, so sessions that were
  // read stay when the section is scrolled away.
  if (useIsNear(box, !wasNear) && !wasNear) setWasNear(true)
  const href = codeRoutes.project({ projectId: id })
  const isActive = useAppNavigationSelector(({ pathname }) => pathname === href)
  const row = (
    <SidebarRow
      isHeading
      label={name}
      href={href}
      isActive={isActive}
      leadingIcon={
        <ProjectIcon isOpen={isOpen} onToggle={() => onOpenChange(!isOpen)}>
          <CodeProjectIcon project={project} folder={isOpen ? IconFolderOpen : IconFolder} />
        </ProjectIcon>
      }
      trailingItems={<ProjectBranch project={project} isNear={wasNear} />}
      expansion={{ isOpen, onOpenChange, togglesOnActiveRowClick: true }}
    >
      <SidebarSubRowsMotion isOpen={isOpen}>
        {wasNear ? (
          <SessionsOfProject projectId={id} agentName={agentName} />
        ) : (
          <SessionsSkeleton projectId={id} />
        )}
      </SidebarSubRowsMotion>
    </SidebarRow>
  )
  return (
    <section ref={box} aria-label={name} className="pt-3">
      <SidebarMenu>
        <SivoSidebar.MenuLayoutSlot>
          <SessionDropSlot project={project}>{row}</SessionDropSlot>
        </SivoSidebar.MenuLayoutSlot>
      </SidebarMenu>
    </section>
  )
}

interface SessionDropSlotProps {
  readonly project: Project
  readonly children: ReactNode
}

/** A session can be dropped on the project inside, and goes on there. */
function SessionDropSlot({ project, children }: SessionDropSlotProps) {
  const { readSessions } = useListedSessionsStore()
  const changes = useSessionChanges()
  const awaitItem = useAwaitItem()
  const dragType = getProjectDragType(project)
  // A project without a drag type takes no drops, and its row stands there without a slot.
  if (dragType === null) return children
  return (
    <DropSlot
      dragType={dragType}
      onDrop={(sessionId) => {
        // The list is read at the moment of the drop, so the slot needn't follow each change of
        // it.
        const session = readSessions().find(({ id }) => id === sessionId)
        // A session that isn't listed, or is in this project already, is left where it is.
        if (!session || session.projectId === project.id) return
        // Awaited before the move begins, so the row is expected by the time it turns up here.
        awaitItem(sessionId)
        void changes.move(session, project.id)
      }}
    >
      {children}
    </DropSlot>
  )
}

/**
 * One and the same empty list for all renders. A new `[]` each time would defeat the memos below
 * while nothing is loaded.
 */
const noSessions: readonly CodeSession[] = []

interface SessionsOfProjectProps {
  readonly projectId: string
  readonly agentName: string | undefined
}

function SessionsOfProject({ projectId, agentName }: SessionsOfProjectProps) {
  const t = useTranslations("Code.left_panel")
  const hasTree = useHasCodeFeature("started-session-tree")
  const { data, isError, hasNextPage, isFetchingNextPage, fetchNextPage, refetch } =
    useListSessions(projectId, "all", agentName === undefined ? {} : { agentName })
  const pinned = usePinnedSessions()
  const sessions = useSessionsOutsidePinnedTrees(data ?? noSessions, true)
  // Without the tree each session is wrapped as a row of its own with no starter, so both cases go
  // through the same grouping.
  const groups = useMemo(
    () =>
      groupStartedSessionRows(
        hasTree
          ? orderStartedSessionsUnderStarters(sessions)
          : sessions.map((session) => ({ session }))
      ),
    [hasTree, sessions]
  )
  // The ids are memoized so that the hook gets the same array until the sessions change.
  useLoadSessionsArtifacts(useMemo(() => sessions.map(({ id }) => id), [sessions]))
  // Goes only from false to true, and starts anew when the component is mounted again.
  const [showsAll, setShowsAll] = useState(false)
  // The data is asked about before the error: when a later read fails, the sessions already there
  // stay on screen.
  if (!data) {
    if (!isError) return <SessionsSkeleton projectId={projectId} />
    return (
      <LoadFailure
        className="px-7 py-2"
        text={t("sessions_failed")}
        onRetry={() => void tryCodeAgain(refetch)}
      />
    )
  }
  if (groups.length === 0) {
    // All that it has may stand above, among the pinned ones.
    const isOfList = (session: CodeSession): boolean =>
      session.projectId === projectId &&
      (agentName === undefined || session.agentName === agentName)
    // With a pinned session of this project, "no sessions" would be untrue, so nothing is said. In
    // an agent's list only that agent's pinned sessions count.
    if (pinned.some(isOfList)) return null
    return <p className="py-1.25 ps-7 text-ui-sm text-subtle">{t("no_sessions")}</p>
  }
  // A row in the place of a single session would save nothing.
  const isLong = hasNextPage || groups.length > firstSessionCount + 1
  // With no further page, 11 groups are all shown, while 12 become 10 and the row for the rest.
  // With a further page that row shows however few there are. Once all are shown, ReadMoreWhenNear
  // is keyed by the number of sessions, so each longer list mounts a new one that can ask again.
  const isCut = isLong && !showsAll
  return (
    <>
      <SessionRows groups={groups} limit={isCut ? firstSessionCount : undefined} />
      {isCut && (
        <SidebarMenu>
          <SidebarRow
            href={null}
            label={t("show_all")}
            leadingIcon={<IconChevronDownSm size={14} aria-hidden />}
            onSelect={() => setShowsAll(true)}
          />
        </SidebarMenu>
      )}
      {showsAll && hasNextPage && !isFetchingNextPage && (
        <ReadMoreWhenNear key={data.length} readMore={() => void fetchNextPage()} />
      )}
    </>
  )
}

/**
 * The widths serve as React keys too, so no two may be equal.
 */
const skeletonWidths = [60, 45, 70]

/**
 * Each row's animation starts 80 ms after the one above: 0, 80 and 160.
 */
const SessionsSkeleton = ({ projectId }: { readonly projectId: string }) => (
  <SivoSidebar.Menu aria-hidden>
    {skeletonWidths.map((width, index) => (
      <CodeSidebarSkeletonRow
        key={width}
        id={`${projectId}-${width}`}
        width={width}
        delayMs={index * 80}
      />
    ))}
  </SivoSidebar.Menu>
)
