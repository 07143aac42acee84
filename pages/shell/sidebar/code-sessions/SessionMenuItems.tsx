/*
 * Lists what can be done with one session, as the items of its menu. A click does not act by
 * itself: it hands the action to onPick, which runs it once the menu has closed. Moves and pins
 * take a further step, as they carry the session to another list. When a session goes away, the
 * page that shows it is left as well.
 */
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  IconBoxArchive,
  IconFolder,
  IconMediaStop,
  IconMsgContent,
  IconPencil,
  IconPin,
  IconTrash,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuSubTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useHasCodeFeature, useSessionActions } from "../../../places/code/index.ts"
import {
  codeRoutes,
  getSessionIdFromPathname,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../service/navigation/index.ts"
import { useAwaitItem } from "../sections/SeenOrder.tsx"
import { getOtherProjects, useSessionProjects } from "./sessionProjects.ts"

export interface SessionMenuItemsProps {
  readonly session: CodeSession
  readonly isActive: boolean
  readonly onRename: () => void
  /** Does it once the menu has closed. */
  readonly onPick: (action: () => void) => void
}

export function SessionMenuItems({ session, isActive, onRename, onPick }: SessionMenuItemsProps) {
  const t = useTranslations("Code.left_panel")
  const canPin = useHasCodeFeature("session-pinning")
  // The projects that the session could move to. With none of them the whole submenu is left out.
  const projects = getOtherProjects(useSessionProjects(), session)
  // The callback gets the ids of the started sessions that went along, so that their pages are
  // left too.
  const actions = useSessionActions(session, { onGone: useLeaveSession(isActive) })
  const awaitItem = useAwaitItem()
  const isPinned = isPinnedSession(session)
  const { isArchived, isUnseen } = session
  /** The session goes to another list, and shows there at once. */
  const pickMove = (action: () => void) =>
    onPick(() => {
      // Runs ahead of the action, so that the list has been told of the id before the session
      // moves. Both run inside onPick, and so after the menu has closed.
      awaitItem(session.id)
      action()
    })
  // Labels and actions come from the same flags of this render: a pinned session reads "unpin" and
  // calls setPinned(false). An archived session has no pin item and offers restore in place of
  // archive.
  return (
    <>
      {canPin && !isArchived && (
        <SivoDropdownMenuItem
          icon={IconPin}
          onClick={() => pickMove(() => actions.setPinned(!isPinned))}
        >
          {t(isPinned ? "unpin" : "pin")}
        </SivoDropdownMenuItem>
      )}
      <SivoDropdownMenuItem icon={IconPencil} onClick={() => onPick(onRename)}>
        {t("rename")}
      </SivoDropdownMenuItem>
      {projects.length > 0 && (
        <SivoDropdownMenuSub>
          <SivoDropdownMenuSubTrigger icon={IconFolder}>{t("move")}</SivoDropdownMenuSubTrigger>
          <SivoDropdownMenuSubContent className="max-w-80">
            {projects.map(({ id, name }) => (
              <SivoDropdownMenuItem key={id} onClick={() => pickMove(() => actions.move(id))}>
                <bdi className="truncate">{name}</bdi>
              </SivoDropdownMenuItem>
            ))}
          </SivoDropdownMenuSubContent>
        </SivoDropdownMenuSub>
      )}
      <SivoDropdownMenuItem
        icon={IconMsgContent}
        onClick={() => onPick(isUnseen ? actions.markSeen : actions.markUnseen)}
      >
        {t(isUnseen ? "mark_read" : "mark_unread")}
      </SivoDropdownMenuItem>
      {actions.canStop && (
        <SivoDropdownMenuItem icon={IconMediaStop} onClick={() => onPick(actions.stop)}>
          {t("stop")}
        </SivoDropdownMenuItem>
      )}
      <SivoDropdownMenuItem
        icon={IconBoxArchive}
        onClick={() => onPick(isArchived ? actions.restore : actions.archive)}
      >
        {t(isArchived ? "restore" : "archive")}
      </SivoDropdownMenuItem>
      <SivoDropdownMenuSeparator />
      <SivoDropdownMenuItem icon={IconTrash} isDestructive onClick={() => onPick(actions.remove)}>
        {t("delete")}
      </SivoDropdownMenuItem>
    </>
  )
}

/** Nobody stays on the page of a session that has gone, or of one that went along. */
function useLeaveSession(isActive: boolean): (startedIds: readonly string[]) => void {
  const { replace } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  // The address is read when the session goes and not when the menu was drawn, since another page
  // may have been opened in between.
  return (startedIds) => {
    // Undefined on a page that shows no session, which the check below must rule out before it
    // searches the ids.
    const openId = getSessionIdFromPathname(getLocation().pathname)
    // If A started B and the page of B is open, removing A from the sidebar passes ["B"]. The row
    // of A is not active, yet the open id is among them, so the page is left.
    if (isActive || (openId !== undefined && startedIds.includes(openId))) {
      // Replaces the entry in the history, so that going back does not lead to the session that
      // has gone.
      replace(codeRoutes.home())
    }
  }
}
