/*
 * Compares the branch of a workspace with a base and shows the changed files beside the diff of
 * one of them. The base in the view state decides which comparison is subscribed to; its answer
 * fills the tree, and the path chosen there, kept in the panel memory, decides which diff is
 * followed. Other outcomes, failures and waiting each get a message in place of tree and diff,
 * while the toolbar with the picker stays.
 */
import { useEffect, useMemo } from "react"
import { gitModule, type GitComparison } from "#shared/desktop/modules/index.ts"
import { useSivoResetState } from "../../../base/design-system/index.ts"
import { useSnapshotWhile } from "../../../base/rpc/index.ts"
import { useOskaModule, type ModuleTranslator } from "../../dock/index.ts"
import { getBranchChangeDirectories } from "../changes/changeFolders.ts"
import { ChangeTree } from "../changes/ChangeTree.tsx"
import { getFirstInTree } from "../changes/getFirstChange.ts"
import { ChangesLayout } from "../panel/ChangesLayout.tsx"
import { GitFailure } from "../panel/GitFailure.tsx"
import type { GitViewProps } from "../panel/GitPanelContent.tsx"
import { useRemembered, type PanelMemory } from "../panel/panelMemory.ts"
import { DiffMessage, Message } from "../panel/StatusLines.tsx"
import { TreeSection, TreeSections } from "../panel/TreeSections.tsx"
import { ViewToolbar } from "../panel/ViewToolbar.tsx"
import { BasePicker } from "./BasePicker.tsx"
import { ComparedFile } from "./ComparedFile.tsx"

/** What the whole branch has changed since it left another one. */
export function CompareView(props: GitViewProps & { readonly memory: PanelMemory }) {
  const { workspaceKey, viewState, onViewStateChange, memory } = props
  const { rpc, t } = useOskaModule(gitModule)
  const { base } = viewState
  // Makes the store for a workspace and base, and makes it anew when either changes or when a
  // retry has to replace a failed one. A null base is sent as it is; the picker then names the
  // branch that the answer reports.
  const follow = () => rpc.subscription("Comparison", { workspaceKey, base })
  const [store, setStore] = useSivoResetState(follow, [workspaceKey, base])
  const snapshot = useSnapshotWhile(store, true)
  const found = snapshot.status === "ready" ? snapshot.value : null
  // A ready answer can still be an outcome such as a missing folder or no repository; one with
  // changes is a comparison.
  const comparison = found && "changes" in found ? found : null
  return (
    <div className="flex size-full min-h-0 flex-col">
      <ViewToolbar t={t} viewState={viewState} onViewStateChange={onViewStateChange}>
        <BasePicker
          workspaceKey={workspaceKey}
          base={comparison?.base.branch ?? base}
          onChange={(base) => onViewStateChange({ ...viewState, base })}
        />
      </ViewToolbar>
      <div className="min-h-0 flex-1">
        {comparison ? (
          <ComparedChanges {...props} memory={memory} comparison={comparison} />
        ) : found ? (
          <Message>{describeOutcome(t, found)}</Message>
        ) : snapshot.status === "failed" ? (
          <GitFailure error={snapshot.error} onRetry={() => setStore(follow())} />
        ) : (
          <Message>{t("loading_changes")}</Message>
        )}
      </div>
    </div>
  )
}

function describeOutcome(t: ModuleTranslator, found: GitComparison): string {
  const { _tag: outcome } = found
  if ("folder" in found) return t("folder_gone", { folder: found.folder })
  // The remaining outcomes build their key from the tag, so each of them needs a message named
  // compare_ and the tag.
  return outcome === "NotRepository" ? t("not_repository") : t(`compare_${outcome}`)
}

interface ComparedChangesProps extends GitViewProps {
  readonly memory: PanelMemory
  readonly comparison: Extract<GitComparison, { readonly _tag: "Comparison" }>
}

function ComparedChanges({ workspaceKey, viewState, memory, comparison }: ComparedChangesProps) {
  const { t } = useOskaModule(gitModule)
  // The count can be larger than the list: with a count of 1200 and 1000 changes, the heading gets
  // 1200 and the line under the tree gets 1000.
  const { changes, count } = comparison
  // Undefined means that nothing has been chosen yet, null that the choice was cleared. The effect
  // chooses the first file for undefined alone, so a cleared selection stays cleared.
  const [path, setPath] = useRemembered(memory, "comparedPath")
  const folders = useMemo(() => getBranchChangeDirectories(changes), [changes])
  const isUnchosen = path === undefined
  useEffect(() => {
    // With no changes there is no first file and the path stays undefined, so one that arrives
    // later is still chosen.
    const first = isUnchosen && getFirstInTree(changes)
    if (first) setPath(first.path)
  }, [isUnchosen, changes, setPath])

  if (changes.length === 0) return <Message>{t("compare_no_changes")}</Message>
  return (
    <ChangesLayout
      memory={memory}
      trees={
        <TreeSections>
          <TreeSection title={t("group_branch")} count={count}>
            <ChangeTree
              t={t}
              label={t("group_branch")}
              name="branch"
              memory={memory}
              changes={changes}
              folders={folders}
              selectedPath={path ?? undefined}
              onSelect={(change) => setPath(change && change.path)}
            />
          </TreeSection>
          {changes.length < count && (
            <Message>{t("changes_truncated", { count: changes.length })}</Message>
          )}
        </TreeSections>
      }
    >
      {path ? (
        <ComparedFile
          key={path}
          workspaceKey={workspaceKey}
          base={viewState.base}
          path={path}
          view={{ t, diffStyle: viewState.diffStyle, scrolls: memory.scrolls }}
        />
      ) : (
        <DiffMessage>{t("select_change")}</DiffMessage>
      )}
    </ChangesLayout>
  )
}
