/*
 * Follows the comparison of one file with the base and shows its diff under a toolbar. One store
 * feeds both the summary in the toolbar and the diff below, so the two speak of the same result,
 * and a retry replaces it for both. The name given to the diff starts with "branch:", which keeps
 * its scroll position apart from that of the same path under another name.
 */
import { gitModule } from "#shared/desktop/modules/index.ts"
import { useSivoResetState } from "../../../base/design-system/index.ts"
import { useSnapshotWhile } from "../../../base/rpc/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import { DiffContent } from "../diff/DiffContent.tsx"
import type { DiffView } from "../diff/DiffTexts.tsx"
import { DiffToolbar } from "../diff/DiffToolbar.tsx"
import { FollowedDiff } from "../diff/FollowedDiff.tsx"
import { GitDiffSummary } from "../diff/GitDiffSummary.tsx"

export interface ComparedFileProps {
  readonly workspaceKey: string
  readonly base: string | null
  readonly path: string
  readonly view: DiffView
}

/** What a branch has made of one file. */
export function ComparedFile({ workspaceKey, base, path, view }: ComparedFileProps) {
  const { rpc } = useOskaModule(gitModule)
  const follow = () => rpc.subscription("ComparisonDiff", { workspaceKey, base, path })
  const [store, setStore] = useSivoResetState(follow, [workspaceKey, base, path])
  const snapshot = useSnapshotWhile(store, true)
  return (
    <>
      <DiffToolbar path={path}>
        {snapshot.status === "ready" && <GitDiffSummary result={snapshot.value} />}
      </DiffToolbar>
      <div className="min-h-0 flex-1">
        <FollowedDiff store={store} onRetry={() => setStore(follow())}>
          {(result) => (
            <DiffContent view={view} name={`branch:${path}`} path={path} result={result} />
          )}
        </FollowedDiff>
      </div>
    </>
  )
}
