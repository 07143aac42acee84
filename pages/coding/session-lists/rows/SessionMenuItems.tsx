/*
 * Draws the entries of a session's menu and ties each to an action from `useSessionActions`. No
 * entry acts by itself: each click hands its action to `onPick`, which decides when it runs.
 * Pinning and moving to a project also tell `onMove` first. Which entries there are, and which of
 * two labels they carry, follows from the session's flags, the features and the projects that
 * could take it.
 */
import { sessionMenuCommands } from "#shared/desktop/keybindings/index.ts"
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { Project } from "#shared/service/code/projects.ts"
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
import { CommandMenuItem } from "../../../base/keybindings/index.ts"
import { useSessionActions, type SessionActionsOptions } from "../actions/useSessionActions.tsx"
import { useHasCodeFeature } from "../useHasCodeFeature.ts"
import { getOtherProjects } from "./sessionMoves.ts"

export interface SessionMenuItemsProps extends SessionActionsOptions {
  /**
   * Its flags choose between the two sides of an entry: pin or unpin, mark read or unread, archive
   * or restore.
   */
  readonly session: CodeSession
  /** All that there are. */
  readonly projects: readonly Project[]
  /**
   * Handed to `onPick` like the other actions, so it too waits for the menu to close.
   */
  readonly onRename: () => void
  /** Does it once the menu has closed. */
  readonly onPick: (action: () => void) => void
  /** The session is about to go to another list. */
  readonly onMove?: (() => void) | undefined
}

/** What can be done with a session, in the menu of its row. */
export function SessionMenuItems({
  session,
  projects: allProjects,
  onRename,
  onPick,
  onMove,
  onGone
}: SessionMenuItemsProps) {
  const t = useTranslations("Code.left_panel")
  const canPin = useHasCodeFeature("session-pinning")
  // Leaves out the session's own project and those that don't take its kind. A local session in
  // project A, beside a local B and a cloud C, is offered B alone. If none is left, the submenu is
  // not drawn.
  const projects = getOtherProjects(allProjects, session)
  const actions = useSessionActions(session, { onGone })
  // Read while rendering, and used for both the label and the value that is set, so a click does
  // what the entry says.
  const isPinned = isPinnedSession(session)
  const { isArchived, isUnseen } = session
  // For entries that put the session into another list. Archiving and deleting don't come through
  // here, so they don't call `onMove`.
  const pickMove = (action: () => void) =>
    onPick(() => {
      // Has to come before the action, while the session is still in its old list. It sits inside
      // the function given to `onPick`, so that it waits for the menu as well.
      onMove?.()
      action()
    })
  // An archived session can't be pinned, but it can still be renamed, moved, marked and deleted.
  // Stopping is offered only while `canStop` holds.
  return (
    <>
      {canPin && !isArchived && (
        <CommandMenuItem
          command={sessionMenuCommands.pin}
          icon={IconPin}
          onClick={() => pickMove(() => actions.setPinned(!isPinned))}
        >
          {t(isPinned ? "unpin" : "pin")}
        </CommandMenuItem>
      )}
      <CommandMenuItem
        command={sessionMenuCommands.rename}
        icon={IconPencil}
        onClick={() => onPick(onRename)}
      >
        {t("rename")}
      </CommandMenuItem>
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
      <CommandMenuItem
        command={sessionMenuCommands.markUnread}
        icon={IconMsgContent}
        onClick={() => onPick(isUnseen ? actions.markSeen : actions.markUnseen)}
      >
        {t(isUnseen ? "mark_read" : "mark_unread")}
      </CommandMenuItem>
      {actions.canStop && (
        <CommandMenuItem
          command={sessionMenuCommands.stop}
          icon={IconMediaStop}
          onClick={() => onPick(actions.stop)}
        >
          {t("stop")}
        </CommandMenuItem>
      )}
      <CommandMenuItem
        command={sessionMenuCommands.archive}
        icon={IconBoxArchive}
        onClick={() => onPick(isArchived ? actions.restore : actions.archive)}
      >
        {t(isArchived ? "restore" : "archive")}
      </CommandMenuItem>
      <SivoDropdownMenuSeparator />
      <CommandMenuItem
        command={sessionMenuCommands.delete}
        icon={IconTrash}
        isDestructive
        onClick={() => onPick(actions.remove)}
      >
        {t("delete")}
      </CommandMenuItem>
    </>
  )
}
