/*
 * Ties the commands for pinning, marking unread, stopping, archiving and deleting to the session
 * whose page is open. The outer component finds that session by the path; the inner one registers
 * the handlers and draws nothing. Without a session that may be changed the inner one is not
 * mounted, and no handler stands.
 */
import { focusedSessionCommands } from "#shared/desktop/keybindings/index.ts"
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import {
  canChangeSession,
  getSessionHome,
  useCodeSessions,
  useHasCodeFeature,
  useSessionActions
} from "../../../coding/session-lists/index.ts"
import { getSessionIdFromPathname, useAppNavigation } from "../../../service/navigation/index.ts"

/** Does on command what the session's menu in the sidebar does. */
export function FocusedSessionCommands() {
  const { pathname } = useAppNavigation()
  const openId = getSessionIdFromPathname(pathname)
  // A path without a session, or a session that is not in the list, gives undefined here.
  const session = useCodeSessions(pathname).find(({ id }) => id === openId)
  return session && canChangeSession(session) && <CommandsOfSession session={session} />
}

/**
 * A component of its own, because its hooks need a session and hooks cannot be called
 * conditionally.
 */
function CommandsOfSession({ session }: { readonly session: CodeSession }) {
  const { replace } = useAppNavigation()
  const canPin = useHasCodeFeature("session-pinning")
  // Nobody stays on the page of a session that has gone.
  const actions = useSessionActions(session, { onGone: () => replace(getSessionHome(session)) })
  useSivoHandleKeybinding({
    keybinding: focusedSessionCommands.pinSession,
    enabled: canPin && !session.isArchived,
    // A toggle: a pinned session gets false, another gets true.
    handler: () => actions.setPinned(!isPinnedSession(session))
  })
  useSivoHandleKeybinding({
    keybinding: focusedSessionCommands.markSessionUnread,
    enabled: !session.isUnseen,
    handler: actions.markUnseen
  })
  useSivoHandleKeybinding({
    keybinding: focusedSessionCommands.stopSession,
    enabled: actions.canStop,
    handler: actions.stop
  })
  useSivoHandleKeybinding({
    keybinding: focusedSessionCommands.archiveSession,
    enabled: !session.isArchived,
    handler: actions.archive
  })
  // Archived sessions can be deleted too, so nothing is asked here beyond canChangeSession above.
  useSivoHandleKeybinding({
    keybinding: focusedSessionCommands.deleteSession,
    enabled: true,
    handler: actions.remove
  })
  return null
}
