/*
 * Shows one document under a toolbar, in one of four views: the editor, a comparison with a text
 * changed elsewhere, the differences of a version picked from the history, or the text to read.
 * Local state picks the view and is tested in that order, so a handler that opens a later view has
 * to switch off the earlier ones. The draft from useKnowledgeDraft supplies the typed text, the
 * save status and the other text, if there is one. The toolbar is built once and stands above both
 * the editor and the remaining views.
 */
import { useRef, useState } from "react"
import type { KnowledgeDocument, KnowledgeVersion } from "#shared/service/knowledgeBase.ts"
import {
  IconDots,
  IconMagnifier,
  IconPencil,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  ChangedElsewhereAlert,
  ChooseTextButtons,
  SaveStatus
} from "../../../parts/saving/index.ts"
import { useHasUnsaved } from "../../../service/text-drafts/index.ts"
import {
  CommentedKnowledgeText,
  resolveKnowledgeLink,
  type KnowledgeBreadcrumbHandle
} from "../../../talk/knowledge/index.ts"
import { FolderContents } from "../reader/FolderContents.tsx"
import { KnowledgeFileDownloadMenuItem } from "../reader/KnowledgeFileDownloadMenuItem.tsx"
import { ReaderBreadcrumb } from "../reader/ReaderBreadcrumb.tsx"
import { useOpenKnowledgeLink } from "../reader/useOpenKnowledgeLink.ts"
import { KnowledgeDismissibleInstructionAlert } from "../surface/KnowledgeInstructionAlert.tsx"
import {
  KnowledgeDocumentStateMessage,
  KnowledgeSurfaceContent,
  KnowledgeSurfaceToolbar
} from "../surface/KnowledgeSurface.tsx"
import { DifferenceView } from "../versions/DifferenceView.tsx"
import { KnowledgeVersionDiffView } from "../versions/KnowledgeVersionDiffView.tsx"
import { KnowledgeVersionHistoryMenu } from "../versions/KnowledgeVersionHistoryMenu.tsx"
import { ChatAboutTopicMenuItem } from "./ChatAboutTopicMenuItem.tsx"
import { KnowledgeDocumentEditor } from "./KnowledgeDocumentEditor.tsx"
import { TextWithContents } from "./TextWithContents.tsx"
import { useCommentForNextChat } from "./useCommentForNextChat.ts"
import { useKnowledgeDraft } from "./useKnowledgeDraft.ts"

export interface KnowledgeDocumentPageProps {
  /**
   * Feeds the draft and is also the text on show while nothing is unsaved. The draft is taken at
   * the first render, so a document at another path needs a fresh mount of the page.
   */
  readonly document: KnowledgeDocument
  /** Others stand below it. */
  readonly isFolder: boolean
}

/** One document: to be read, mended, and compared with what it was. */
export function KnowledgeDocumentPage({ document, isFolder }: KnowledgeDocumentPageProps) {
  const t = useTranslations("Knowledge.reader")
  const { draft, state } = useKnowledgeDraft(document)
  // Lets the find button in the toolbar open the menu that belongs to the breadcrumb. It is null
  // until the breadcrumb has mounted, hence the optional call.
  const breadcrumb = useRef<KnowledgeBreadcrumbHandle>(null)
  const [isEditing, setIsEditing] = useState(false)
  // Stays null unless a version was picked from the history. It shows through only when neither
  // the editor nor the comparison is on.
  const [version, setVersion] = useState<KnowledgeVersion | null>(null)
  /** The version that the user compares with the own text. */
  const [comparedId, setComparedId] = useState<string | null>(null)
  const { presentation, routePath, target, readOnly, managedBy, downloadUrl } = document
  const { other } = state
  // Holds the id rather than a flag, so a comparison is tied to the version it was opened for. If
  // it was opened for "a" and other becomes "b", this turns false and the alert comes back. It
  // also ends by itself once other is null.
  const isComparing = other !== null && other.versionId === comparedId
  const hasUnsaved = useHasUnsaved(draft)
  // With unsaved typing the reader sees the draft's text, so leaving the editor before a save has
  // finished does not show the older one.
  const content = hasUnsaved ? state.content : document.content
  const openLink = useOpenKnowledgeLink()
  const addComment = useCommentForNextChat()
  const compare = (): void => {
    // The editor is returned before the comparison is looked at, so it has to be closed first. The
    // picked version needs no reset here: the alert that calls this is shown only while version is
    // null.
    setIsEditing(false)
    setComparedId(other?.versionId ?? null)
  }
  // Null without another text, false while comparing, otherwise the alert. The reading view falls
  // back with ??, which replaces null but not false; that is enough, because the comparison takes
  // the place of that view whenever this is false.
  const alert = other && !isComparing && (
    <ChangedElsewhereAlert onCompare={compare} onChoose={draft.choose} />
  )
  const toolbar = (
    <KnowledgeSurfaceToolbar
      breadcrumbs={
        <ReaderBreadcrumb
          ref={breadcrumb}
          breadcrumbs={presentation.breadcrumbs}
          current={{ label: presentation.title, path: routePath }}
        />
      }
      actions={
        <>
          <SaveStatus {...state} onRetry={() => void draft.flush()} />
          {!readOnly && (
            <SivoButton
              variant={isEditing ? "primary" : "secondary"}
              size="sm"
              {...(!isEditing && { icon: IconPencil })}
              onClick={() => {
                // Clears both other views in either direction, so that "done" leads back to the
                // text and not to an older comparison or version.
                setVersion(null)
                setComparedId(null)
                setIsEditing(!isEditing)
              }}
            >
              {isEditing ? t("done") : t("edit")}
            </SivoButton>
          )}
          <SivoButton
            variant="ghost"
            size="sm"
            mode="icon-only"
            icon={IconMagnifier}
            aria-label={t("find")}
            onClick={() => breadcrumb.current?.openMenu(true)}
          />
          <KnowledgeVersionHistoryMenu
            document={document}
            onSelect={(selected) => {
              // It is compared with what the service has.
              void draft.flush()
              // Editing and comparing are both tested before version, so either one left on would
              // hide the version just picked. The flush above is not awaited, and the view changes
              // at once.
              setIsEditing(false)
              setComparedId(null)
              setVersion(selected)
            }}
          />
          <SivoDropdownMenu>
            <SivoDropdownMenuTrigger asChild>
              <SivoButton
                variant="ghost"
                size="sm"
                mode="icon-only"
                icon={IconDots}
                aria-label={t("more")}
              />
            </SivoDropdownMenuTrigger>
            <SivoDropdownMenuContent align="end">
              <ChatAboutTopicMenuItem document={document} isFolder={isFolder} />
              <KnowledgeFileDownloadMenuItem filePath={target.path} url={downloadUrl} />
            </SivoDropdownMenuContent>
          </SivoDropdownMenu>
        </>
      }
    />
  )
  // Returns early because the editor fills the height that is left, outside the compact content
  // area. The alert gets its own centred box here, as that area is not there to set its width.
  if (isEditing) {
    return (
      <>
        {toolbar}
        {alert && (
          <div className="mx-auto w-full max-w-[calc(var(--measure)+--spacing(20))] px-10 pt-4">
            {alert}
          </div>
        )}
        <div className="min-h-0 flex-1">
          <KnowledgeDocumentEditor
            draft={draft}
            state={state}
            label={presentation.title}
            onOpenLink={(href) => {
              // Links may be relative to this document, so they are resolved against its path. One
              // that resolves to nothing is ignored.
              const link = resolveKnowledgeLink(href, target.path)
              if (link) openLink(link)
            }}
          />
        </div>
      </>
    )
  }
  // The comparison wins over a picked version, and that over the plain text. The version's id
  // serves as key, so picking another version mounts a fresh diff view instead of reusing the
  // state of the last one.
  return (
    <>
      {toolbar}
      <KnowledgeSurfaceContent width="compact">
        {isComparing ? (
          <DifferenceView
            oldContent={other.content}
            newContent={state.content}
            path={target.path}
            title={t("own_difference")}
            actions={<ChooseTextButtons onChoose={draft.choose} />}
          />
        ) : version ? (
          <KnowledgeVersionDiffView
            key={version.id}
            document={document}
            version={version}
            onClose={() => setVersion(null)}
          />
        ) : (
          <div className="flex flex-col gap-6">
            {alert ?? <KnowledgeDismissibleInstructionAlert />}
            {managedBy !== null && (
              <KnowledgeDocumentStateMessage>
                {t("managed_by", { name: managedBy })}
              </KnowledgeDocumentStateMessage>
            )}
            {content.trim() === "" ? (
              <KnowledgeDocumentStateMessage>{t("empty")}</KnowledgeDocumentStateMessage>
            ) : (
              <TextWithContents>
                <CommentedKnowledgeText
                  content={content}
                  path={target.path}
                  hash={location.hash.slice(1)}
                  canComment={!readOnly}
                  onOpen={openLink}
                  onAdd={(comment) => void addComment(comment)}
                />
              </TextWithContents>
            )}
            {isFolder && <FolderContents path={routePath} />}
          </div>
        )}
      </KnowledgeSurfaceContent>
    </>
  )
}
