/*
 * Shows a bot's documents as a list or a grid, with search, tabs, kinds and the way to the open
 * folder. What is chosen comes from useDocumentChoice and decides which rows there are; changes to
 * documents and folders go out through the drops. The open folder is also the target for new
 * folders, added files and drops onto the free area. Loading and failure are handled before, so
 * that the main part can count on a listing.
 */
import { useEffect, useMemo, useState, type DragEvent } from "react"
import type { BotDocument } from "#shared/records/bots/BotProject.ts"
import {
  cn,
  IconGrid,
  IconMenu,
  ListPages,
  PageSearchInput,
  SivoButton,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoTabs,
  SivoTabsList,
  SivoTabsTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  dropEntriesOf,
  toDropEntries,
  toFileNameParts,
  type DocumentDrops,
  type DocumentsNotice,
  type DocumentsView as ListedDocuments,
  type Folder,
  type TargetFolder
} from "../../../bots/documents/index.ts"
import { TabSkeleton } from "../panels/TabSkeleton.tsx"
import { DocumentItem, FolderItem } from "./DocumentItem.tsx"
import { DocumentItemMenu } from "./DocumentItemMenu.tsx"
import { isSomebodysOwn, useFilesDrop, type FilesDrop } from "./dragging.ts"
import { FolderTrail } from "./FolderTrail.tsx"
import { documentKinds, type DocumentKind } from "./kinds.ts"
import { dropFolderOf, moveTargetsOf } from "./moveTargets.ts"
import { NameDialog } from "./NameDialog.tsx"
import { NewMenu } from "./NewMenu.tsx"
import { NoticeBar } from "./NoticeBar.tsx"
import type { DocumentsTab } from "./openFolder.ts"
import { useDocumentChoice } from "./useDocumentChoice.ts"
import { useFocusInList } from "./useFocusInList.ts"
import { useIsScrolled } from "./useIsScrolled.ts"
import { useViewMode } from "./useViewMode.ts"

export interface DocumentsViewProps {
  /** Names whose folders are remembered. */
  readonly botId: string
  /**
   * Only the ready kind brings the listing, the place and rowOf. The failed one brings its own
   * retry.
   */
  readonly documents: ListedDocuments
  readonly drops: DocumentDrops
  /**
   * Belongs to the drops: it is dismissed through them.
   */
  readonly notice: DocumentsNotice | null
  /**
   * Marks the row of this document. Null marks none.
   */
  readonly openPath: string | null
  readonly onOpenDocument: (path: string) => void
  readonly autoFocusSearch?: boolean
  /** Given where files can be dropped onto all of the page: it takes those for the list, too. */
  readonly filesDrop?: FilesDrop
  /**
   * Called after the first render and again when the target changes. It should be a stable
   * function, as a new one at each render would be called each time.
   */
  readonly onOpenFolderChange?: (folder: TargetFolder) => void
}

/** The documents of a bot, folder by folder. Files and folders that are dropped onto it go to the bot. */
export function DocumentsView(props: DocumentsViewProps) {
  const t = useTranslations("Bots.documents_view")
  const { documents } = props
  if (documents.kind === "loading") return <TabSkeleton shape="list" />
  if (documents.kind === "failed") {
    return (
      <div role="alert" className="m-auto grid justify-items-center gap-3 p-6 text-ui-sm">
        {t("failed")}
        <SivoButton variant="secondary" isLoading={documents.isRetrying} onClick={documents.retry}>
          {t("retry")}
        </SivoButton>
      </div>
    )
  }
  // A component of its own, so its hooks run only with a listing. If the documents stop being
  // ready it is unmounted, and an open name dialog goes with it.
  return <ReadyDocuments {...props} documents={documents} />
}

interface ReadyDocumentsProps extends DocumentsViewProps {
  readonly documents: Extract<ListedDocuments, { readonly kind: "ready" }>
}

function ReadyDocuments({
  botId,
  documents: { listing, place, rowOf },
  drops,
  notice,
  openPath,
  onOpenDocument,
  autoFocusSearch = false,
  filesDrop,
  onOpenFolderChange
}: ReadyDocumentsProps) {
  const t = useTranslations("Bots.documents_view")
  // Two of its flags are easily confused: isFlat leaves out the folders and the trail, isFiltered
  // makes each row tell the folder it lies in.
  const choice = useDocumentChoice({ botId, listing, place, notice })
  const { tab, query, kind, root, folder, trail, isFiltered, isFlat, shown, openFolder } = choice
  // Built from the root and not from the open folder, so that something can be moved to a folder
  // that isn't in view.
  const targets = useMemo(() => moveTargetsOf(root, t("path_separator")), [root, t])
  const [mode, setMode] = useViewMode()
  // The path of the document or folder that is being renamed, null while the dialog is closed. The
  // dialog starts with its last part: "plans/may.md" gives "may.md".
  const [renamed, setRenamed] = useState<string | null>(null)
  const [isNaming, setIsNaming] = useState(false)
  // Kept until another folder is shown, since the effect below depends on it and would otherwise
  // report at each render.
  const target = useMemo(() => dropFolderOf(folder), [folder])
  useEffect(() => onOpenFolderChange?.(target), [onOpenFolderChange, target])
  // Folder rows, the trail and the free area share this. A null path means files from outside,
  // which are added; any other path is a row of the list, which is moved and needs nothing from
  // the event.
  const drop = (event: DragEvent, into: TargetFolder, path: string | null): void => {
    // The entries are there only as long as the drop is being handled.
    if (path === null) void drops.drop(dropEntriesOf(event.dataTransfer), into)
    else void drops.moveInto(path, into)
  }
  // Called even if the page brings its own filesDrop, as hooks can't be skipped. In that case its
  // props aren't put on the element and its isOver isn't read.
  const ownDrop = useFilesDrop((event) => drop(event, target, null))
  const { isOver } = filesDrop ?? ownDrop
  // Folders come before documents, and a flat list has none. The text for an empty list goes by
  // these items, so a folder that holds only another folder doesn't count as empty.
  const items: readonly (Folder | BotDocument)[] = isFlat ? shown : [...folder.folders, ...shown]
  // Its ref is on the element around the rows, where the search field looks for the first one.
  const focusProps = useFocusInList(shown)
  const { value: isScrolled, viewportRef } = useIsScrolled()
  // Takes drops itself only without a filesDrop, or one drop would be handled twice. The key of
  // ListPages holds tab, folder, query and kind, so a change of any of them mounts the pages anew.
  // If nothing is listed, the narrowest reason is named first: a query that isn't blank, then the
  // kind, then the tab, and last the folder. A search for "tax" among one kind thus says that
  // nothing was found, not that there is nothing of the kind.
  return (
    <div
      className={cn(
        "relative flex size-full flex-col bg-default",
        isOver && "outline-2 -outline-offset-2 outline-focus"
      )}
      {...(!filesDrop && ownDrop.targetProps)}
    >
      <div className="mx-auto grid w-full max-w-[calc(var(--measure)+32px)] gap-2 px-4 pt-4 pb-2">
        <div className="flex gap-2">
          <PageSearchInput
            autoFocus={autoFocusSearch}
            aria-label={t("search")}
            placeholder={t("search")}
            value={query}
            onValueChange={choice.setQuery}
            onKeyDown={(event) => {
              // All other keys stay with the field.
              if (event.key !== "ArrowDown") return
              event.preventDefault()
              // Goes to the first row, be it a folder or a document. With no rows there is no
              // button, and the focus stays in the field.
              focusProps.ref.current?.querySelector("button")?.focus()
            }}
            className="min-w-0 flex-1"
          />
          <NewMenu
            onNewFolder={() => setIsNaming(true)}
            onFiles={(files) => void drops.drop(toDropEntries(files), target)}
          />
        </div>
        <div className="flex flex-wrap items-center gap-2">
          <SivoTabs
            aria-label={t("title")}
            value={tab}
            onValueChange={(value) => choice.setTab(value as DocumentsTab)}
          >
            <SivoTabsList>
              <SivoTabsTrigger value="all">{t("all")}</SivoTabsTrigger>
              <SivoTabsTrigger value="for_you">{t("for_you")}</SivoTabsTrigger>
            </SivoTabsList>
          </SivoTabs>
          <SivoSelect value={kind} onValueChange={(value) => choice.setKind(value as DocumentKind)}>
            <SivoSelectTrigger aria-label={t("kind")} className="ms-auto w-auto" />
            <SivoSelectContent>
              {documentKinds.map((known) => (
                <SivoSelectItem key={known} value={known}>
                  {t(`kinds.${known}`)}
                </SivoSelectItem>
              ))}
            </SivoSelectContent>
          </SivoSelect>
          <SivoButton
            variant="ghost"
            size="sm"
            icon={mode === "list" ? IconGrid : IconMenu}
            aria-label={t(mode === "list" ? "as_grid" : "as_list")}
            onClick={() => setMode(mode === "list" ? "grid" : "list")}
          />
        </div>
        {!isFlat && trail.length > 1 && (
          <FolderTrail trail={trail} onDrop={drop} onOpen={openFolder} />
        )}
      </div>
      <NoticeBar notice={notice} onDismiss={drops.dismissNotice} />
      <div
        ref={viewportRef}
        className={cn(
          "min-h-0 flex-1 overflow-auto border-t border-transparent pt-1 pb-6",
          isScrolled && "border-default"
        )}
      >
        <div
          {...focusProps}
          className={cn(
            "mx-auto max-w-[calc(var(--measure)+32px)] px-4",
            mode === "grid" && "grid grid-cols-[repeat(auto-fill,minmax(11rem,1fr))] gap-2"
          )}
        >
          <ListPages key={`${tab} ${folder.key} ${query} ${kind}`} items={items} getKey={keyOf}>
            {(item) =>
              "folders" in item ? (
                <DocumentItemMenu
                  path={item.location}
                  name={item.name}
                  kind={isSomebodysOwn(item) ? "own folder" : "folder"}
                  targets={targets}
                  drops={drops}
                  onOpen={() => openFolder(item)}
                  onRename={() => setRenamed(item.location)}
                >
                  <FolderItem
                    folder={item}
                    mode={mode}
                    onDrop={drop}
                    onOpen={() => openFolder(item)}
                  />
                </DocumentItemMenu>
              ) : (
                <DocumentItemMenu
                  path={item.path}
                  name={toFileNameParts(item.path).fileName}
                  targets={targets}
                  drops={drops}
                  onOpen={() => onOpenDocument(item.path)}
                  onRename={() => setRenamed(item.path)}
                >
                  <DocumentItem
                    row={rowOf(item)}
                    mode={mode}
                    isOpen={item.path === openPath}
                    hasFolder={isFiltered}
                    onOpen={() => onOpenDocument(item.path)}
                  />
                </DocumentItemMenu>
              )
            }
          </ListPages>
        </div>
        {items.length === 0 && (
          <p className="mx-auto max-w-measure px-2 py-6 text-center text-ui-sm text-muted">
            {query.trim() !== ""
              ? t("nothing_found", { query })
              : kind !== "all"
                ? t("nothing_of_kind")
                : tab === "for_you"
                  ? t("nothing_for_you")
                  : t(folder === root ? "nothing" : "empty_folder")}
          </p>
        )}
      </div>
      {isOver && (
        <p className="pointer-events-none absolute inset-x-4 bottom-6 mx-auto w-fit max-w-full truncate rounded-control bg-inverted px-3 py-1.5 text-ui-sm text-inverted-default">
          {t("drop_here", { folder: folder.name })}
        </p>
      )}
      {isNaming && (
        <NameDialog
          title={t("new_folder")}
          action={t("create")}
          initialName=""
          onSubmit={(name) => drops.createFolder(target, name)}
          onClose={() => setIsNaming(false)}
        />
      )}
      {renamed !== null && (
        <NameDialog
          title={t("rename")}
          action={t("rename")}
          initialName={toFileNameParts(renamed).fileName}
          onSubmit={(name) => drops.rename(renamed, name)}
          onClose={() => setRenamed(null)}
        />
      )}
    </div>
  )
}

/**
 * The prefix keeps a folder with the key "plans" apart from a document with the path "plans". Both
 * here and in the rows, having "folders" is what tells a folder from a document.
 */
const keyOf = (item: Folder | BotDocument): string =>
  "folders" in item ? `folder ${item.key}` : item.path
