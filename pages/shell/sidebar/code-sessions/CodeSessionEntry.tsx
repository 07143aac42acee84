/*
 * Draws one session as a sidebar row, with the sessions it started folded below it. The session's
 * mark settles the icon, the unread state and what stands at the end of the row. While the title
 * is being edited, a text field takes the place of the whole row, and closing it brings the row
 * back. Renaming, dragging and the menu are handed to the row only for a session that
 * canChangeSession accepts.
 */
import { memo, type DragEvent } from "react"
import { sessionMenuBoundary } from "#shared/desktop/keybindings/index.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { cn, SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  canChangeSession,
  getSessionHref,
  getSessionTitle,
  putSessionInDrag,
  SessionMenuItems,
  useSessionChanges,
  useSessionTitleFallbacks,
  useSessionTreeFold,
  type StartedSessionRow
} from "../../../coding/session-lists/index.ts"
import {
  getSessionIdFromPathname,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"
import { ChatTitleField } from "../../../talk/chat-actions/index.ts"
import { setSidebarDragImage } from "../rows/setSidebarDragImage.ts"
import { SidebarRow } from "../rows/SidebarRow.tsx"
import { SidebarSubRowsMotion } from "../rows/SidebarSubRows.tsx"
import { usePickedAction } from "../rows/usePickedAction.ts"
import { useRowRenaming } from "../rows/useRowRenaming.ts"
import { useAwaitItem } from "../sections/SeenOrder.tsx"
import { SessionHoverCard } from "./SessionHoverCard.tsx"
import { SessionMark, useSessionMark } from "./SessionMark.tsx"
import { useSessionProjects } from "./sessionProjects.ts"
import { SessionPullRequestMark } from "./SessionPullRequests.tsx"
import { StartedSessionRows } from "./SessionRows.tsx"
import { SessionWorkTime } from "./SessionWorkTime.tsx"
import { useLeaveSession } from "./useLeaveSession.ts"

/**
 * The entry is memoized and its props are compared by identity, so a parent that builds a new
 * `started` array on each render makes the row render again each time.
 */
export interface CodeSessionEntryProps {
  readonly session: CodeSession
  /** What came of it, in rows below. */
  readonly started: readonly StartedSessionRow<CodeSession>[]
  /** Of a row that stands below another one. */
  readonly branch?: "middle" | "last" | undefined
}

/** One session in the sidebar. */
export const CodeSessionEntry = memo(function CodeSessionEntry({
  session,
  started,
  branch
}: CodeSessionEntryProps) {
  const t = useTranslations("Code.left_panel")
  const title = getSessionTitle(session, useSessionTitleFallbacks())
  const href = getSessionHref(session)
  const isActive = useAppNavigationSelector(
    ({ pathname }) => getSessionIdFromPathname(pathname) === session.id
  )
  const projects = useSessionProjects()
  const projectName = projects.find(({ id }) => id === session.projectId)?.name
  const leave = useLeaveSession(session, isActive)
  const awaitItem = useAwaitItem()
  // Takes the ids of the started sessions that go along with this one. With "s1" and ["s2", "s3"],
  // all three are awaited before the page is left.
  const onGone = (startedIds: readonly string[]): void => {
    // They are back at once when the service refuses.
    for (const id of [session.id, ...startedIds]) awaitItem(id)
    leave(startedIds)
  }
  // "activity" puts the work time at the end of the row in place of the pull request mark, and
  // "unseen" makes the row unread.
  const mark = useSessionMark(session, isActive)
  const fold = useSessionTreeFold(session.id)
  // The row is unmounted while its title is edited and loses the focus. `isBackByKey` hands the
  // focus back to the new row when the field was closed from the keyboard.
  const { isRenaming, isBackByKey, beginRenaming, endRenaming } = useRowRenaming()
  const { onPick, onMenuClosed } = usePickedAction()

  // An early return has to stay below all hooks, or their number would change when renaming begins
  // and ends.
  if (isRenaming) {
    return <RenamedSession session={session} onClose={endRenaming} />
  }
  // Without started sessions the row gets no `expansion` at all, so there is nothing to fold.
  const hasStarted = started.length > 0
  return (
    <SidebarRow
      label={title}
      href={href}
      jumpTarget={href}
      isActive={isActive}
      isUnread={mark === "unseen"}
      leadingIcon={<SessionMark mark={mark} />}
      trailingItems={
        mark === "activity" ? (
          <SessionWorkTime since={session.bumpedAt} />
        ) : (
          <SessionPullRequestMark session={session} started={started} />
        )
      }
      hoverCard={
        <SessionHoverCard
          session={session}
          title={title}
          projectName={projectName}
          started={started}
        />
      }
      hasFocusAtFirst={isBackByKey}
      {...(hasStarted && { expansion: { ...fold, togglesOnActiveRowClick: true } })}
      {...(canChangeSession(session) && {
        onDoubleClick: beginRenaming,
        // The session is bound here, since the drag event alone does not say which row it came
        // from.
        onDragStart: (event: DragEvent<HTMLElement>) => startDrag(event, session),
        menu: {
          label: t("more", { name: title }),
          items: (
            <SessionMenuItems
              session={session}
              projects={projects}
              onGone={onGone}
              // It shows at once where it goes.
              onMove={() => awaitItem(session.id)}
              onRename={beginRenaming}
              onPick={onPick}
            />
          ),
          boundary: sessionMenuBoundary
        },
        onMenuClosed
      })}
    >
      {branch && <BranchLine branch={branch} />}
      {hasStarted && (
        <SidebarSubRowsMotion isOpen={fold.isOpen}>
          <StartedSessionRows rows={started} />
        </SidebarSubRowsMotion>
      )}
    </SidebarRow>
  )
})

interface RenamedSessionProps {
  readonly session: CodeSession
  readonly onClose: (isByKey: boolean) => void
}

/**
 * The field begins with the session's own title, or empty when it has none. The fallback shown in
 * the row is left out, so that it isn't saved as a real name.
 */
function RenamedSession({ session, onClose }: RenamedSessionProps) {
  const changes = useSessionChanges()
  return (
    <SivoSidebar.MenuItem>
      <ChatTitleField
        title={session.title ?? ""}
        className="ps-7"
        onClose={(title, isByKey) => {
          // The row comes back first, without waiting for the service. When the field hands over
          // no title, or an empty one, nothing is renamed.
          onClose(isByKey)
          if (title) void changes.rename(session, title)
        }}
      />
    </SivoSidebar.MenuItem>
  )
}

/** Joins a session to the one that it came of. */
const BranchLine = ({ branch }: { readonly branch: "middle" | "last" }) => (
  <span
    aria-hidden
    className={cn(
      "pointer-events-none absolute -start-0.5 -top-px h-3.75 w-1.5 border-s border-b border-darker",
      branch === "last" && "rounded-es-sm",
      branch === "middle" &&
        "after:absolute after:-start-px after:top-full after:h-3.75 after:border-s after:border-darker"
    )}
  />
)

/**
 * Has to run within the dragstart event: browsers let the drag's data and image be set only then.
 */
function startDrag(event: DragEvent<HTMLElement>, session: CodeSession): void {
  putSessionInDrag(event.dataTransfer, session)
  setSidebarDragImage(event, { className: "rounded-control bg-desk" })
}
