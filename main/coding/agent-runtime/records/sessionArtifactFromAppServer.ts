/*
 * Turns an artifact that the runtime lists into the record that pages read. The artifact is
 * checked by schema on the way in and on the way out, and either check throws on a misfit. Its
 * details are checked apart from that and become undefined if they don't fit.
 */
import {
  AppServerArtifactSchema,
  type AppServerArtifact
} from "#shared/desktop/agent-runtime/sideWork.ts"
import {
  GitHubPullRequestDetailsSchema,
  GitLabMergeRequestDetailsSchema,
  SessionArtifactJSONSchema,
  type SessionArtifact
} from "#shared/service/code/sideWork.ts"
import { isoTime, isoTimeOrNull } from "./isoTime.ts"

/** Fails on an artifact that pages could not show. */
export function sessionArtifactFromAppServer(listed: AppServerArtifact): SessionArtifact {
  const { displayTitle, details, ...artifact } = AppServerArtifactSchema.parse(listed)
  // This choice also picks the schema for the details.
  const provider = artifact.provider === "github" ? "github" : "gitlab"
  return SessionArtifactJSONSchema.parse({
    ...artifact,
    provider,
    displayTitle: displayTitle ?? undefined,
    discoveredAt: isoTime(artifact.discoveredAt),
    viewedAt: isoTimeOrNull(artifact.viewedAt),
    details: contractArtifactDetails(provider, details)
  })
}

/** Details that don't fit cost themselves alone. */
export function contractArtifactDetails(
  provider: SessionArtifact["provider"],
  details: AppServerArtifact["details"]
): SessionArtifact["details"] {
  if (!details) return undefined
  const schema =
    provider === "github" ? GitHubPullRequestDetailsSchema : GitLabMergeRequestDetailsSchema
  const fields: Readonly<Record<string, { safeParse(value: unknown): { success: boolean } }>> =
    schema.shape
  // True where null can only mean a missing value: the field is known, refuses null and accepts
  // undefined. `hasOwn` keeps a name such as `constructor` from finding something inherited.
  const isLeftOut = (name: string) => {
    const field = Object.hasOwn(fields, name) ? fields[name] : undefined
    return field && !field.safeParse(null).success && field.safeParse(undefined).success
  }
  const present = Object.entries(details).filter(
    ([name, value]) => value !== null || !isLeftOut(name)
  )
  // After a failed check `data` is undefined, so nothing is thrown here.
  return schema.safeParse(Object.fromEntries(present)).data
}
