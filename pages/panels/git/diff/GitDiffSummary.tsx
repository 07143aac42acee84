/*
 * Sums up a diff in a short line: what was compared with what, and the kind of change. The toolbar
 * version follows the diff of a selection in the working copy and passes on its result, while the
 * summary itself takes a result that its caller already has, so comparisons with a branch can use
 * it too.
 */
import { gitModule, type ChangeGroup, type GitDiff } from "#shared/desktop/modules/index.ts"
import { SivoTypographySpan } from "../../../base/design-system/index.ts"
import { useSnapshotWhile } from "../../../base/rpc/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import type { ChangeSelection } from "../changes/ChangeSelection.ts"
import { CHANGE_KIND_MESSAGES } from "../changes/describeChange.ts"
import { followDiff } from "./followDiff.ts"

/** What is compared with what. */
const COMPARISON_MESSAGES = {
  conflicted: "comparison_conflicted",
  staged: "comparison_staged",
  unstaged: "comparison_unstaged",
  untracked: "comparison_untracked",
  branch: "comparison_branch"
} as const satisfies Record<ChangeGroup | "branch", string>

export interface GitDiffToolbarSummaryProps {
  readonly workspaceKey: string
  readonly selection: ChangeSelection
}

/** Says in a few words what the diff beneath it shows, once that is known. */
export function GitDiffToolbarSummary({ workspaceKey, selection }: GitDiffToolbarSummaryProps) {
  const { rpc } = useOskaModule(gitModule)
  const snapshot = useSnapshotWhile(followDiff(rpc, workspaceKey, selection), true)
  return snapshot.status === "ready" ? <GitDiffSummary result={snapshot.value} /> : null
}

export function GitDiffSummary({ result }: { readonly result: GitDiff | null }) {
  const { t } = useOskaModule(gitModule)
  // A null result, or one that holds just a reason, has no change to sum up.
  if (!result || !("change" in result)) return null
  // A change without a group comes from a comparison with a branch, so "branch" takes its place
  // and picks comparison_branch.
  const { group = "branch", kind } = result.change
  const summary = t("diff_summary", {
    comparison: t(COMPARISON_MESSAGES[group]),
    kind: t(CHANGE_KIND_MESSAGES[kind])
  })
  return (
    <SivoTypographySpan size="xs" variant="muted" title={summary} className="min-w-0 truncate">
      {summary}
    </SivoTypographySpan>
  )
}
