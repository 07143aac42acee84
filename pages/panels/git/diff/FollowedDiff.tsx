import type { ReactNode } from "react"
import { gitModule, type GitDiff } from "#shared/desktop/modules/index.ts"
import type { SubscriptionStore } from "#shared/desktop/rpc/index.ts"
import { SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { useSnapshotWhile } from "../../../base/rpc/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import { describeFailure } from "../panel/describeFailure.ts"
import { ErrorAlert } from "../panel/StatusLines.tsx"

export interface FollowedDiffProps {
  readonly store: SubscriptionStore<GitDiff | null>
  readonly onRetry: () => void
  readonly children: (result: GitDiff | null) => ReactNode
}

/** A diff as it is now, once it is there. */
export function FollowedDiff({ store, onRetry, children }: FollowedDiffProps) {
  const { t } = useOskaModule(gitModule)
  const snapshot = useSnapshotWhile(store, true)
  if (snapshot.status === "loading") return <SivoLoaderCentered />
  if (snapshot.status === "ready") return children(snapshot.value)
  return (
    <ErrorAlert retry={{ label: t("try_again"), onClick: onRetry }}>
      {t(describeFailure(snapshot.error))}
    </ErrorAlert>
  )
}
