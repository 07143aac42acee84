import type { GitDiff } from "#shared/desktop/modules/index.ts"
import type { SubscriptionStore } from "#shared/desktop/rpc/index.ts"
import type { ChangeSelection } from "../changes/ChangeSelection.ts"
import type { GitRuntime } from "../GitRuntime.ts"

const stores = new WeakMap<ChangeSelection, SubscriptionStore<GitDiff | null>>()

/** The diff of a selection, read once for all who show something of it. Another record asks again. */
export function followDiff(
  rpc: GitRuntime,
  workspaceKey: string,
  selection: ChangeSelection
): SubscriptionStore<GitDiff | null> {
  const { group, path } = selection
  const store = stores.get(selection) ?? rpc.subscription("Diff", { workspaceKey, group, path })
  stores.set(selection, store)
  return store
}
