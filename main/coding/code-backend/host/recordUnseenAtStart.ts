/*
 * Asks a backend that has just started for its unseen sessions and records those that the caller
 * still takes for news.
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { recordCodeSession } from "../../../desktop/notifications/index.ts"
import type { RunningAppServerCodeBackend } from "../local/RunningAppServerCodeBackend.ts"

const logger = getLogger("CodeLocal")

/** Sessions that ended their work while the app was closed. What was heard since counts more. */
export async function recordUnseenAtStart(
  backend: Pick<RunningAppServerCodeBackend, "unseenSessions">,
  {
    isCurrent,
    isNews
  }: { readonly isCurrent: () => boolean; readonly isNews: (session: CodeSession) => boolean }
): Promise<void> {
  try {
    const sessions = await backend.unseenSessions()
    // The backend may have been replaced during the listing. One check is enough, as the loop
    // below awaits nothing.
    if (!isCurrent()) return
    for (const session of sessions) if (isNews(session)) recordCodeSession(session)
  } catch (error) {
    // A failure ends here, so the caller's start doesn't fail for want of old news.
    logger.warn("Failed to list unseen local sessions", { error })
  }
}
