/*
 * Draws the row of tools for an open document: the version switch, opening it in an app, copying,
 * sharing, downloading and the quick actions. What was typed last may still sit in the editor, so
 * takeEdits moves it into the draft, and the draft's flush then saves it. Sharing and the quick
 * actions go on once both steps have worked. A download and the opening in an app are given a copy
 * of the record with the current text instead.
 */
import type { RefObject } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  copyTextToClipboard,
  IconCheck,
  IconCopy,
  IconDownload,
  IconShare,
  toast,
  useCopied,
  useSivoStableCallback,
  type IconComponent
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import {
  getExportTypes,
  useExportCanva,
  type ExportItem
} from "../../documents/canvas-export/index.ts"
import {
  CanvaDownloadMenu,
  CanvaToolbar,
  toToolbarItemConfig,
  type CanvaToolbarOption,
  type DynamicToolbarIcon
} from "../../documents/canvas-frame/index.ts"
import { getCanvaContent } from "../../documents/canvas-records/index.ts"
import { printText } from "../../parts/printed-text/index.ts"
import type { TextDraft } from "../../service/text-drafts/index.ts"
import {
  copyMarkdownToClipboard,
  copyTableToClipboard,
  QuickActions,
  type MarkdownCopies,
  type TableCopies
} from "../open-canvas/index.ts"
import { getDraftVersion } from "./drafts/canvaDrafts.ts"
import { applyEditedText, readEditedText } from "./drafts/editedText.ts"
import { OpenInAppButton } from "./open-in-app/OpenInAppButton.tsx"
import { OpenInAppNotice } from "./open-in-app/OpenInAppNotice.tsx"
import { useOpenInApp } from "./open-in-app/useOpenInApp.ts"
import { useSharing } from "./sharing/useSharing.tsx"
import { VersionSwitch } from "./versions/VersionSwitch.tsx"

/**
 * The toolbar calls dynamic with the state of the action, so one option can show a check mark
 * after a success and its own icon otherwise.
 */
const showSuccessOf = (icon: IconComponent): DynamicToolbarIcon => ({
  dynamic: ({ hasSucceeded }) => (hasSucceeded ? IconCheck : icon)
})
const copyIcon = showSuccessOf(IconCopy)
const downloadIcon = showSuccessOf(IconDownload)

export interface CanvaToolsProps {
  readonly canva: CanvasRecord
  readonly versions: readonly CanvasRecord[] | undefined
  readonly draft: TextDraft | null
  /** Puts into the draft what the editor alone has. Tells whether it could. */
  readonly takeEdits: () => Promise<boolean>
  /** The person may ask for changes, and give the document to others. */
  readonly canAsk: boolean
  readonly markdownEditorRef: RefObject<MarkdownCopies | null>
  readonly tableEditorRef: RefObject<TableCopies | null>
}

/** Leads to other versions of a document, and gives it to other programs. */
export function CanvaTools({
  canva,
  versions,
  draft,
  takeEdits,
  canAsk,
  markdownEditorRef,
  tableEditorRef
}: CanvaToolsProps) {
  const t = useTranslations("Chat.canvas.panel")
  const says = useTranslations("Chat")
  const [hasBeenCopied, setCopied] = useCopied()
  const [hasBeenExported, setExported] = useCopied()
  // saveDraft flushes the draft but does not ask the editor for its last edits. That is enough
  // here, because download waits for readTyped, which calls takeEdits, before it starts the
  // export.
  const { exportCanva, isExporting } = useExportCanva(
    { chatId: canva.chatId, flushPendingSave: () => saveDraft(canva, draft) },
    printText
  )
  // Tries three sources in order: the Markdown editor, the table editor, then the plain text. On
  // the plain path the check mark waits for the clipboard; a refusal shows the toast and returns
  // before setCopied.
  const copy = useSivoStableCallback(async () => {
    // A Markdown document whose editor is not mounted has a null ref, and falls through to the
    // other two ways.
    const isFormatted = canva.type === "text/markdown" && markdownEditorRef.current !== null
    if (isFormatted) copyMarkdownToClipboard({ markdownEditorRef })
    else if (tableEditorRef.current) copyTableToClipboard({ tableEditorRef })
    else {
      // The draft wins over the record, as it may hold changes that are not saved yet. Without a
      // draft the text is read from the record.
      const text = draft?.getState().content ?? readEditedText(canva)
      if (!(await copyTextToClipboard(text))) {
        toast.error(t("copy_failed"))
        return
      }
    }
    setCopied(true)
  })
  // takeEdits has to come first: hasUnsaved knows just what the draft holds, so asking it earlier
  // could miss the last words typed. With no draft, or nothing unsaved, this is true without a
  // flush.
  const save = async (): Promise<boolean> =>
    (await takeEdits()) && (!draft?.hasUnsaved() || (await draft.flush()))
  // The callback answers null when all is saved, and otherwise the message that says why not.
  const sharing = useSharing(canva, draft, async () => ((await save()) ? null : t("share_unsaved")))
  // They stand there from the start: nothing moves once the document is whole.
  const isDraft = canva.version === 0
  // One format becomes a button in the toolbar, two or more become the download menu, and none
  // shows neither.
  const files = getExportItems(canva)
  // Unlike save, this goes on when the edits could not be taken, with the text that the draft or
  // the record has.
  const readTyped = async (): Promise<CanvasRecord> => {
    await takeEdits()
    const text = draft?.getState().content ?? readEditedText(canva)
    // The edited fields are spread last so that they replace the stored ones. The result is a new
    // object, and canva stays as it was.
    return { ...canva, ...applyEditedText(canva, text) }
  }
  const download = async (item: ExportItem) =>
    setExported(await exportCanva(await readTyped(), item))
  const opening = useOpenInApp(canva, { readCanva: readTyped })
  const options: CanvaToolbarOption[] = [
    ...(canva.type === "react" || canva.type === "spreadsheet"
      ? []
      : [
          {
            id: "copy",
            icon: copyIcon,
            label: t("copy"),
            isDisabled: isDraft,
            onSelect: () => void copy()
          }
        ]),
    ...(canAsk
      ? [
          {
            id: "share",
            icon: IconShare,
            label: t("share"),
            isDisabled: isDraft || sharing.isSaving,
            onSelect: () => void sharing.share()
          }
        ]
      : []),
    ...(files.length === 1 ? files : []).map((item) => ({
      id: "export",
      icon: downloadIcon,
      label: t("download", { format: item.label }),
      isDisabled: isDraft || isExporting,
      onSelect: () => void download(item)
    }))
  ]
  return (
    <div className="flex flex-col gap-2">
      <div className="flex min-h-8 items-center gap-1">
        <VersionSwitch canva={canva} versions={versions} />
        {opening && (
          <div className="flex min-w-0 flex-1 justify-end">
            <OpenInAppButton {...opening} />
          </div>
        )}
        <CanvaToolbar
          label={t("tools")}
          className={opening ? "flex-none" : undefined}
          items={options.map((option) =>
            toToolbarItemConfig(option, { hasBeenCopied, hasBeenExported })
          )}
        />
        {files.length > 1 && (
          <CanvaDownloadMenu
            files={files}
            isDisabled={isDraft || isExporting}
            hasSucceeded={hasBeenExported}
            onDownload={(item) => void download(item)}
          />
        )}
        {canAsk && (
          <QuickActions
            canva={canva}
            save={async () => ((await save()) ? null : says("canvas.presentation.save_blocked"))}
          />
        )}
      </div>
      {opening && <OpenInAppNotice {...opening} />}
      {sharing.dialog}
    </div>
  )
}

/** Code in a language that nobody knows is still a text. */
function getExportItems(canva: CanvasRecord) {
  const { language } = getCanvaContent(canva)
  // A missing language counts as txt. A language without export types gives an empty list, and for
  // code the lookup is then repeated with txt. Other types may stay empty.
  const items = getExportTypes({ canvaType: canva.type, language: language ?? "txt" })
  return items.length > 0 || canva.type !== "code"
    ? items
    : getExportTypes({ canvaType: "code", language: "txt" })
}

/**
 * Tells the export what became of the draft: unchanged without a draft or unsaved text, failed
 * when the flush did not work, saved with the version to export.
 */
async function saveDraft(canva: CanvasRecord, draft: TextDraft | null) {
  if (!draft?.hasUnsaved()) return { status: "unchanged" } as const
  if (!(await draft.flush())) return { status: "failed" } as const
  // Has to be read after the flush, because saving a first correction can create a version. If
  // version 1 was corrected and saved as 2, the export must name 2.
  const version = getDraftVersion(draft) ?? canva.version
  return { status: "saved", canvas: { id: canva.id, version } } as const
}
