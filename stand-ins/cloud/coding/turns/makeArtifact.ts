import { randomUUID } from "node:crypto"
import type { RepositoryDraft } from "#shared/service/code/projects.ts"
import type { StoredArtifact } from "../sessions/CodeSessions.ts"

export interface PullRequest {
  readonly title: string
  readonly number: number
  readonly state?: "open" | "merged" | "closed"
}

/** A pull request of a session, as a merge request where its repository lies with GitLab. */
export function makeArtifact(
  sessionId: string,
  { provider, repoUrl, repoOwner, repoName }: RepositoryDraft,
  { title, number, state = "open" }: PullRequest,
  foundAt: number
): StoredArtifact {
  const isGitHub = provider === "github"
  const externalKey = `${provider}.com/${repoOwner}/${repoName}#${number}`
  const details = { isAutoMergeEnabled: false, state }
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
      enabled: state === "open",
      archiveOnMerge: false,
      archiveOnMergeByDefault: false,
      state: "active",
      pauseReason: null
    }
  }
}
