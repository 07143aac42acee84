/*
 * Shows a searchable list that loads page by page, the same for organizations and workspaces.
 * Typed text and the visibility of the list's end go into `useContextPages`, which gives back the
 * rows and their status. An observer on the loading row closes the circle: when that row comes
 * near, more is wanted. Rows loaded earlier stay when a later page fails.
 */
import { useEffect, useState, type ReactNode } from "react"
import {
  IconCheck,
  SivoButton,
  SivoCommand,
  SivoCommandInput,
  SivoCommandItem,
  SivoCommandItemTailIcon,
  SivoCommandList,
  SivoCommandLoading,
  SivoLoader
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AccountMenuScrollArea } from "./AccountMenuPieces.tsx"
import type { ListPage, ListRequest } from "./accountMenuRecords.ts"
import { useContextPages } from "./useContextPages.ts"

/**
 * Rows are known by `uuid` alone; how one looks is left to `children`.
 */
export interface ContextListProps<Item> {
  readonly label: string
  readonly listKey: readonly string[]
  readonly fetchPage: (request: ListRequest) => Promise<ListPage<Item>>
  /** Where the person is now. */
  readonly activeId: string
  /** Where the person is on the way to. */
  readonly pendingId: string | undefined
  readonly onChoose: (id: string) => void
  readonly children: (item: Item) => ReactNode
}

/** Organizations or workspaces, found by typing. */
export function ContextList<Item extends { readonly uuid: string }>({
  label,
  listKey,
  fetchPage,
  activeId,
  pendingId,
  onChoose,
  children
}: ContextListProps<Item>) {
  const t = useTranslations("ContextSwitcher")
  const [search, setSearch] = useState("")
  // Starts at the present place, so that row is marked first if it is among the loaded ones.
  const [marked, setMarked] = useState(activeId)
  // Kept as state, not as a ref: the effect below has to run again when the element appears.
  const [viewport, setViewport] = useState<HTMLDivElement | null>(null)
  const [minHeight, setMinHeight] = useState(0)
  // The loading row, which is there only while loading or while more can come.
  const [end, setEnd] = useState<HTMLDivElement | null>(null)
  const [isEndInView, setIsEndInView] = useState(false)
  const pages = useContextPages(listKey, fetchPage, { text: search, wantsMore: isEndInView })
  const { items, status, hasMore } = pages
  // The return key always has something to choose, also when a search has taken the marked row away.
  const value = items.some(({ uuid }) => uuid === marked) ? marked : (items[0]?.uuid ?? "")

  const choose = (id: string) => {
    // One switch at a time, and none from rows that no longer fit the search.
    if (pages.isOutdated || pendingId !== undefined) return
    onChoose(id)
  }
  // Measures the list before the new rows arrive. If it was 320 pixels high and the search leaves
  // one row, it keeps 320. The height never shrinks while the list is mounted.
  const find = (text: string) => {
    // The menu stands on its lower edge: with a shorter list the field would go down under the typing.
    setMinHeight(Math.max(minHeight, viewport?.offsetHeight ?? 0))
    setSearch(text)
  }
  useEffect(() => {
    // Without a loading row there is nothing to watch.
    if (!viewport || !end) return undefined
    // The last entry is the newest. With the margin, a loading row 100 pixels below the visible
    // part already counts as in view, so the next page is asked for before the reader gets to the
    // end.
    const observer = new IntersectionObserver(
      (entries) => setIsEndInView(entries.at(-1)?.isIntersecting === true),
      { root: viewport, rootMargin: "160px" }
    )
    observer.observe(end)
    // Runs also when the loading row is replaced, so an old element is not watched on.
    return () => observer.disconnect()
  }, [viewport, end])

  // Own filtering is off because the typed text has already gone to `useContextPages`, and the
  // values here are uuids, which a typed name would not match.
  return (
    <SivoCommand label={label} shouldFilter={false} value={value} onValueChange={setMarked}>
      <AccountMenuSearchSection onChange={find} />
      <AccountMenuScrollArea viewportRef={setViewport} minHeight={minHeight}>
        <SivoCommandList className="max-h-none overflow-visible p-0">
          {items.map((item) => (
            <SivoCommandItem
              key={item.uuid}
              value={item.uuid}
              onSelect={() => choose(item.uuid)}
              aria-current={item.uuid === activeId || undefined}
            >
              {children(item)}
              {item.uuid === pendingId && <SivoLoader size="sm" />}
              {item.uuid === activeId && <SivoCommandItemTailIcon icon={IconCheck} />}
            </SivoCommandItem>
          ))}
          {(status === "loading" || hasMore) && (
            <SivoCommandLoading ref={setEnd}>{t("loading")}</SivoCommandLoading>
          )}
        </SivoCommandList>
        {status === "ready" && items.length === 0 && (
          <p className="px-2 py-1.25 text-muted" role="status">
            {t("no_results")}
          </p>
        )}
        {status === "failed" && <ListFailure onRetry={pages.retry} />}
      </AccountMenuScrollArea>
    </SivoCommand>
  )
}

export interface AccountMenuSearchSectionProps {
  readonly onChange: (text: string) => void
}

/** Stands above a list of the menu, which it leads with the arrow keys. */
export function AccountMenuSearchSection({ onChange }: AccountMenuSearchSectionProps) {
  const t = useTranslations("AccountMenu.navigation")
  return (
    <AccountMenuSearch autoFocus placeholder={t("search_placeholder")} onValueChange={onChange} />
  )
}

const AccountMenuSearch = SivoCommandInput

/**
 * Stands below the rows that did load. The alert role has it read out when it appears.
 */
function ListFailure({ onRetry }: { readonly onRetry: () => void }) {
  const t = useTranslations("AccountMenu.navigation")
  return (
    <div className="flex items-center justify-between gap-2 px-2 py-1" role="alert">
      <span className="min-w-0 text-muted">{t("list_error")}</span>
      <SivoButton variant="secondary" size="xs" onClick={onRetry}>
        {t("retry")}
      </SivoButton>
    </div>
  )
}
