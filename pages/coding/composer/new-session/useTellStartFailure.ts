/*
 * Turns a failed start into navigation and at most one toast. What is told depends on two things:
 * whether the user is now on the page that holds the draft, and whether the caller has told the
 * reason itself. With both true there is nothing left to say.
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getSessionIdFromPathname,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../service/navigation/index.ts"
import { extractProcedureErrorDetails, queryClient } from "../../../service/query/index.ts"
import { isObjectiveRefused, SESSION_GOAL_OBJECTIVE_MAX_LENGTH } from "../../goals/index.ts"
import {
  CREATE_SESSION_ERROR_TRANSLATION_KEYS,
  getCreateSessionErrorTranslationKey
} from "../../project-setup/index.ts"
import { findProjectInCache } from "../../projects/index.ts"
import { getStartPage } from "./getStartPage.ts"
import { noteFailedStart } from "./unmadeSessions.ts"
import { isUnanswered } from "./useUnfinishedStart.ts"

interface StartFailure {
  /** As the page has shown it. */
  readonly session: CodeSession
  readonly error: unknown
  readonly wasInWorktree: boolean
  /** True when it has told why. */
  readonly tellReason: () => boolean
}

/**
 * For a session that was not made. Its message and what was written after it are a draft again, and whoever
 * waited for the session is led there. Whoever has gone elsewhere stays, and learns where the message is.
 */
export function useTellStartFailure(
  draftProjectId: string | null
): (failure: StartFailure) => void {
  const t = useTranslations("Code")
  const { push, replace } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()

  return ({ session, error, wasInWorktree, tellReason }) => {
    // The caller has updated the kept start by now, so those who listen read its new state.
    noteFailedStart()
    const place = getStartPage(draftProjectId, session.agentName)
    const { pathname } = getLocation()
    // Compared before the replace below, after which the path no longer names the session.
    const wasWaiting = getSessionIdFromPathname(pathname) === session.id
    if (wasWaiting) replace(place)
    const isThere = wasWaiting || pathname === place
    // Asked even when the user is elsewhere: the reason may be told, but not yet where the message
    // is.
    const isTold = tellReason()
    if (isThere && isTold) return

    const key = getCreateSessionErrorTranslationKey(error, CREATE_SESSION_ERROR_TRANSLATION_KEYS)
    const isRefused = extractProcedureErrorDetails(error)?.code === "BAD_REQUEST"
    const isUnknown = isUnanswered(error)
    // The unknown outcome comes first, because the other reasons say that the session was not
    // made. The worktree is named only for a refused request with no more specific key: a
    // "BAD_REQUEST" that maps to "other".
    const reason = isUnknown
      ? t("composer.start_unknown")
      : isObjectiveRefused(error)
        ? t("session.goal.dialog.validation.objective_max_length", {
            max: SESSION_GOAL_OBJECTIVE_MAX_LENGTH
          })
        : key === "other" && wasInWorktree && isRefused
          ? t("composer.worktree_failed")
          : t(`create_session_errors.${key}`)
    if (isThere) {
      const description = t(isUnknown ? "composer.message_back_unknown" : "composer.message_back")
      toast.error({ title: reason, description })
      return
    }
    // Without a project, or with one that is not in the cache, the text does without a name.
    const name = draftProjectId && findProjectInCache(queryClient, draftProjectId)?.name
    const description = name
      ? t("composer.message_kept_in_project", { name })
      : t("composer.message_kept")
    // If the reason was told, the place of the message moves up into the title. The button pushes,
    // so the user can go back to where they were.
    toast.error({
      title: isTold ? description : reason,
      ...(!isTold && { description }),
      actions: [{ children: t("composer.open_message"), onClick: () => push(place) }]
    })
  }
}
