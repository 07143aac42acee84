/*
 * Turns a session into the handlers that its row and its page call. They start a change through
 * SessionChanges without handing back its promise; a refusal reaches the user as a toast.
 * Archiving and deleting first work out which child sessions go along and which stay, so that the
 * dialog can show both, and tell onGone before the service has answered.
 */
import { useMemo } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  toast,
  useSivoConfirmDialog,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useActiveChildSessions } from "../lists/useListedSessions.ts"
import { canChangeSession } from "../rows/canChangeSession.ts"
import { holdSessionUnseen, releaseHeldUnseenSession } from "../rows/heldUnseen.ts"
import { getResolvedSessionStatus, isRunningStatus } from "../rows/sessionStatus.ts"
import { getSessionTitle, useSessionTitleFallbacks } from "../rows/sessionTitles.ts"
import { startedSessionsDeletedWith } from "../trees/startedSessionsDeletedWith.ts"
import { StartedSessionsFate } from "../trees/StartedSessionsFate.tsx"
import { isSessionPageOpen } from "./openSessionPages.ts"
import { SessionChanges, type SessionChange } from "./SessionChanges.ts"
import { startedSessionsLikelyArchivedWith } from "./startedSessionsLikelyArchivedWith.ts"

/** For any session. */
export function useSessionChanges(): SessionChanges {
  const procedures = useCodeTRPC()
  const t = useTranslations("Code.session.change_failed")
  const onRefused = useSivoStableCallback((change: SessionChange) => void toast.error(t(change)))
  // Several instances may exist side by side: mutations of one session still run in order, because
  // their scope is kept in the shared queryClient and not here.
  return useMemo(
    () => new SessionChanges(procedures, queryClient, onRefused),
    [procedures, onRefused]
  )
}

/** What the user can do with one session, from its row or from its page. */
export interface SessionActions {
  readonly canStop: boolean
  readonly rename: (title: string) => void
  readonly setPinned: (isPinned: boolean) => void
  readonly archive: () => void
  readonly restore: () => void
  readonly markUnseen: () => void
  readonly markSeen: () => void
  readonly move: (projectId: string) => void
  /** These two ask before. */
  readonly stop: () => void
  readonly remove: () => void
}

export interface SessionActionsOptions {
  /** The session goes out of sight, and with it these ones that came of it. */
  readonly onGone?: ((startedIds: readonly string[]) => void) | undefined
}

export function useSessionActions(
  session: CodeSession,
  { onGone }: SessionActionsOptions = {}
): SessionActions {
  const t = useTranslations("Code.session")
  const { confirm } = useSivoConfirmDialog()
  const changes = useSessionChanges()
  const children = useActiveChildSessions(session.id)
  const sessionTitle = getSessionTitle(session, useSessionTitleFallbacks())
  const canStop = canChangeSession(session) && isStoppable(session)

  /** One letter in a row's menu archives it. */
  function tellArchived(): void {
    const toastId = `archived ${session.id}`
    const undo = () => {
      toast.dismiss(toastId)
      void changes.restore(session)
    }
    toast.success(
      {
        title: t("archived.title"),
        actions: [{ variant: "secondary", onClick: undo, children: t("archived.undo") }]
      },
      { id: toastId }
    )
  }

  return {
    canStop,
    rename: (title) => void changes.rename(session, title),
    setPinned: (isPinned) => void changes.setPinned(session, isPinned),
    archive() {
      // A guess from the cached lists, which changes.archive makes again when it runs. Pinned,
      // running and already archived sessions are left out, with what is reached only through
      // them.
      const along = new Set(
        startedSessionsLikelyArchivedWith(queryClient, session.projectId, session.id)
      )
      // Say the children are A, idle, B, already archived, and C, pinned, and along holds A: going
      // is [A], staying is [C], and B is in neither.
      const going = children.filter(({ id }) => along.has(id))
      const staying = children.filter(({ id, isArchived }) => !isArchived && !along.has(id))
      const archive = async () => {
        // Told before the request, in step with the lists, which show the session as archived at
        // once. After a refusal the lists are rolled back, but onGone gets no second call.
        onGone?.(going.map(({ id }) => id))
        // With canStop, the work is cancelled before the session is archived. The undo is offered
        // only once the service has agreed.
        if (await changes.archive(session, canStop)) tellArchived()
      }
      const isAtWork = canStop || session.hasRunningProgram === true
      // With no child going along and nothing at work there is no question; the toast with its
      // undo takes its place.
      if (going.length === 0 && !isAtWork) {
        void archive()
        return
      }
      const description = canStop
        ? "description_at_work"
        : isAtWork
          ? "description_with_program"
          : "description"
      confirm({
        title: t(isAtWork ? "archive_dialog.title_at_work" : "archive_dialog.title"),
        description: (
          <>
            {t(`archive_dialog.${description}`, { sessionTitle })}
            <StartedSessionsFate going={going} staying={staying} />
          </>
        ),
        confirm: {
          label: isAtWork
            ? t("archive_dialog.stop_and_archive")
            : t("archive_dialog.archive", { count: going.length + 1 }),
          onClick: () => void archive()
        }
      })
    },
    restore: () => void changes.restore(session),
    markUnseen() {
      // Held only if a page shows the session now, and before the change starts.
      if (isSessionPageOpen(session.id)) holdSessionUnseen(session.id)
      void changes.setSeen(session, false)
    },
    markSeen() {
      // Released without asking whether a page is open: the one it was held for may have closed
      // since.
      releaseHeldUnseenSession(session.id)
      void changes.setSeen(session, true)
    },
    move: (projectId) => void changes.move(session, projectId),
    stop() {
      if (!canStop) return
      confirm({
        title: t("stop_dialog.title"),
        description: t("stop_dialog.description", { sessionTitle }),
        confirm: {
          label: t("stop_dialog.stop"),
          isDestructive: true,
          onClick: () => void changes.stop(session)
        }
      })
    },
    remove() {
      const started = startedSessionsDeletedWith(session.id, session.projectId, children)
      // Compares objects, not ids, so startedSessionsDeletedWith has to give back the very objects
      // from children.
      const going = new Set(started)
      const staying = children.filter((child) => !going.has(child))
      confirm({
        title: t("delete_dialog.title"),
        description: (
          <>
            {t("delete_dialog.description", { sessionTitle })}
            <StartedSessionsFate going={started} staying={staying} />
          </>
        ),
        confirm: {
          label: t("delete_dialog.delete"),
          isDestructive: true,
          onClick() {
            onGone?.(started.map(({ id }) => id))
            // Takes the list that the dialog showed, so children that appear while it is open are
            // not added. The deepest level goes first, and a failure there leaves this session in
            // place.
            void changes.delete(session, started)
          }
        }
      })
    }
  }
}

/** It works, or waits for an answer to go on. */
function isStoppable(session: CodeSession): boolean {
  const status = getResolvedSessionStatus(session)
  // Being blocked is not enough: a session that waits for something other than an approval or an
  // answer does not count as stoppable.
  const isAsking = session.waitKind === "approval" || session.waitKind === "question"
  return isRunningStatus(status) || (status === "blocked" && isAsking)
}
