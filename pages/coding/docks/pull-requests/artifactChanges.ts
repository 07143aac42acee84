import type { Mutation, MutationCache } from "@tanstack/react-query"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { SessionArtifact, Subscription } from "#shared/service/code/sideWork.ts"

// What the page shows before the service has answered, and how that is taken back.

export type ArtifactAction =
  | { readonly type: "setAutoMerge"; readonly enabled: boolean }
  | { readonly type: "dismiss" }

export interface ArtifactUndo {
  /** As it was. Absent when the list did not have it. */
  readonly previous?: SessionArtifact | undefined
  readonly previousIndex: number
}

/** A repository that merges nothing by itself has no such flag, and gets none. */
export function withAutoMerge(artifact: SessionArtifact, enabled: boolean): SessionArtifact {
  const { kind, details } = artifact
  if (kind !== "pull_request" || details?.isAutoMergeEnabled === undefined) return artifact
  return { ...artifact, details: { ...details, isAutoMergeEnabled: enabled } }
}

export const applyAction = (
  artifacts: readonly SessionArtifact[],
  artifactId: string,
  action: ArtifactAction
): SessionArtifact[] =>
  action.type === "dismiss"
    ? artifacts.filter(({ id }) => id !== artifactId)
    : artifacts.map((artifact) =>
        artifact.id === artifactId ? withAutoMerge(artifact, action.enabled) : artifact
      )

export function revertAction(
  artifacts: readonly SessionArtifact[],
  { previous, previousIndex }: ArtifactUndo,
  action: ArtifactAction
): SessionArtifact[] {
  if (!previous) return [...artifacts]
  if (action.type === "setAutoMerge") {
    const wasOn = previous.details?.isAutoMergeEnabled
    return artifacts.map((artifact) =>
      artifact.id === previous.id && wasOn !== undefined ? withAutoMerge(artifact, wasOn) : artifact
    )
  }
  return artifacts.some(({ id }) => id === previous.id)
    ? [...artifacts]
    : artifacts.toSpliced(previousIndex, 0, previous)
}

export interface SubscriptionChange {
  readonly enabled?: boolean | undefined
  readonly archiveOnMerge?: boolean | undefined
}

export const withSet = (
  subscription: Subscription,
  { enabled, archiveOnMerge }: SubscriptionChange
): Subscription => ({
  ...subscription,
  ...(enabled === true && { state: "active", pauseReason: null }),
  ...(enabled !== undefined && { enabled, enabledBy: "user" }),
  ...(archiveOnMerge !== undefined && { archiveOnMerge, archiveOnMergeByDefault: false })
})

/** In the place of the one for the same pull request, or after all others. */
export const withSubscription = (
  subscriptions: readonly Subscription[],
  subscription: Subscription
): Subscription[] => {
  const place = subscriptions.findIndex(
    ({ externalKey }) => externalKey === subscription.externalKey
  )
  return place === -1 ? [...subscriptions, subscription] : subscriptions.with(place, subscription)
}

export const newSubscription = (externalKey: string): Subscription => ({
  externalKey,
  enabled: false,
  archiveOnMerge: false,
  archiveOnMergeByDefault: false,
  state: "active",
  pauseReason: null
})

/** Whether these are the variables of a call to merge this pull request by itself, or no longer. */
export const isAutoMergeOf = (artifactId: string, variables: unknown): boolean =>
  isRecord(variables) &&
  variables["artifactId"] === artifactId &&
  isRecord(variables["action"]) &&
  variables["action"]["type"] === "setAutoMerge"

/** Whoever has read why the provider refused need not read it again. */
export function removeRefusedAutoMerges(
  mutationCache: MutationCache,
  { id }: Pick<SessionArtifact, "id">
): void {
  const isRefused = ({ state }: Mutation): boolean =>
    state.status === "error" && isAutoMergeOf(id, state.variables)
  for (const mutation of mutationCache.findAll({ predicate: isRefused })) {
    mutationCache.remove(mutation)
  }
}
