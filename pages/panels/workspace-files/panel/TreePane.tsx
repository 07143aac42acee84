/*
 * Shows the search field above either the tree or the results, depending on whether the current
 * request has a `text`. Typing stores the text in the `WorkspaceTree` at once, while the request
 * follows after a pause; the results are drawn from the request. `after` remembers where the tree
 * stood before the search and what was picked from it, so that clearing the field can reveal the
 * right row. The keys of the field reach the list through the DOM.
 */
import { useRef, useState } from "react"
import { filesModule } from "#shared/desktop/modules/index.ts"
import type { RevealRequest } from "../../../base/code-editor/index.ts"
import { PageSearchInput } from "../../../base/design-system/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"
import { parseFilesSearch } from "../search/parseFilesSearch.ts"
import { SearchResults } from "../search/SearchResults.tsx"
import { useOpenedResults } from "../search/useOpenedResults.ts"
import type { OpenMode } from "../tabs/fileTabs.ts"
import { useWorkspaceTree, type WorkspaceTree } from "../tree/WorkspaceTree.ts"
import { useHeldBack } from "../useHeldBack.ts"
import { WorkspaceTreeView } from "./WorkspaceTreeView.tsx"

export interface TreePaneProps {
  readonly workspaceKey: string
  readonly tree: WorkspaceTree
  readonly revealedPath: string | undefined
  readonly onReveal: (path: string | undefined) => void
  readonly onOpen: (path: string, mode: OpenMode, range?: RevealRequest) => void
}

/** A pause in the typing. */
const SEARCH_DELAY_MS = 200

/** All files of a workspace, or those that a search finds. */
export function TreePane({ workspaceKey, tree, revealedPath, onReveal, onOpen }: TreePaneProps) {
  const { rpc, t } = useOskaModule(filesModule)
  const { visible } = usePanel()
  const { text, request: search, after } = useWorkspaceTree(tree).search
  const [isSearching, setIsSearching] = useState(false)
  // Compared as JSON because parsing gives a new object each time. False while the typed text
  // still waits for its request.
  const hasRun = JSON.stringify(parseFilesSearch(text)) === JSON.stringify(search)
  const opened = useOpenedResults(text, hasRun)
  const list = useRef<HTMLDivElement>(null)
  const searchLater = useHeldBack((text: string) => {
    tree.changeSearch({ request: parseFilesSearch(text) })
    opened.searchRuns(text)
  }, SEARCH_DELAY_MS)

  const type = (next: string) => {
    if (next !== "") {
      // Recorded only when the field was empty before. Typing "p" and then "pl" stores it once;
      // storing it again would lose a pick made in between.
      const begun = { picked: undefined, revealedBefore: revealedPath }
      tree.changeSearch({ text: next, ...(text === "" && { after: begun }) })
      searchLater.call(next)
      return
    }
    // A request still held back would otherwise run after the clearing and bring the old results
    // back.
    searchLater.cancel()
    tree.changeSearch({ text: next, request: parseFilesSearch(next) })
    // The file picked last wins over the earlier row: with "a.md" revealed before and
    // "docs/plan.md" picked, clearing reveals "docs/plan.md".
    onReveal(after?.picked ?? after?.revealedBefore)
  }
  const goTo = (path: string, mode: OpenMode, position: number, range?: RevealRequest) => {
    tree.openFoldersAbove(path)
    if (after) tree.changeSearch({ after: { ...after, picked: path } })
    opened.resultOpens(position)
    onOpen(path, mode, range)
  }

  return (
    <div className="flex size-full min-h-0 flex-col">
      <div className="shrink-0 p-2">
        <PageSearchInput
          size="sm"
          aria-label={t("search_label")}
          placeholder={t("search_placeholder")}
          value={text}
          onValueChange={type}
          isSearching={isSearching}
          onKeyDown={(event) => {
            if (event.key !== "ArrowDown" && event.key !== "Enter") return
            event.preventDefault()
            // What is there now would go with the results: first they come.
            if (searchLater.flush()) return
            // Enter looks for a file and opens it, but only among results; over the plain tree it
            // does nothing. The down arrow moves the focus to the first row of either kind.
            const row = findFirstRow(list.current, event.key === "Enter")
            if (event.key === "ArrowDown") row?.focus()
            else if ("text" in search) row?.click()
          }}
        />
      </div>
      <div ref={list} className="flex min-h-0 flex-1 flex-col">
        {"text" in search ? (
          <SearchResults
            rpc={rpc}
            t={t}
            workspaceKey={workspaceKey}
            search={search}
            isSeen={visible}
            onRunningChange={setIsSearching}
            onRetry={() => tree.changeSearch({ request: { ...search } })}
            onOpen={goTo}
          />
        ) : (
          <WorkspaceTreeView
            workspaceKey={workspaceKey}
            tree={tree}
            revealedPath={revealedPath}
            onOpen={onOpen}
          />
        )}
      </div>
    </div>
  )
}

/** As it stands there. The rows of a tree have a root of their own. */
function findFirstRow(list: HTMLElement | null, isFile: boolean): HTMLElement | null {
  const tree = list?.querySelector("file-tree-container")?.shadowRoot
  const rows = isFile ? "[data-item-type=file]" : "[data-item-path]"
  // A selector does not reach into a shadow root from outside, so the tree is queried from its own
  // root. If that has no matching row the answer is null; the first button counts only where there
  // is no such root.
  return tree ? tree.querySelector(rows) : (list?.querySelector("button") ?? null)
}
