/*
 * Runs one text search and shows its results as they stand: lines grouped by file for a content
 * search, a file tree for a name search. The snapshot of useFilesSearch decides everything here,
 * and the presence of isDone in its value tells the two kinds of result apart. Whether the search
 * is still running is passed up through onRunningChange, while failure offers a retry that the
 * parent carries out.
 */
import { useEffect, useMemo, useState } from "react"
import type { ContentSearch, NameSearch } from "#shared/desktop/modules/index.ts"
import type { RevealRequest } from "../../../base/code-editor/index.ts"
import { type FileTreeEntry, LoadFailure, SivoFileTree } from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import type { FilesRuntime } from "../FilesRuntime.ts"
import { TreeItemMenu } from "../item-menu/TreeItemMenu.tsx"
import type { OpenMode } from "../tabs/fileTabs.ts"
import { ContentMatches } from "./ContentMatches.tsx"
import { nameMatchTree } from "./nameMatchTree.ts"
import type { TextSearch } from "./parseFilesSearch.ts"
import { SearchStatus } from "./SearchStatus.tsx"
import { useFilesSearch } from "./useFilesSearch.ts"

/**
 * The position counts from one over the files in a content search. Opening from the row menu of a
 * name search passes 0 instead, and a range comes only with a content match.
 */
export type OpenResult = (
  path: string,
  mode: OpenMode,
  position: number,
  range?: RevealRequest
) => void

export interface SearchResultsProps {
  readonly rpc: FilesRuntime
  readonly t: ModuleTranslator
  readonly workspaceKey: string
  readonly search: TextSearch
  readonly isSeen: boolean
  readonly onRunningChange: (isRunning: boolean) => void
  readonly onRetry: () => void
  readonly onOpen: OpenResult
}

/** What a search has found so far. */
export function SearchResults({
  rpc,
  t,
  workspaceKey,
  search,
  isSeen,
  onRunningChange,
  onRetry,
  onOpen
}: SearchResultsProps) {
  // The search object is compared by identity further down, so the parent must hand over the same
  // one for as long as the same search is meant.
  const snapshot = useFilesSearch(rpc, workspaceKey, search, isSeen)
  const { status } = snapshot
  const found = snapshot.status === "ready" ? snapshot.value : null
  // A content search can be ready with matches and still be running, until isDone is true. Name
  // results carry no isDone, so for them ready means finished.
  const isRunning = status === "loading" || (found !== null && "isDone" in found && !found.isDone)
  // The cleanup reports false when the view goes away in the middle of a search, or the parent
  // would go on showing it as running. It also runs before each new report, and a callback that
  // changes with every render would repeat both calls each time.
  useEffect(() => {
    onRunningChange(isRunning)
    return () => onRunningChange(false)
  }, [isRunning, onRunningChange])

  if (status === "failed") {
    return <LoadFailure text={t("search_failed")} onRetry={onRetry} className="px-3 py-2" />
  }
  // Failure has been dealt with above, so no value here means that nothing has arrived yet.
  if (!found) return <SearchStatus role="status" text={t("search_running")} />
  return "isDone" in found ? (
    <>
      <FoundStatus t={t} found={found} isRunning={isRunning} kind="matches" />
      <ContentMatches t={t} matches={found.matches} onOpen={onOpen} />
    </>
  ) : (
    <>
      {found.isListingTruncated && (
        <SearchStatus role="alert" text={t("search_truncated_listing")} />
      )}
      <FoundStatus t={t} found={found} isRunning={isRunning} kind="files" />
      <NameMatches t={t} workspaceKey={workspaceKey} matches={found.matches} onOpen={onOpen} />
    </>
  )
}

interface FoundStatusProps {
  readonly t: ModuleTranslator
  readonly found: NameSearch | ContentSearch
  readonly isRunning: boolean
  readonly kind: "files" | "matches"
}

function FoundStatus({ t, found, isRunning, kind }: FoundStatusProps) {
  const count = found.matches.length
  // An empty result is final only once the search has ended. Until then the line says that it is
  // running, not that there is nothing.
  if (count === 0) {
    return (
      <SearchStatus role="status" text={t(isRunning ? "search_running" : `search_no_${kind}`)} />
    )
  }
  // With matches on screen, the line about cut results waits for the end of the search.
  if (!found.truncated || isRunning) return null
  return <SearchStatus role="status" text={t(`search_truncated_${kind}`, { count })} />
}

interface NameMatchesProps {
  readonly t: ModuleTranslator
  readonly workspaceKey: string
  readonly matches: NameSearch["matches"]
  readonly onOpen: OpenResult
}

function NameMatches({ t, workspaceKey, matches, onOpen }: NameMatchesProps) {
  const { folders, files, highlightedRanges } = useMemo(() => nameMatchTree(matches), [matches])
  const entries = useMemo(
    () => files.map((path): FileTreeEntry => ({ path, kind: "file" })),
    [files]
  )
  // Holds the folders that were closed, not the open ones, so that folders arriving with later
  // matches start open. With folders src and lib and src closed, expandedPaths is just lib.
  const [closed, setClosed] = useState<ReadonlySet<string>>(new Set())
  const expandedPaths = useMemo(
    () => folders.filter((folder) => !closed.has(folder)),
    [folders, closed]
  )
  // Stands after the hooks, since React needs them to run in the same order on every render.
  if (matches.length === 0) return null
  return (
    <div className="min-h-0 flex-1">
      <SivoFileTree
        label={t("search_results")}
        entries={entries}
        expandedPaths={expandedPaths}
        onExpandedChange={(path, isExpanded) => {
          // A copy, because React compares state by identity: changing the old set in place would
          // neither render again nor renew expandedPaths.
          const next = new Set(closed)
          if (isExpanded) next.delete(path)
          else next.add(path)
          setClosed(next)
        }}
        highlightedRanges={highlightedRanges}
        onFileClick={({ path, isDouble, position }) =>
          onOpen(path, isDouble ? "kept-open" : "preview", position)
        }
        renderContextMenu={(item) => (
          <TreeItemMenu
            workspaceKey={workspaceKey}
            {...item}
            onOpen={(path, mode) => onOpen(path, mode, 0)}
          />
        )}
      />
    </div>
  )
}
