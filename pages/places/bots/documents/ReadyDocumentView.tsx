/*
 * Shows one loaded document under a header with its actions, and switches between reading and
 * editing it. The text comes from the draft if there is one and otherwise from the loaded body.
 * Edits, saving and the choice between two texts go to the draft, and its state in turn decides
 * about the save status and the alerts for conflicts and deletion. A newer version is noticed
 * apart from that, by useNewVersion, and fetched with reload.
 */
import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"
import type { BotDocumentBody } from "#shared/records/bots/documentBodies.ts"
import {
  IconArrowLeft,
  IconDownload,
  SivoAlert,
  SivoButton,
  SivoCopyButton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  DocumentGone,
  editabilityOf,
  toEditableSource,
  toFileNameParts,
  useMarkDocumentSeen
} from "../../../bots/documents/index.ts"
import {
  ChangedElsewhereAlert,
  ChooseTextButtons,
  SaveStatus
} from "../../../parts/saving/index.ts"
import { useHasUnsaved } from "../../../service/text-drafts/index.ts"
import { DocumentBody } from "./DocumentBody.tsx"
import { KeptLine } from "./KeptLine.tsx"
import type { OpenDocumentViewProps } from "./OpenDocumentView.tsx"
import { useDocumentDraft, type ReadyDocument } from "./useDocumentDraft.ts"
import { useIsBeingWritten } from "./useIsBeingWritten.ts"
import { useMakeAnew } from "./useMakeAnew.ts"
import { useNewVersion } from "./useNewVersion.ts"

interface ReadyDocumentViewProps extends OpenDocumentViewProps {
  readonly document: ReadyDocument
}

/** A document that is there, with what its user can do about it. */
export function ReadyDocumentView({
  botId,
  path,
  document,
  listed,
  isThere,
  drops,
  isVisible = true,
  onBack,
  onOpenDocument,
  renderBubbleMenu
}: ReadyDocumentViewProps) {
  const t = useTranslations("Bots.open_document")
  const { body, version, reload } = document
  // Encloses the body. KeptLine searches inside it for the box that scrolls, and useNewVersion
  // gets it too.
  const place = useRef<HTMLDivElement>(null)
  const { fileName } = toFileNameParts(path)
  const markSeen = useMarkDocumentSeen(botId)
  // A version that arrives in a hidden tab is marked only when isVisible turns true. In a visible
  // tab each new version is marked as it is shown.
  useEffect(() => {
    if (isVisible) markSeen(path, version)
  }, [isVisible, markSeen, path, version])
  // Can be absent, hence the optional calls below; the view then falls back on the loaded body.
  const draft = useDocumentDraft(path, document)
  // The hook has to run in each render, so without a draft it gets functions that do nothing. They
  // are defined outside the component because a new subscribe function in each render would
  // subscribe anew. The draft's own functions are passed unbound and must work without their
  // object.
  const state = useSyncExternalStore(draft?.subscribe ?? hearNothing, draft?.getState ?? nothing)
  // OpenDocumentView keys this component by body kind and path, so another document starts in
  // reading, while a new version of the same kind leaves editing on.
  const [isEditing, setIsEditing] = useState(false)
  const [showsTheirs, setShowsTheirs] = useState(false)
  // The competing text. While it isn't null its user has to choose between the two.
  const other = state?.other ?? null
  // Whoever compares goes on with the newest text, until they have chosen.
  if (other === null && showsTheirs) setShowsTheirs(false)
  const hasUnsaved = useHasUnsaved(draft)
  const hasChoice = other !== null
  const isNewer = useNewVersion({
    path,
    document,
    listed,
    isEditing,
    hasUnsaved,
    hasChoice,
    place
  })
  // Not each kind of body has a text; the empty string keeps the code below free of that case.
  const storedText = "text" in body ? body.text : ""
  // Only a missing draft falls back on the stored text. A draft that its user has emptied is an
  // empty string and stays empty.
  const text = state?.content ?? storedText
  // The hook comes first in the condition so that it runs in each render. Behind isEditing or
  // hasUnsaved it would be skipped at times, which React doesn't allow.
  const isBeingWritten =
    useIsBeingWritten(storedText, state?.content ?? null) && !isEditing && !hasUnsaved
  // Judges the loaded text and not the draft, so the answer doesn't change while somebody types.
  // For other kinds than markdown it is null, which gives neither an Edit button nor a reason
  // against editing.
  const editability = useMemo(
    () =>
      body.kind === "markdown"
        ? editabilityOf(toEditableSource(body.text), { strict: false })
        : null,
    [body]
  )
  const makeAnew = useMakeAnew(path)
  // If the draft could not be flushed, editing stays on and the text remains open to its user.
  const finish = async (): Promise<void> => {
    // Reading goes on once the service has all of it.
    if (await draft?.flush()) setIsEditing(false)
  }
  // The text given to KeptLine ends in isBeingWritten as "true" or "false", so the start and end
  // of writing count as a change even where the words are the same. While editing it is null, and
  // the scroll position is left alone.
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
        {isBeingWritten && <span className="text-ui-xs text-subtle">{t("being_written")}</span>}
        {state && draft && <SaveStatus {...state} onRetry={() => void draft.flush()} />}
        {/* Whoever writes may make something of it that is only read later on. */}
        {(isEditing || editability?.kind === "editable") && (
          <SivoButton
            variant={isEditing ? "primary" : "secondary"}
            size="sm"
            onClick={() => (isEditing ? void finish() : setIsEditing(true))}
          >
            {t(isEditing ? "done" : "edit")}
          </SivoButton>
        )}
        <CopyContentButton body={body.kind === "markdown" ? { ...body, text } : body} />
        {body.kind !== "too_large" && body.kind !== "plugin_view" && (
          <SivoButton
            variant="ghost"
            size="sm"
            mode="icon-only"
            icon={IconDownload}
            aria-label={t("download")}
            onClick={() => void drops.download(path)}
          />
        )}
      </header>
      {!isEditing && editability?.kind === "not_editable" && (
        <p className="px-6 py-1.5 text-ui-xs text-subtle">
          {t(`not_editable.${editability.reason}`)}
        </p>
      )}
      {other && draft && !showsTheirs && (
        <ChangedElsewhereAlert
          className="m-2"
          onCompare={() => setShowsTheirs(true)}
          onChoose={draft.choose}
        />
      )}
      {other && draft && showsTheirs && (
        <div className="flex flex-wrap items-center gap-2 border-b border-default px-4 py-2 text-ui-sm">
          <p className="min-w-40 flex-1">{t("own_difference")}</p>
          <ChooseTextButtons onChoose={draft.choose} />
        </div>
      )}
      {state?.error instanceof DocumentGone && draft && (
        <SivoAlert status="warning" title={t("deleted_meanwhile")} className="m-2">
          <SivoAlert.PrimaryAction onClick={() => void makeAnew(text).then(draft.flush)}>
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
        <KeptLine place={place} text={isEditing ? null : `${text}${isBeingWritten}`}>
          <DocumentBody
            path={path}
            body={body}
            version={version}
            isBeingWritten={isBeingWritten}
            isThere={isThere}
            onOpenDocument={onOpenDocument}
            onClose={() => onBack?.()}
            editing={{
              content: text,
              comparedContent: other && showsTheirs ? other.content : null,
              isReadOnly: !isEditing,
              onMarkdownChange: draft?.change,
              // Saves without leaving the editing, unlike finish.
              onSave: () => void draft?.flush(),
              renderBubbleMenu
            }}
          />
        </KeptLine>
      </div>
    </div>
  )
}

/**
 * As the snapshot of an absent draft, null lets each state?. below take its fallback.
 */
const nothing = () => null

/** Copies the source as it is stored. */
function CopyContentButton({ body }: { readonly body: BotDocumentBody }) {
  const t = useTranslations("Bots.open_document")
  // Comes after the hook, which has to run in each render. For markdown the caller has put the
  // shown text into the body, so a draft is copied as it stands on the screen.
  if (!("text" in body)) return null
  const label = t(body.kind === "html" ? "copy_html" : "copy_content")
  return (
    <SivoCopyButton
      text={body.text}
      variant="ghost-muted"
      size="sm"
      aria-label={label}
      tooltip={label}
      tooltipPosition="bottom"
    />
  )
}
