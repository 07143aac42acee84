/*
 * Shows the path to a document as buttons, and its own name as the trigger of a popover with the
 * tree of documents. The popover can also be opened from outside through the ref, which may move
 * the focus to the search field and remember where it was. Until the navigation is there,
 * TreeToCome stands in its place and offers another try after a failure. Choosing an entry closes
 * the popover before the caller hears of it.
 */
import { useQuery } from "@tanstack/react-query"
import { useCallback, useImperativeHandle, useRef, useState, type Ref } from "react"
import {
  cn,
  LoadFailure,
  SivoButton,
  SivoDropdownMenuTriggerChevronIcon,
  SivoLoaderCentered,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useKnowledgeNavigation, type FileNavigationEntry } from "../../parts/knowledge/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { KnowledgeTree } from "./tree/KnowledgeTree.tsx"

export interface KnowledgeCrumb {
  readonly label: string
  /**
   * Empty for the root. Joined with "/" it is the React key, so no two crumbs of a trail may share
   * a path.
   */
  readonly path: readonly string[]
}

export interface KnowledgeBreadcrumbHandle {
  /** Opens the tree. With `focusSearch`, its field gets the keys, which go back when it closes. */
  readonly openMenu: (focusSearch?: boolean) => void
}

export interface KnowledgeBreadcrumbProps {
  /** From the root down to the folder that holds the document. */
  readonly breadcrumbs: readonly KnowledgeCrumb[]
  /** The document itself. */
  readonly current: KnowledgeCrumb
  readonly onCrumb: (crumb: KnowledgeCrumb) => void
  readonly onSelect: (entry: FileNavigationEntry) => void
  readonly ref?: Ref<KnowledgeBreadcrumbHandle>
}

/** Where a document stands. Its own name opens the tree of all of them. */
export function KnowledgeBreadcrumb({
  breadcrumbs,
  current,
  onCrumb,
  onSelect,
  ref
}: KnowledgeBreadcrumbProps) {
  const t = useTranslations("Knowledge.tree")
  const [isOpen, setIsOpen] = useState(false)
  // Enabled only while the popover is open; without a value, TreeToCome is shown.
  const navigation = useKnowledgeNavigation({ isEnabled: isOpen })
  const search = useRef<HTMLInputElement>(null)
  /** The tree may come a moment after the menu. */
  const takeSearch = useCallback((field: HTMLInputElement | null) => {
    // The callback has to stay the same between renders: React calls a changed ref with null and
    // then with the field again, which would pull the focus back into the search each time.
    search.current = field
    field?.focus()
  }, [])
  // What had the focus before openMenu(true), so that closing can give it back.
  const opener = useRef<HTMLElement>(null)
  const openMenu = (focusSearch = false): void => {
    if (focusSearch && document.activeElement instanceof HTMLElement) {
      // Only the first element is kept. On a second call the search field may have the focus
      // itself, and it must not take the opener's place.
      opener.current ??= document.activeElement
    }
    // An open tree has already had its focus on mounting, so it is set here by hand. If the field
    // is still to come, this does nothing and takeSearch focuses it later.
    if (isOpen) search.current?.focus()
    else setIsOpen(true)
  }
  // Without a dependency list the handle is renewed after each render, so openMenu sees the
  // current isOpen.
  useImperativeHandle(ref, () => ({ openMenu }))
  return (
    <nav
      aria-label={t("place")}
      // The first name stands on the edge that it is given, and what lies around it beyond.
      className={cn(
        "flex min-w-0 items-center gap-0.5 text-ui-sm",
        breadcrumbs.length > 0 ? "-ms-1" : "-ms-2.75"
      )}
    >
      {breadcrumbs.map((crumb) => (
        <span key={crumb.path.join("/")} className="flex min-w-6 shrink items-center gap-0.5">
          <button
            type="button"
            onClick={() => onCrumb(crumb)}
            className="min-w-0 truncate rounded-xs px-1 text-muted hover:text-default"
          >
            <bdi>{crumb.label}</bdi>
          </button>
          <span aria-hidden className="text-subtle">
            /
          </span>
        </span>
      ))}
      <SivoPopover open={isOpen} onOpenChange={setIsOpen}>
        <SivoPopoverTrigger asChild>
          <SivoButton variant="ghost" size="sm" className="min-w-12 shrink-[0.5]">
            <bdi className="truncate">{current.label}</bdi>
            <SivoDropdownMenuTriggerChevronIcon />
          </SivoButton>
        </SivoPopoverTrigger>
        <SivoPopoverContent
          className="flex h-100 w-84 max-w-[calc(100vw-16px)] flex-col overflow-hidden p-2"
          onOpenAutoFocus={(event) => event.preventDefault()}
          onCloseAutoFocus={(event) => {
            // Opened by a click on the name, there is no opener, and the popover's own focus
            // handling stays in force.
            if (!opener.current?.isConnected) return
            event.preventDefault()
            opener.current.focus()
            // Forgotten once used, so that the next opening remembers its own element.
            opener.current = null
          }}
        >
          {navigation ? (
            <KnowledgeTree
              navigation={navigation}
              currentPath={current.path}
              searchRef={takeSearch}
              onSelect={(entry) => {
                setIsOpen(false)
                onSelect(entry)
              }}
            />
          ) : (
            <TreeToCome />
          )}
        </SivoPopoverContent>
      </SivoPopover>
    </nav>
  )
}

/** The list of documents is on its way, or did not come. */
function TreeToCome() {
  const t = useTranslations("Knowledge.tree")
  // The shared client is passed in explicitly, so this does not depend on a provider around it.
  const { isError, isFetching, refetch } = useQuery(
    procedureUtils.knowledgeBase.listReaderEntries.queryOptions(),
    queryClient
  )
  // The loader also covers a retry that is running, so the button cannot be pressed twice
  // meanwhile.
  if (!isError || isFetching) return <SivoLoaderCentered />
  return <LoadFailure className="p-4" text={t("load_failed")} onRetry={() => void refetch()} />
}
