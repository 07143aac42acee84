/*
 * Shows one library: a header with its texts and actions, its documents or its website, and the
 * dialogs to add files, add webpages and share. `LibraryView` keeps which dialog is open and hands
 * the openers to the header and to the buttons above the documents. The role decides what is
 * offered: a Viewer only reads, other roles may edit, and sharing and deleting are left to the
 * Owner. Which tab is shown is kept in the address and not in component state.
 */
import { useQuery } from "@tanstack/react-query"
import { parseAsStringLiteral, useQueryState } from "nuqs"
import { useState } from "react"
import type { Library, LibraryProject } from "#shared/service/library.ts"
import {
  IconBook,
  IconGlobe,
  IconPlus,
  IconShare,
  IconTrash,
  PageLayout,
  SivoButton,
  SivoTabs,
  SivoTabsList,
  SivoTabsTrigger,
  useSivoForm
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ShareDiscoveryDialog } from "../../../parts/sharing/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { PathStep } from "../../../service/routes/index.ts"
import { useFileDrops } from "../../../talk/attachments/index.ts"
import { CrawlEntries } from "../crawler/CrawlEntries.tsx"
import { LibraryDocuments } from "../documents/LibraryDocuments.tsx"
import { LIBRARIES_PATH } from "../libraryPaths.ts"
import { getLibraryAccess } from "../list/libraryAccess.ts"
import { useLibraryOwner } from "../list/libraryColumns.tsx"
import { libraryProjectRead } from "../reads.ts"
import { useLibraryShareData } from "../sharing/useLibraryShareData.ts"
import { AddFilesDialog } from "../upload/AddFilesDialog.tsx"
import type { FilesForm } from "../upload/useFileUploads.ts"
import { LibraryWebpageUploadModal } from "../webpages/LibraryWebpageUploadModal.tsx"
import { LibraryTextsNotice } from "./LibraryTextsNotice.tsx"
import { useAskToDeleteLibrary, type AskToDeleteProject } from "./useAskToDeleteLibrary.ts"
import { useLibraryTexts } from "./useLibraryTexts.ts"

export interface LibraryViewProps {
  readonly library: Library
  readonly askToDeleteProject: AskToDeleteProject
}

/** One library: what it is called, who may use it, and what is in it. */
export function LibraryView({ library, askToDeleteProject }: LibraryViewProps) {
  const t = useTranslations("Libraries")
  const { id, role } = library
  // Written as "not a Viewer", so a further role would count as an editor. `LibraryHeader` makes
  // the same test for itself; the two have to change together.
  const canEdit = role !== "Viewer"
  // One value for the three dialogs, so no two of them can be open at once.
  const [opened, setOpened] = useState<"files" | "webpages" | "sharing" | null>(null)
  // It outlives its dialog: files go on, and their list is there again.
  const files = useSivoForm<FilesForm>({ defaultValues: { files: [] } })
  // Kept as `?view=website`. A missing or unknown value reads as "files".
  const [view, setView] = useQueryState(
    "view",
    parseAsStringLiteral(["files", "website"]).withDefault("files")
  )
  // Until an answer is there `data` is undefined; the default makes it null, so the code below
  // meets only one empty value.
  const { data: project = null } = useQuery(libraryProjectRead(procedureUtils, id), queryClient)
  // Asks again every second while the last answer says that the crawler is running, and stops by
  // itself once it says otherwise. Without a crawler this stays null, and the tabs are left out.
  const { data: crawler = null } = useQuery(
    procedureUtils.library.crawler.queryOptions(
      { libraryId: id },
      { refetchInterval: ({ state }) => (state.data?.is_running ? 1000 : false) }
    ),
    queryClient
  )
  const askToDelete = useAskToDeleteLibrary(id, project, askToDeleteProject)
  const owner = useLibraryOwner()(library)
  const [dropped, setDropped] = useState<readonly File[]>([])
  // Dropped files take the same way as the button, through the dialog. For a Viewer null is passed
  // in place of a handler, so nothing here reacts to a drop.
  useFileDrops(
    canEdit
      ? (files) => {
          // React renders both changes together, so the dialog already has the files when it
          // mounts.
          setDropped(files)
          setOpened("files")
        }
      : null
  )
  // The tab alone does not decide what is shown: with `?view=website` in the address but no
  // crawler, the documents appear. While the crawler runs, the documents are told through
  // `isGrowing` that more may come.
  return (
    <PageLayout className="h-full">
      <PageLayout.TopBar>
        <PathStep href={LIBRARIES_PATH} label={t("title")} />
      </PageLayout.TopBar>
      <LibraryHeader
        library={library}
        owner={owner}
        project={project}
        onAddFiles={() => setOpened("files")}
        onAddWebpages={() => setOpened("webpages")}
        onShare={() => setOpened("sharing")}
        onDelete={askToDelete}
      />
      <PageLayout.Content>
        {canEdit && <LibraryTextsNotice library={library} />}
        {crawler && (
          <SivoTabs
            aria-label={t("library.files")}
            value={view}
            onValueChange={(value) => void setView(value === "website" ? value : "files")}
            className="mb-4"
          >
            <SivoTabsList>
              <SivoTabsTrigger value="files">{t("library.files")}</SivoTabsTrigger>
              <SivoTabsTrigger value="website">{t("library.website")}</SivoTabsTrigger>
            </SivoTabsList>
          </SivoTabs>
        )}
        {crawler && view === "website" ? (
          <CrawlEntries libraryId={id} crawler={crawler} />
        ) : (
          <LibraryDocuments
            libraryId={id}
            canEdit={canEdit}
            isGrowing={crawler?.is_running === true}
          >
            {canEdit && (
              <>
                <SivoButton icon={IconPlus} onClick={() => setOpened("files")}>
                  {t("library.add_files")}
                </SivoButton>
                <SivoButton
                  variant="secondary"
                  icon={IconGlobe}
                  onClick={() => setOpened("webpages")}
                >
                  {t("library.add_webpages")}
                </SivoButton>
              </>
            )}
          </LibraryDocuments>
        )}
      </PageLayout.Content>
      {opened === "files" && (
        <AddFilesDialog
          form={files}
          libraryId={id}
          dropped={dropped}
          onClose={() => {
            // Without this, opening the dialog by the button later would hand it the files of the
            // last drop again.
            setDropped([])
            setOpened(null)
          }}
        />
      )}
      {opened === "webpages" && (
        <LibraryWebpageUploadModal
          getOrCreateLibraryId={() => Promise.resolve(id)}
          onClose={() => setOpened(null)}
        />
      )}
      {opened === "sharing" && <LibraryShareDialog id={id} onClose={() => setOpened(null)} />}
    </PageLayout>
  )
}

interface LibraryHeaderProps {
  readonly library: Library
  /**
   * An empty text leaves the owner's tag out.
   */
  readonly owner: string
  /**
   * If there is one, its name is shown and the share button is gone, for the Owner too.
   */
  readonly project: LibraryProject | null
  readonly onAddFiles: () => void
  readonly onAddWebpages: () => void
  readonly onShare: () => void
  readonly onDelete: () => void
}

function LibraryHeader({
  library,
  owner,
  project,
  onAddFiles,
  onAddWebpages,
  onShare,
  onDelete
}: LibraryHeaderProps) {
  const t = useTranslations("Libraries")
  const { name, description, role } = library
  // Editors see and change `texts`, the draft, while a Viewer gets the name and description of
  // `library` itself. `edit` receives only the field that changed, and `leave` is called when
  // either field loses the focus.
  const { texts, edit, leave } = useLibraryTexts(library)
  const canEdit = role !== "Viewer"
  // An Owner also passes `canEdit`, which is why the entry for deleting can sit inside the menu
  // for editors.
  const isOwner = role === "Owner"
  // A name made of spaces counts as missing: trimmed it is empty, and the field shows the error
  // while the typed text stays in it.
  return (
    <PageLayout.Header icon={IconBook}>
      {canEdit ? (
        <PageLayout.Header.Title
          editable
          label={t("library.name")}
          maxLength={200}
          value={texts.name}
          onValueChange={(name) => edit({ name })}
          onBlur={leave}
          error={texts.name.trim() === "" ? t("library.name_missing") : undefined}
        />
      ) : (
        <PageLayout.Header.Title>{name}</PageLayout.Header.Title>
      )}
      {canEdit ? (
        <PageLayout.Header.Description
          editable
          label={t("library.description")}
          placeholder={t("library.no_description")}
          maxLength={2000}
          value={texts.description}
          onValueChange={(description) => edit({ description })}
          onBlur={leave}
        />
      ) : (
        <PageLayout.Header.Description>{description ?? ""}</PageLayout.Header.Description>
      )}
      <PageLayout.Header.ContextTag
        title={t("library.access")}
        value={t(`libraryList.access.${getLibraryAccess(library)}`)}
      />
      {owner !== "" && <PageLayout.Header.ContextTag title={t("library.owner")} value={owner} />}
      {project && (
        <PageLayout.Header.ContextTag title={t("library.project")} value={project.name} />
      )}
      {isOwner && !project && (
        <PageLayout.Header.SecondaryAction icon={IconShare} onClick={onShare}>
          {t("libraryShare.button")}
        </PageLayout.Header.SecondaryAction>
      )}
      {canEdit && (
        <PageLayout.Header.MainActions>
          <SivoButton icon={IconPlus} onClick={onAddFiles}>
            {t("library.add_files")}
          </SivoButton>
        </PageLayout.Header.MainActions>
      )}
      {canEdit && (
        <PageLayout.Header.MenuActions>
          <PageLayout.Header.MenuAction icon={IconGlobe} onSelect={onAddWebpages}>
            {t("library.add_webpages")}
          </PageLayout.Header.MenuAction>
          {isOwner && (
            <PageLayout.Header.MenuAction icon={IconTrash} isDestructive onSelect={onDelete}>
              {t("library.delete")}
            </PageLayout.Header.MenuAction>
          )}
        </PageLayout.Header.MenuActions>
      )}
    </PageLayout.Header>
  )
}

/**
 * A component of its own, so that the hook for the share data runs only once the dialog is opened.
 * The parent mounts it to open and removes it to close, hence the constant `open`: a change to
 * false calls `onClose`, a change to true does nothing.
 */
const LibraryShareDialog = ({
  id,
  onClose
}: {
  readonly id: string
  readonly onClose: () => void
}) => (
  <ShareDiscoveryDialog
    open
    onOpenChange={(isOpen) => isOpen || onClose()}
    context={useLibraryShareData(id)}
  />
)
