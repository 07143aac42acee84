/*
 * Turns a pull request and its repository into a stored record: an artifact that describes it and
 * a subscription for the agent's part in it, tied together by one key. Nothing is saved here. Each
 * call draws a new random id, so a second call for the same pull request repeats the key but not
 * the id.
 */
import { randomUUID } from "node:crypto"
import type { RepositoryDraft } from "#shared/service/code/projects.ts"
import type { StoredArtifact } from "../sessions/CodeSessions.ts"

export interface PullRequest {
  readonly title: string
  readonly number: number
  readonly state?: "open" | "draft" | "queued" | "merged" | "closed"
  readonly checks?: "running" | "passed" | "failed"
  readonly review?: "required" | "changes_requested" | "approved"
  readonly hasConflicts?: true
  /** Its repository merges nothing by itself. */
  readonly isMergedByHand?: true
}

/** A pull request of a session, as a merge request where its repository lies with GitLab. */
export function makeArtifact(
  sessionId: string,
  { provider, repoUrl, repoOwner, repoName }: RepositoryDraft,
  { title, number, state = "open", isMergedByHand, ...status }: PullRequest,
  foundAt: number
): StoredArtifact {
  const isGitHub = provider === "github"
  // The number follows a # for either provider, as in github.com/ann/shop#12; only the URL's path
  // differs between them.
  const externalKey = `${provider}.com/${repoOwner}/${repoName}#${number}`
  // With isMergedByHand the spread adds nothing, so the auto-merge flag is absent and not false.
  const details = { ...(!isMergedByHand && { isAutoMergeEnabled: false }), state, ...status }
  return {
    artifact: {
      id: randomUUID(),
      sessionId,
      kind: "pull_request",
      provider,
      externalKey,
      externalUrl: `${repoUrl}/${isGitHub ? "pull" : "-/merge_requests"}/${number}`,
      displayTitle: title,
      discoveredAt: new Date(foundAt).toISOString(),
      viewedAt: null,
      details: isGitHub
        ? { pullRequestNumber: number, ...details }
        : { mergeRequestIid: number, ...details }
    },
    subscription: {
      externalKey,
      // Nobody has let the agent repair what is broken.
      enabled: state === "open" && status.checks !== "failed",
      archiveOnMerge: false,
      archiveOnMergeByDefault: false,
      state: "active",
      pauseReason: null
    }
  }
}
