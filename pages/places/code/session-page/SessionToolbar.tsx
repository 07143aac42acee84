/*
 * Offers pinning and archiving for a session that can be changed and has no lineage. That check
 * sits in an outer component, so the hooks of the inner one run only for sessions that pass it.
 */
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { IconBoxArchive, IconPin } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  canChangeSession,
  getSessionHome,
  SessionToolbarActions,
  useHasCodeFeature,
  useSessionActions
} from "../../../coding/session-lists/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"

interface SessionToolbarProps {
  readonly session: CodeSession
}

/** What is done most with a session as a whole. Its row may be out of sight. */
export const SessionToolbar = ({ session }: SessionToolbarProps) =>
  // A subagent goes with the session that it works for.
  canChangeSession(session) && !session.lineage && <Toolbar session={session} />

function Toolbar({ session }: SessionToolbarProps) {
  const t = useTranslations("Code.left_panel")
  const { replace } = useAppNavigationActions()
  const canPin = useHasCodeFeature("session-pinning")
  const actions = useSessionActions(session, {
    // Replaces the address instead of adding one, so that going back doesn't lead to the session
    // just left.
    onGone: () => replace(getSessionHome(session))
  })
  const { isArchived } = session
  const isPinned = isPinnedSession(session)
  // Label, active look and action all come from the one `isPinned`, so they agree within a render.
  const pin = {
    id: "pin",
    label: t(isPinned ? "unpin" : "pin"),
    icon: IconPin,
    isActive: isPinned,
    onSelect: () => actions.setPinned(!isPinned)
  }
  const archive = {
    id: "archive",
    label: t(isArchived ? "restore" : "archive"),
    icon: IconBoxArchive,
    onSelect: isArchived ? actions.restore : actions.archive
  }
  // Pinning needs the feature and a session that is not archived. An archived one is left with the
  // single action to restore it.
  return (
    <div className="flex shrink-0 items-center ps-1">
      <SessionToolbarActions actions={canPin && !isArchived ? [pin, archive] : [archive]} />
    </div>
  )
}
