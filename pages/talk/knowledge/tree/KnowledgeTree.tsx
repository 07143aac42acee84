/*
 * Draws the knowledge as a searchable tree whose focus stays in the search field. The navigation
 * and the query give nested items, listRows flattens them into the visible rows, and the keyboard,
 * the highlight and the paging all work with indexes into those rows. The choice itself is kept as
 * a key, because indexes shift when folders fold or the query changes. While there is a query
 * every folder counts as open, and the folds people made return once it is cleared.
 */
import { useId, useMemo, useState, type KeyboardEvent, type Ref } from "react"
import {
  cn,
  fuzzyMatch,
  IconChevronRightSm,
  ListPages,
  PageSearchInput
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getFileNavigationPathKey,
  KnowledgeEntryLexicon,
  type FileNavigation,
  type FileNavigationEntry
} from "../../../parts/knowledge/index.ts"
import { buildKnowledgeTreeItems, type KnowledgeTreeItem } from "./buildKnowledgeTreeItems.ts"

export interface KnowledgeTreeProps {
  readonly navigation: FileNavigation
  /** Of the document that is open: its folders are open, too. */
  readonly currentPath: readonly string[]
  readonly searchRef: Ref<HTMLInputElement>
  readonly onSelect: (entry: FileNavigationEntry) => void
}

/** All documents in their folders, with a field that finds them. The keys stay in the field. */
export function KnowledgeTree({
  navigation,
  currentPath,
  searchRef,
  onSelect
}: KnowledgeTreeProps) {
  const t = useTranslations("Knowledge.tree")
  const id = useId()
  const [query, setQuery] = useState("")
  // Opens each step on the way to the document: for ["a", "b", "c"] the keys of ["a"], ["a", "b"]
  // and ["a", "b", "c"]. This runs for the first render only, so a later currentPath does not open
  // more folders.
  const [open, setOpen] = useState<ReadonlySet<string>>(
    () =>
      new Set(
        currentPath.map((_, depth) => getFileNavigationPathKey(currentPath.slice(0, depth + 1)))
      )
  )
  const items = useMemo(
    () => buildKnowledgeTreeItems(navigation.root.children, query.trim(), "name"),
    [navigation, query]
  )
  // Null opens all folders during a search, as a match inside a closed one would otherwise stay
  // unseen.
  const rows = useMemo(() => listRows(items, query.trim() ? null : open), [items, query, open])
  const currentKey = getFileNavigationPathKey(currentPath)
  const [chosenKey, setChosenKey] = useState(currentKey)
  // The chosen row can vanish, for instance when the folder around it is closed. The choice then
  // falls to the best match, or to the first row without a query.
  const found = rows.findIndex(({ key }) => key === chosenKey)
  const chosen = found >= 0 ? found : findBestRow(rows, query.trim())

  const setIsOpen = (key: string, isOpen: boolean): void =>
    setOpen((before) => {
      // A copy, because React takes the same Set for an unchanged state and may skip the render.
      const after = new Set(before)
      if (isOpen) after.add(key)
      else after.delete(key)
      return after
    })
  const move = (index: number): void => {
    // Keeps the index within the list: of 5 rows, 7 becomes 4 and -1 becomes 0. With no rows the
    // result is -1, which finds nothing, and the move ends here.
    const row = rows[Math.min(Math.max(index, 0), rows.length - 1)]
    if (!row) return
    setChosenKey(row.key)
    // A row that ListPages has not drawn yet has no element to scroll to. That list is given the
    // chosen index as well.
    document.getElementById(id + row.key)?.scrollIntoView({ block: "nearest" })
  }
  const followKeys = (event: KeyboardEvent<HTMLInputElement>): void => {
    const row = rows[chosen]
    // Where text runs from right to left, the arrow that closes a folder is the right one.
    const isForward = getComputedStyle(event.currentTarget).direction !== "rtl"
    const closeKey = isForward ? "ArrowLeft" : "ArrowRight"
    // Left and right fold only while the field is quite empty. As soon as it holds anything, even
    // a space, they move the caret as usual.
    const isFold = query === "" && (event.key === "ArrowLeft" || event.key === "ArrowRight")
    if (event.key === "ArrowDown") move(chosen + 1)
    else if (event.key === "ArrowUp") move(chosen - 1)
    else if (event.key === "Enter" && row) onSelect(row.item.node.entry)
    else if (isFold && row) setIsOpen(row.key, event.key !== closeKey)
    else return
    // Reached only by keys that were used here. Without it, up and down would also move the caret
    // in the field.
    event.preventDefault()
  }
  return (
    <div className="flex min-h-0 flex-col gap-2">
      <PageSearchInput
        ref={searchRef}
        size="sm"
        role="combobox"
        aria-label={t("search")}
        placeholder={t("search")}
        aria-expanded
        aria-controls={id}
        aria-activedescendant={rows[chosen] && id + rows[chosen].key}
        value={query}
        onValueChange={(next) => {
          setQuery(next)
          // Forgets the earlier choice, so that findBestRow picks the best match for the new text.
          setChosenKey("")
        }}
        onKeyDown={followKeys}
      />
      <div id={id} role="tree" aria-label={t("title")} className="min-h-0 flex-1 overflow-y-auto">
        {rows.length === 0 && (
          <p role="status" className="px-2 py-4 text-center text-muted">
            {query ? t("nothing_found") : t("empty")}
          </p>
        )}
        <ListPages items={rows} getKey={({ key }) => key} neededIndex={chosen}>
          {({ key, item, depth }, index) => (
            <TreeRow
              id={id + key}
              item={item}
              depth={depth}
              isChosen={index === chosen}
              isCurrent={key === currentKey}
              isOpen={query.trim() !== "" || open.has(key)}
              onFold={(isOpen) => setIsOpen(key, isOpen)}
              onSelect={() => onSelect(item.node.entry)}
            />
          )}
        </ListPages>
      </div>
    </div>
  )
}

interface TreeRowProps {
  readonly id: string
  readonly item: KnowledgeTreeItem
  readonly depth: number
  readonly isChosen: boolean
  readonly isCurrent: boolean
  readonly isOpen: boolean
  readonly onFold: (isOpen: boolean) => void
  readonly onSelect: () => void
}

function TreeRow({ id, item, depth, isChosen, isCurrent, isOpen, onFold, onSelect }: TreeRowProps) {
  const t = useTranslations("Knowledge.tree")
  const { label } = item.node.entry
  const isFolder = item.children.length > 0
  return (
    // The keys are in the field.
    <div
      id={id}
      role="treeitem"
      aria-level={depth + 1}
      aria-selected={isChosen}
      aria-current={isCurrent ? "page" : undefined}
      {...(isFolder && { "aria-expanded": isOpen })}
      onClick={onSelect}
      style={{ paddingInlineStart: 4 + depth * 16 }}
      className={cn(
        "flex h-8 cursor-pointer items-center gap-1.5 rounded-control pe-2 hover:bg-state-hover aria-[current=page]:font-medium",
        isChosen && "bg-state-hover"
      )}
    >
      <button
        type="button"
        tabIndex={-1}
        aria-label={isOpen ? t("close", { name: label }) : t("open", { name: label })}
        onPointerDown={(event) => event.preventDefault()}
        onClick={(event) => {
          // The row around the button selects on click, so folding would otherwise open the entry,
          // too.
          event.stopPropagation()
          onFold(!isOpen)
        }}
        className={cn(
          "grid size-5 shrink-0 place-items-center text-subtle",
          !isFolder && "invisible"
        )}
      >
        <IconChevronRightSm
          size={14}
          aria-hidden
          className={cn("transition-transform", isOpen && "rotate-90 rtl:-rotate-90")}
        />
      </button>
      <KnowledgeEntryLexicon iconSize={4} />
      <bdi className="min-w-0 truncate">{label}</bdi>
    </div>
  )
}

/** Not a folder that is only there for what stands in it. */
function findBestRow(rows: readonly Row[], query: string): number {
  // The highest score wins, and the earlier row wins a tie: scores of 0, 5 and 5 give index 1. A
  // row without a match counts as 0. With a query and no rows the result is -1, which names no
  // row, so Enter does nothing.
  if (query === "") return 0
  const scores = rows.map(({ item }) => fuzzyMatch(query, item.node.entry.label) ?? 0)
  return scores.indexOf(scores.reduce((best, score) => Math.max(best, score), 0))
}

interface Row {
  readonly key: string
  readonly item: KnowledgeTreeItem
  readonly depth: number
}

/** The rows of open folders, one below the other. Null opens all. */
function listRows(
  items: readonly KnowledgeTreeItem[],
  open: ReadonlySet<string> | null,
  depth = 0
): readonly Row[] {
  // Each item stands directly before what is below it. With a closed folder a and an open folder b
  // that holds c, the rows are a at depth 0, b at 0 and c at 1.
  return items.flatMap((item) => {
    const key = getFileNavigationPathKey(item.node.entry.path)
    const below = open === null || open.has(key) ? listRows(item.children, open, depth + 1) : []
    return [{ key, item, depth }, ...below]
  })
}
