import { useEffect, useMemo, useRef, useState } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  DocumentFinder,
  findFolder,
  tabRowsOf,
  toFileNameParts,
  toFolderTree,
  useDocumentsCopy,
  type DocumentsNotice,
  type DocumentsView,
  type Folder,
  type FolderStep
} from "../../../bots/documents/index.ts"
import { kindOfDocument, type DocumentKind } from "./kinds.ts"
import {
  keepOpenFolder,
  readOpenFolder,
  useAskedFolder,
  useFolderKey,
  type DocumentsTab
} from "./openFolder.ts"

interface ChoiceInput extends Pick<
  Extract<DocumentsView, { readonly kind: "ready" }>,
  "listing" | "place"
> {
  readonly botId: string
  readonly notice: DocumentsNotice | null
}

/** What somebody has chosen to see of a bot's documents: a folder, or all that they search for. */
export function useDocumentChoice({ botId, listing, place, notice }: ChoiceInput) {
  const t = useTranslations("Bots.documents_view")
  const copy = useDocumentsCopy()
  const [tab, setTab] = useState<DocumentsTab>("all")
  const [query, setQuery] = useState("")
  const [kind, setKind] = useState<DocumentKind>("all")
  const folderKey = useFolderKey(botId)
  const [openPaths, setOpenPaths] = useState(() => ({
    all: readOpenFolder(folderKey("all")),
    for_you: readOpenFolder(folderKey("for_you"))
  }))
  const openPath = (of: DocumentsTab, path: readonly FolderStep[]): void => {
    setOpenPaths((before) => ({ ...before, [of]: path }))
    keepOpenFolder(folderKey(of), path)
  }
  const root = useMemo(
    () => toFolderTree(listing, place, t("title"), copy),
    [listing, place, t, copy]
  )
  const { folder, trail: passed } = findFolder(root, openPaths[tab])
  const trail = [root, ...passed]
  const isFiltered = query.trim() !== "" || kind !== "all"
  // What is for the user stands together, wherever it lies.
  const isFlat = isFiltered || tab === "for_you"
  const finder = useMemo(() => new DocumentFinder(place), [place])
  const shown = useMemo(
    () =>
      tabRowsOf(listing, tab, isFlat ? null : { path: folder.path, place }).filter(
        (document) =>
          (isFlat || finder.isRightIn(document, folder)) &&
          (kind === "all" || kindOfDocument(toFileNameParts(document.path)) === kind) &&
          finder.matches(document, query)
      ),
    [listing, tab, folder, place, finder, kind, query, isFlat]
  )
  const showFolder = (path: readonly FolderStep[]): void => {
    openPath("all", path)
    setTab("all")
    setQuery("")
    setKind("all")
  }
  useMadeFolderInSight(notice, isFlat, () => showFolder(folder.path))
  useAskedFolder(folderKey("all"), showFolder)
  return {
    tab,
    setTab,
    query,
    setQuery,
    kind,
    setKind,
    /** At the top of all folders. */
    root,
    folder,
    /** From the top to the open folder. */
    trail,
    openFolder: ({ path }: Folder): void => openPath(tab, path),
    isFiltered,
    /** Documents of all folders stand together. */
    isFlat,
    shown
  }
}

/** Whoever makes a folder sees it, also where a search or another tab would hide it. */
function useMadeFolderInSight(
  notice: DocumentsNotice | null,
  isHidden: boolean,
  show: () => void
): void {
  const handled = useRef(notice)
  useEffect(() => {
    if (handled.current === notice) return
    handled.current = notice
    if (notice?.kind === "folder_created" && isHidden) show()
  })
}
