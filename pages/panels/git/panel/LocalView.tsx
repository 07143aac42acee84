/*
 * Follows the changes of a workspace and shows them as one tree per group beside the diff of the
 * selected one. The selection lives in the panel's memory and is mirrored in state, so it outlasts
 * this view. It leads to the diff's store through followDiff, which keeps one store per selection
 * object. Staged changes get a plain diff, the others one that also receives the drafts.
 */
import { useEffect, useMemo, useState } from "react"
import { changeGroupOrder, gitModule, type GitChange } from "#shared/desktop/modules/index.ts"
import { useSnapshotWhile } from "../../../base/rpc/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import { useOwnFileDrafts } from "../../workspace-files/index.ts"
import { getChangeTreeDirectories } from "../changes/changeFolders.ts"
import { ChangeMenu } from "../changes/ChangeMenu.tsx"
import { ChangeTree } from "../changes/ChangeTree.tsx"
import { getFirstChange } from "../changes/getFirstChange.ts"
import { DiffContent } from "../diff/DiffContent.tsx"
import { DiffToolbar } from "../diff/DiffToolbar.tsx"
import { followDiff } from "../diff/followDiff.ts"
import { FollowedDiff } from "../diff/FollowedDiff.tsx"
import { GitDiffToolbarSummary } from "../diff/GitDiffSummary.tsx"
import { WorkingDiff } from "../diff/WorkingDiff.tsx"
import { ChangesLayout } from "./ChangesLayout.tsx"
import { GitFailure } from "./GitFailure.tsx"
import type { GitViewProps } from "./GitPanelContent.tsx"
import { useRemembered, type PanelMemory } from "./panelMemory.ts"
import { DiffMessage, Message } from "./StatusLines.tsx"
import { TreeSection, TreeSections } from "./TreeSections.tsx"
import { ViewToolbar } from "./ViewToolbar.tsx"

/**
 * One shared array, so that useMemo sees the same value at each render while there is no
 * repository. A new [] each time would group again.
 */
const none: readonly GitChange[] = []

/** What has changed since the last commit, by how far it is on its way into the next. */
export function LocalView({
  workspaceKey,
  viewState,
  onViewStateChange,
  memory
}: GitViewProps & { readonly memory: PanelMemory }) {
  const { rpc, t } = useOskaModule(gitModule)
  const [store, setStore] = useState(() => rpc.subscription("Changes", { workspaceKey }))
  const snapshot = useSnapshotWhile(store, true)
  const drafts = useOwnFileDrafts()
  const [selection, setSelection] = useRemembered(memory, "selection")
  const found = snapshot.status === "ready" ? snapshot.value : null
  // An answer without "changes" is no failure: it says that there is no repository to show, and is
  // told apart further down.
  const repository = found && "changes" in found ? found : null
  const changes = repository?.changes ?? none
  const groups = useMemo(() => groupChanges(changes), [changes])

  // Only undefined means that nobody has chosen yet. Null is a choice that was taken back, and
  // must not be filled again.
  const isUnchosen = selection === undefined
  // setSelection is a new function at each render, so this runs after each one. What keeps it from
  // replacing a choice is isUnchosen, which turns false as soon as something is selected.
  useEffect(() => {
    const first = isUnchosen && getFirstChange(changes)
    if (first && first.group) setSelection({ group: first.group, path: first.path })
  }, [isUnchosen, changes, setSelection])

  const toolbar = <ViewToolbar t={t} viewState={viewState} onViewStateChange={onViewStateChange} />
  if (!repository) {
    // As with a retry of the diff, asking again takes a new object: here a new subscription, there
    // a copy of the selection, which followDiff doesn't know yet.
    const retry = () => setStore(rpc.subscription("Changes", { workspaceKey }))
    if (found) {
      // Without a "folder" in the answer this is false, and the text for a missing repository is
      // used instead.
      const gone = "folder" in found && t("folder_gone", { folder: found.folder })
      return <Message>{gone || t("not_repository")}</Message>
    }
    return snapshot.status === "failed" ? (
      <GitFailure error={snapshot.error} onRetry={retry} />
    ) : (
      <Message>{t("loading_changes")}</Message>
    )
  }
  // With a selection the layout stays even when the last change is gone, so the open diff doesn't
  // vanish under the reader. The message then stands among the trees.
  if (changes.length === 0 && !selection) {
    return (
      <div className="flex size-full flex-col">
        {toolbar}
        <Message>{t("no_changes")}</Message>
      </div>
    )
  }
  // The counts come with the answer and may exceed the changes it lists. With 200 listed of a
  // count of 350, the heading says 350 and a line below the tree names the 200.
  const { folder, counts } = repository
  const view = { t, diffStyle: viewState.diffStyle, scrolls: memory.scrolls }
  // The group is part of the name because one path can be both staged and unstaged, and these are
  // two diffs. The name is also the key of FollowedDiff: another change mounts it anew, while a
  // retry keeps it and only changes the store.
  const name = selection ? `${selection.group}:${selection.path}` : ""
  return (
    <div className="flex size-full min-h-0 flex-col">
      {toolbar}
      <div className="min-h-0 flex-1">
        <ChangesLayout
          memory={memory}
          trees={
            <TreeSections>
              {changes.length === 0 && <Message>{t("no_changes")}</Message>}
              {groups.map(({ group, changes, folders }) => (
                <TreeSection key={group} title={t(`group_${group}`)} count={counts[group]}>
                  <ChangeTree
                    t={t}
                    label={t(`group_${group}`)}
                    name={group}
                    memory={memory}
                    changes={changes}
                    folders={folders}
                    selectedPath={selection?.group === group ? selection.path : undefined}
                    onSelect={(change) => setSelection(change && { group, path: change.path })}
                    renderMenu={(change) => (
                      <ChangeMenu workspaceKey={workspaceKey} folder={folder} change={change} />
                    )}
                  />
                  {changes.length < counts[group] && (
                    <Message>{t("changes_truncated", { count: changes.length })}</Message>
                  )}
                </TreeSection>
              ))}
            </TreeSections>
          }
        >
          {selection ? (
            <>
              <DiffToolbar path={selection.path}>
                <GitDiffToolbarSummary workspaceKey={workspaceKey} selection={selection} />
              </DiffToolbar>
              <div className="min-h-0 flex-1">
                <FollowedDiff
                  key={name}
                  store={followDiff(rpc, workspaceKey, selection)}
                  onRetry={() => setSelection({ ...selection })}
                >
                  {(result) => {
                    const content = { view, name, path: selection.path, result }
                    return selection.group === "staged" ? (
                      <DiffContent {...content} />
                    ) : (
                      <WorkingDiff
                        {...content}
                        drafts={drafts}
                        workspaceKey={workspaceKey}
                        folder={folder}
                      />
                    )
                  }}
                </FollowedDiff>
              </div>
            </>
          ) : (
            <DiffMessage>{t("select_change")}</DiffMessage>
          )}
        </ChangesLayout>
      </div>
    </div>
  )
}

/**
 * Keeps the order of changeGroupOrder and leaves out groups without changes, so no empty headings
 * are drawn.
 */
function groupChanges(all: readonly GitChange[]) {
  return changeGroupOrder.flatMap((group) => {
    const changes = all.filter((change) => change.group === group)
    if (changes.length === 0) return []
    return [{ group, changes, folders: getChangeTreeDirectories(changes) }]
  })
}
