/*
 * Ties one HandoffProgress to a component. The hook builds it with the storage, the telemetry and
 * a way to write a session's draft, then subscribes to it and returns the fields of its state
 * beside the object itself.
 */
import { useState, useSyncExternalStore } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { getSessionDraftName } from "../../../coding/composer/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useCodeTelemetry } from "../../../service/code-procedures/index.ts"
import { composerDrafts, writeDraft } from "../../../talk/composer/index.ts"
import { HandoffProgress } from "./HandoffProgress.ts"
import type { HandoffStorage } from "./SessionHandoff.ts"

/** The handoff of this id, and what can become of it. Another id needs another component. */
export function useSessionHandoff(id: string, storage: HandoffStorage) {
  const { session } = useAuthenticatedSession()
  const { trackCodeEvent } = useCodeTelemetry()
  // The initializer runs on the first render only, so a later id or storage is ignored.
  const [progress] = useState(
    () =>
      new HandoffProgress({
        id,
        storage,
        telemetry: {
          submitted: (isRetry) =>
            trackCodeEvent(TrackingEventName.OSKA_HANDOFF_SUBMITTED, { is_retry: isRetry }),
          failed: (stage) => trackCodeEvent(TrackingEventName.OSKA_HANDOFF_FAILED, { stage }),
          succeeded: (sessionId) =>
            trackCodeEvent(TrackingEventName.OSKA_HANDOFF_SUCCEEDED, {}, { sessionId })
        },
        // The draft is spread last: what it carries replaces the empty lists.
        setSessionDraft: (sessionId, draft) =>
          composerDrafts(session).write(
            getSessionDraftName(sessionId),
            writeDraft({ files: [], annotations: [], reviewComments: [], ...draft })
          )
      })
  )
  // Both methods are handed over without their object, so they must work unbound.
  return { ...useSyncExternalStore(progress.subscribe, progress.getState), progress }
}
