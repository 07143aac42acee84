/*
 * Answers requests about a session's artifacts and the subscriptions kept with them. Reads go
 * through `found`, which leaves out dismissed entries and those whose time hasn't come. Writes go
 * through `change`, which replaces one stored entry and then publishes the news. After an action
 * or a changed subscription a timer starts `follow`, which lets `catchUp` apply `moveOn` and comes
 * back while an entry is still on its way. A merge noticed there can archive the session once it
 * is at rest.
 */
import type { Handlers } from "../codeRouter.ts"
import type { Coding } from "../Coding.ts"
import { pageByPlace } from "../paging.ts"
import { refusal } from "../refuse.ts"
import type { StoredArtifact } from "../sessions/CodeSessions.ts"
import { isAtRest } from "../sessions/StoredSession.ts"
import { isOnItsWay, moveOn } from "../turns/moveOn.ts"
import { checkoutsOf } from "./checkouts.ts"

type SessionResults = Pick<
  Handlers<"sessions">,
  | "listArtifacts"
  | "listArtifactsBySessions"
  | "listWorktrees"
  | "markArtifactsViewed"
  | "syncArtifacts"
  | "runArtifactAction"
  | "listSubscriptions"
  | "setSubscription"
>

const followMs = 500

export function sessionResults(coding: Coding): SessionResults {
  const { now, sessions } = coding
  /** Those that have turned up by now. */
  const found = (sessionId: string): readonly StoredArtifact[] =>
    sessions.artifactsOf(sessionId).filter(({ artifact, isDismissed }) => {
      // An entry can be stored ahead of its discovery: one with 12:00:05 stays hidden at 12:00:04
      // and shows from 12:00:05 on.
      return !isDismissed && Date.parse(artifact.discoveredAt) <= now()
    })
  const shown = (sessionId: string) => found(sessionId).map(({ artifact }) => artifact)

  const change = (
    sessionId: string,
    fits: (stored: StoredArtifact) => boolean,
    change: (stored: StoredArtifact) => StoredArtifact
  ): StoredArtifact => {
    const stored = found(sessionId).find(fits)
    if (!stored) {
      throw refusal("BAD_REQUEST", "artifact_action_refused", "The pull request is gone.")
    }
    // A refusal thrown in here leaves store and listeners untouched, since writing and publishing
    // come after it. The callback has to keep the artifact's id, by which the entry is put back.
    const changed = change(stored)
    // The whole stored list, because writing back what `found` gives would lose the dismissed and
    // the undiscovered entries.
    const others = sessions.artifactsOf(sessionId)
    sessions.writeArtifacts(
      sessionId,
      others.map((other) => (other.artifact.id === changed.artifact.id ? changed : other))
    )
    const data = changed.artifact
    sessions.news.publish({ type: "sessionArtifact_updated", data }, now())
    return changed
  }

  /** Tells what has happened to the pull requests, and puts a session away that is done with its own. */
  const catchUp = (sessionId: string): void => {
    if (!sessions.has(sessionId)) return
    for (const { artifact } of found(sessionId)) {
      const isThis = (stored: StoredArtifact) => stored.artifact.id === artifact.id
      const known = found(sessionId).find(isThis)
      // `moveOn` is compared by identity: the same object back means that nothing has happened, so
      // nothing is written or published.
      if (!known || moveOn(known, now()) === known) continue
      const { artifact: changed, subscription } = change(sessionId, isThis, (stored) =>
        moveOn(stored, now())
      )
      // Reached only when this pass has changed the entry, so one that merely stays merged doesn't
      // archive the session again.
      if (changed.details?.state === "merged" && subscription.archiveOnMerge) {
        archiveAtRest(sessionId)
      }
    }
  }
  /** Nobody would see that it works on, or asks something. */
  const archiveAtRest = (sessionId: string): void => {
    // The session may have been removed between two tries, and `find` would then throw inside a
    // timer.
    if (!sessions.has(sessionId)) return
    if (isAtRest(sessions.find(sessionId), now())) sessions.change(sessionId, { isArchived: true })
    else setTimeout(archiveAtRest, followMs, sessionId).unref()
  }
  /** Until the next move is up to people. */
  const follow = (sessionId: string): void => {
    catchUp(sessionId)
    // Asked after catching up, so that the last move ends the chain. `unref` lets the process end
    // while a timer waits.
    if (found(sessionId).some(isOnItsWay)) setTimeout(follow, followMs, sessionId).unref()
  }

  return {
    listArtifacts({ sessionId, ...request }) {
      // Called only to refuse an unknown session, for which `found` would give an empty list.
      sessions.find(sessionId)
      const { items: artifacts, nextCursor } = pageByPlace(shown(sessionId), request)
      return { artifacts, nextCursor }
    },
    listArtifactsBySessions: ({ sessionIds }) => ({
      artifacts: sessionIds.filter((id) => sessions.has(id)).flatMap(shown)
    }),
    listWorktrees: ({ sessionId }) => ({ worktrees: checkoutsOf(coding, sessionId) }),
    markArtifactsViewed({ artifactIds }) {
      const viewedAt = new Date(now()).toISOString()
      for (const { id } of sessions.all()) {
        for (const { artifact } of found(id)) {
          // The ids may belong to different sessions, hence the walk through all. What was viewed
          // before keeps its first time and causes no news.
          if (!artifactIds.includes(artifact.id) || artifact.viewedAt !== null) continue
          const isViewed = (stored: StoredArtifact) => stored.artifact.id === artifact.id
          change(id, isViewed, (stored) => ({ ...stored, artifact: { ...artifact, viewedAt } }))
        }
      }
    },
    syncArtifacts({ sessionId }) {
      sessions.find(sessionId)
      catchUp(sessionId)
    },
    runArtifactAction({ sessionId, artifactId, action }) {
      const changed = change(
        sessionId,
        ({ artifact }) => artifact.id === artifactId,
        (stored) => {
          if (action.type === "dismiss") return { ...stored, isDismissed: true }
          const { artifact } = stored
          if (artifact.details?.state !== "open") {
            const message = "Only an open pull request can merge by itself."
            throw refusal("BAD_REQUEST", "artifact_action_refused", message)
          }
          const { isAutoMergeEnabled, checks } = artifact.details
          // Failed checks prevent turning it on, not off: `enabled: false` still passes then. An
          // undefined `isAutoMergeEnabled` refuses both.
          if (isAutoMergeEnabled === undefined || (action.enabled && checks === "failed")) {
            const message =
              checks === "failed"
                ? "The checks have failed. Repair that first."
                : "This repository merges nothing by itself."
            throw refusal("BAD_REQUEST", "artifact_action_refused", message)
          }
          const details = { ...artifact.details, isAutoMergeEnabled: action.enabled }
          return { ...stored, artifact: { ...artifact, details } }
        }
      )
      // After the answer.
      setTimeout(follow, 0, sessionId).unref()
      return { artifact: changed.artifact }
    },
    listSubscriptions({ sessionId }) {
      sessions.find(sessionId)
      const subscriptions = found(sessionId).map(({ subscription }) => subscription)
      return { available: true, subscriptions }
    },
    setSubscription({ sessionId, externalKey, enabled, archiveOnMerge }) {
      // Only what the request gives is changed, and false counts as given: `enabled: false` alone
      // switches it off, sets `enabledBy` to the user, and leaves `archiveOnMerge` as it was.
      const { subscription } = change(
        sessionId,
        ({ artifact }) => artifact.externalKey === externalKey,
        ({ subscription, ...stored }) => ({
          ...stored,
          subscription: {
            ...subscription,
            ...(enabled !== undefined && { enabled, enabledBy: "user" }),
            ...(archiveOnMerge !== undefined && { archiveOnMerge })
          }
        })
      )
      const subscriptions = found(sessionId).map(({ subscription }) => subscription)
      const data = { sessionId, available: true, subscriptions }
      sessions.news.publish({ type: "sessionSubscription_updated", data }, now())
      // After the answer.
      setTimeout(follow, 0, sessionId).unref()
      return { subscription }
    }
  }
}
