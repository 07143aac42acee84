import { z } from "zod"
import { knownText } from "../../records/chat/otherText.ts"

const details = {
  /** Absent where the repository merges nothing by itself. */
  isAutoMergeEnabled: z.boolean().optional(),
  /** "open", "draft", "queued", "merged" or "closed". */
  state: z.string().optional(),
  /** "running", "passed" or "failed". */
  checks: z.string().optional(),
  /** "required", "changes_requested" or "approved". */
  review: z.string().optional(),
  hasConflicts: z.boolean().optional()
}
export const GitHubPullRequestDetailsSchema = z.looseObject({
  pullRequestNumber: z.number(),
  ...details
})
export const GitLabMergeRequestDetailsSchema = z.looseObject({
  mergeRequestIid: z.number(),
  ...details
})

/** A pull or merge request that came of a session. Times are ISO text. */
export const SessionArtifactJSONSchema = z.object({
  id: z.string(),
  sessionId: z.string(),
  kind: knownText<"pull_request">(),
  provider: z.enum(["github", "gitlab"]),
  externalKey: z.string(),
  externalUrl: z.string(),
  displayTitle: z.string().optional(),
  discoveredAt: z.string(),
  viewedAt: z.string().nullable(),
  details: z.union([GitHubPullRequestDetailsSchema, GitLabMergeRequestDetailsSchema]).optional()
})
export type SessionArtifact = z.infer<typeof SessionArtifactJSONSchema>

/** The session is told of what happens to a pull request. */
export const SubscriptionSchema = z.object({
  externalKey: z.string(),
  enabled: z.boolean(),
  archiveOnMerge: z.boolean(),
  archiveOnMergeByDefault: z.boolean(),
  state: knownText<"active" | "paused">(),
  pauseReason: z.string().nullable(),
  /** "user", or who else switched it on. */
  enabledBy: z.string().optional()
})
export type Subscription = z.infer<typeof SubscriptionSchema>

/** A part of what a background process has printed. Cursors count bytes. */
export const BackgroundProcessOutputSchema = z.discriminatedUnion("availability", [
  z.object({ availability: z.literal("unavailable"), processId: z.string() }),
  z.object({
    availability: z.literal("available"),
    processId: z.string(),
    bytes: z.instanceof(Uint8Array),
    outputStartCursor: z.number(),
    nextCursor: z.number(),
    bytesAvailable: z.number(),
    hasMore: z.boolean(),
    /** What stood before `outputStartCursor` is gone. */
    truncatedBefore: z.boolean(),
    isFinal: z.boolean()
  })
])
export type BackgroundProcessOutput = z.infer<typeof BackgroundProcessOutputSchema>
