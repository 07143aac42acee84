/*
 * Turns the state of a diff subscription into a loader, the diff or a failure that can be retried.
 * The children are a function that is called just when a result is ready; that result can be null,
 * which is an answer and not a failure.
 */
import type { ReactNode } from "react"
import type { GitDiff } from "#shared/desktop/modules/index.ts"
import type { SubscriptionStore } from "#shared/desktop/rpc/index.ts"
import { SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { useSnapshotWhile } from "../../../base/rpc/index.ts"
import { GitFailure } from "../panel/GitFailure.tsx"

export interface FollowedDiffProps {
  readonly store: SubscriptionStore<GitDiff | null>
  readonly onRetry: () => void
  readonly children: (result: GitDiff | null) => ReactNode
}

/** A diff as it is now, once it is there. */
export function FollowedDiff({ store, onRetry, children }: FollowedDiffProps) {
  const snapshot = useSnapshotWhile(store, true)
  if (snapshot.status === "loading") return <SivoLoaderCentered />
  if (snapshot.status === "ready") return children(snapshot.value)
  return <GitFailure error={snapshot.error} onRetry={onRetry} />
}
