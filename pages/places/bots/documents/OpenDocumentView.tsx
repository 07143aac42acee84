import {
  useEffect,
  useMemo,
  useRef,
  useState,
  useSyncExternalStore,
  type ReactNode,
  type RefObject
} from "react"
import {
  copyTextToClipboard,
  IconArrowLeft,
  IconCheck,
  IconCopy,
  IconDownload,
  SivoAlert,
  SivoButton,
  useCopied
} from "../../../base/design-system/index.ts"
import { bytesToBase64 } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  DocumentGone,
  editabilityOf,
  isHeld,
  newVersionActionOf,
  openBotDraft,
  showBotDraft,
  toDate,
  toDocumentChange,
  toEditableSource,
  toFileNameParts,
  useMarkDocumentSeen,
  useOpenDocument,
  type DocumentDrops,
  type ListedDocument,
  type OpenDocument
} from "../../../bots/documents/index.ts"
import { useDadiVudClient } from "../../../bots/procedures/index.ts"
import type { MarkdownEditorProps } from "../../../editors/markdown-editor/index.ts"
import { ChangedElsewhereAlert, SaveStatus } from "../../../parts/saving/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type { SavedText, TextDraft } from "../../../service/text-drafts/index.ts"
import { DocumentBody } from "./DocumentBody.tsx"
import { DocumentsSkeleton } from "./DocumentsSkeleton.tsx"

export interface OpenDocumentViewProps {
  readonly botId: string
  readonly path: string
  /** As the list has it now. */
  readonly listed: ListedDocument
  readonly drops: DocumentDrops
  /** Null where it stands alone. */
  readonly onBack: (() => void) | null
  readonly onOpenDocument: (path: string) => void
  readonly renderBubbleMenu?: MarkdownEditorProps["renderBubbleMenu"]
}

/** One document of a bot: read it, correct it, take it along. */
export function OpenDocumentView(props: OpenDocumentViewProps) {
  const t = useTranslations("Bots.open_document")
  const { path, onBack } = props
  const document = useOpenDocument(path)
  switch (document.kind) {
    case "loading":
      return <DocumentsSkeleton />
    case "failed":
      return (
        <Note text={t("failed")}>
          <SivoButton variant="secondary" isLoading={document.isRetrying} onClick={document.reload}>
            {t("retry")}
          </SivoButton>
        </Note>
      )
    case "missing":
      return (
        <Note text={t("gone")}>
          {onBack && (
            <SivoButton variant="secondary" onClick={onBack}>
              {t("back")}
            </SivoButton>
          )}
        </Note>
      )
    case "ready":
      return <ReadyDocument key={path} {...props} document={document} />
  }
}

const Note = ({ text, children }: { readonly text: string; readonly children: ReactNode }) => (
  <div role="alert" className="m-auto grid justify-items-center gap-3 p-6 text-ui-sm">
    {text}
    {children}
  </div>
)

interface ReadyDocumentProps extends OpenDocumentViewProps {
  readonly document: Extract<OpenDocument, { readonly kind: "ready" }>
}

function ReadyDocument({
  botId,
  path,
  document,
  listed,
  drops,
  onBack,
  onOpenDocument,
  renderBubbleMenu
}: ReadyDocumentProps) {
  const t = useTranslations("Bots.open_document")
  const { body, version, reload } = document
  const place = useRef<HTMLDivElement>(null)
  const { fileName } = toFileNameParts(path)
  const markSeen = useMarkDocumentSeen(botId)
  useEffect(() => markSeen(path, version), [markSeen, path, version])
  const draft = useDraft(path, document)
  const state = useSyncExternalStore(draft?.subscribe ?? never, draft?.getState ?? nothing)
  const [isEditing, setIsEditing] = useState(false)
  const isWritten = isEditing || draft?.hasUnsaved() === true
  const isNewer = useNewVersion({ path, document, listed, isWritten, place })
  const editability = useMemo(
    () =>
      body.kind === "markdown"
        ? editabilityOf(toEditableSource(body.text), { strict: false })
        : null,
    [body]
  )
  const isGone = state?.error instanceof DocumentGone
  const { documents } = useDadiVudClient()
  const makeAnew = async (written: TextDraft): Promise<void> => {
    const { content } = written.getState()
    const contentBase64 = bytesToBase64(new TextEncoder().encode(content))
    // What lies there then has the text that is to be saved, and so it is.
    await documents.upload.mutate({ path, contentBase64, markForYou: false }).catch(() => {})
    await written.flush()
  }
  const finish = async (): Promise<void> => {
    // Reading goes on once the service has all of it.
    if (await draft?.flush()) setIsEditing(false)
  }
  return (
    <div className="flex size-full flex-col bg-default">
      <header className="flex min-h-10 shrink-0 items-center gap-1 border-b border-default px-2 text-ui-sm">
        {onBack && (
          <SivoButton
            variant="ghost"
            size="sm"
            mode="icon-only"
            icon={IconArrowLeft}
            aria-label={t("back")}
            onClick={onBack}
          />
        )}
        <bdi title={path} className="min-w-0 flex-1 truncate px-1 font-medium">
          {fileName}
        </bdi>
        {state && draft && <SaveStatus {...state} onRetry={() => void draft.flush()} />}
        {editability?.kind === "editable" && (
          <SivoButton
            variant={isEditing ? "primary" : "secondary"}
            size="sm"
            onClick={() => (isEditing ? void finish() : setIsEditing(true))}
          >
            {t(isEditing ? "done" : "edit")}
          </SivoButton>
        )}
        {"text" in body && (
          <CopyContentButton
            text={state?.content ?? body.text}
            label={t(body.kind === "html" ? "copy_html" : "copy_content")}
          />
        )}
        {body.kind !== "too_large" && body.kind !== "plugin_view" && (
          <SivoButton
            variant="ghost"
            size="sm"
            mode="icon-only"
            icon={IconDownload}
            aria-label={t("download")}
            title={t("download")}
            onClick={() => void drops.download(path)}
          />
        )}
      </header>
      {editability?.kind === "not_editable" && (
        <p className="px-4 py-1.5 text-ui-xs text-subtle">
          {t(`not_editable.${editability.reason}`)}
        </p>
      )}
      {state?.other && draft && (
        <ChangedElsewhereAlert className="m-2" onChoose={(whose) => draft.choose(whose)} />
      )}
      {isGone && draft && (
        <SivoAlert status="warning" title={t("deleted_meanwhile")} className="m-2">
          <SivoAlert.PrimaryAction onClick={() => void makeAnew(draft)}>
            {t("make_anew")}
          </SivoAlert.PrimaryAction>
        </SivoAlert>
      )}
      {isNewer && (
        <SivoAlert status="info" title={t("newer")} className="m-2">
          <SivoAlert.PrimaryAction onClick={reload}>{t("show_newer")}</SivoAlert.PrimaryAction>
        </SivoAlert>
      )}
      <div ref={place} className="flex min-h-0 flex-1 flex-col">
        <DocumentBody
          path={path}
          body={body}
          version={version}
          onOpenDocument={onOpenDocument}
          editing={{
            content: state?.content ?? ("text" in body ? body.text : ""),
            isReadOnly: !isEditing,
            onMarkdownChange: (text) => draft?.change(text),
            onSave: () => void draft?.flush(),
            renderBubbleMenu
          }}
        />
      </div>
    </div>
  )
}

interface CopyContentButtonProps {
  readonly text: string
  readonly label: string
}

/** Copies the source as it is stored. */
function CopyContentButton({ text, label }: CopyContentButtonProps) {
  const [isCopied, setCopied] = useCopied()
  return (
    <SivoButton
      variant="ghost"
      size="sm"
      mode="icon-only"
      icon={isCopied ? IconCheck : IconCopy}
      aria-label={label}
      title={label}
      onClick={async () => setCopied(await copyTextToClipboard(text))}
    />
  )
}

interface NewVersionOptions {
  readonly path: string
  readonly document: ReadyDocumentProps["document"]
  readonly listed: ListedDocument
  /** Its user writes there. What they meet is told by the draft. */
  readonly isWritten: boolean
  readonly place: RefObject<HTMLElement | null>
}

/** Shows another version as soon as there is one. Whether it waits for its reader to ask. */
function useNewVersion({ path, document, listed, isWritten, place }: NewVersionOptions): boolean {
  const { body, version, reload } = document
  const isChanged = toDocumentChange(listed, version) === "changed"
  const [offered, setOffered] = useState<string | null>(null)
  const newest = listed.kind === "listed" ? listed.version : null
  useEffect(() => {
    if (!isChanged) return undefined
    const held = isWritten || isHeld(path, place.current)
    if (newVersionActionOf(body.kind, held) === "reload") {
      reload()
      return undefined
    }
    const timer = setTimeout(() => setOffered(newest))
    return () => clearTimeout(timer)
  }, [isChanged, newest, path, body.kind, isWritten, place, reload])
  return isChanged && !isWritten && offered === newest
}

const never = () => () => {}
const nothing = () => null

function useDraft(path: string, document: ReadyDocumentProps["document"]): TextDraft | null {
  const { documents } = useDadiVudClient()
  const { session } = useAuthenticatedSession()
  const { body, version, updatedAt, reload } = document
  const text = body.kind === "markdown" ? body.text : null
  const saved = useMemo(
    (): SavedText | null =>
      text === null ? null : { content: text, versionId: version, updatedAt: toDate(updatedAt) },
    [text, version, updatedAt]
  )
  const [draft] = useState(
    () =>
      saved &&
      openBotDraft(session, path, saved, {
        save: (content, base) => documents.save.mutate({ path, text: content, base }),
        async read() {
          const answer = await documents.read.query({ path })
          if (answer.kind === "missing" || answer.body.kind !== "markdown") throw new DocumentGone()
          return {
            content: answer.body.text,
            versionId: answer.version,
            updatedAt: toDate(answer.updatedAt)
          }
        },
        onSaved: reload
      })
  )
  useEffect(() => (draft ? showBotDraft(draft) : undefined), [draft])
  useEffect(() => {
    if (saved) draft?.takeIn(saved)
  }, [draft, saved])
  return draft
}
