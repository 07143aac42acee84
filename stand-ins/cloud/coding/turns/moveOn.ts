import type { StoredArtifact } from "../sessions/CodeSessions.ts"

const repairMs = 2000
const checksMs = 4000

/**
 * A pull request as it is by now: the agent repairs what has failed, the checks run again, and what is ready
 * merges by itself if it may. Anything else waits for people.
 */
export function moveOn(stored: StoredArtifact, now: number): StoredArtifact {
  const { checks } = stored.artifact.details ?? {}
  if (!isOnItsWay(stored)) return stored
  const { repairedSince } = stored
  if (checks === "failed" && repairedSince === undefined) return { ...stored, repairedSince: now }
  const sinceRepair = now - (repairedSince ?? 0)
  if (checks === "failed") {
    return sinceRepair < repairMs ? stored : withDetails(stored, { checks: "running" })
  }
  if (checks === "running") {
    return sinceRepair < checksMs ? stored : withDetails(stored, { checks: "passed" })
  }
  return withDetails(stored, { state: "merged" })
}

/** Whether something will happen to it without people. */
export function isOnItsWay({ artifact, subscription, repairedSince }: StoredArtifact): boolean {
  const { state, checks, review, isAutoMergeEnabled } = artifact.details ?? {}
  if (state !== "open") return false
  if (checks === "failed") return subscription.enabled
  if (checks === "running") return repairedSince !== undefined
  return isAutoMergeEnabled === true && review !== "required"
}

const withDetails = (
  { artifact, ...stored }: StoredArtifact,
  changes: Readonly<Record<string, unknown>>
): StoredArtifact => ({
  ...stored,
  artifact: {
    ...artifact,
    details: { ...artifact.details, ...changes } as StoredArtifact["artifact"]["details"]
  }
})
