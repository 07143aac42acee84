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
import { copyMarkdownToClipboard, QuickActions, type MarkdownCopies } from "../open-canvas/index.ts"
import { getDraftVersion } from "./drafts/canvaDrafts.ts"
import { applyEditedText, readEditedText } from "./drafts/editedText.ts"
import { useSharing } from "./sharing/useSharing.tsx"
import { VersionSwitch } from "./versions/VersionSwitch.tsx"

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
}

/** Leads to other versions of a document, and gives it to other programs. */
export function CanvaTools({
  canva,
  versions,
  draft,
  takeEdits,
  canAsk,
  markdownEditorRef
}: CanvaToolsProps) {
  const t = useTranslations("Chat.canvas.panel")
  const [hasBeenCopied, setCopied] = useCopied()
  const [hasBeenExported, setExported] = useCopied()
  const { exportCanva, isExporting } = useExportCanva(
    { chatId: canva.chatId, flushPendingSave: () => saveDraft(canva, draft) },
    printText
  )
  const copy = useSivoStableCallback(async () => {
    const isFormatted = canva.type === "text/markdown" && markdownEditorRef.current !== null
    if (isFormatted) copyMarkdownToClipboard({ markdownEditorRef })
    else {
      const text = draft?.getState().content ?? readEditedText(canva)
      if (!(await copyTextToClipboard(text))) {
        toast.error(t("copy_failed"))
        return
      }
    }
    setCopied(true)
  })
  const sharing = useSharing(canva, draft, async () => {
    const isSaved = (await takeEdits()) && (!draft?.hasUnsaved() || (await draft.flush()))
    return isSaved ? null : t("share_unsaved")
  })
  // They stand there from the start: nothing moves once the document is whole.
  const isDraft = canva.version === 0
  const files = getExportItems(canva)
  const download = async (item: ExportItem) => {
    await takeEdits()
    const text = draft?.getState().content ?? readEditedText(canva)
    const typed = { ...canva, ...applyEditedText(canva, text) }
    setExported(await exportCanva(typed, item))
  }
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
            isDisabled: isDraft,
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
    <div className="flex min-h-8 items-center gap-1">
      <VersionSwitch canva={canva} versions={versions} />
      <CanvaToolbar
        label={t("tools")}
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
      {canAsk && <QuickActions canva={canva} />}
      {sharing.dialog}
    </div>
  )
}

/** Code in a language that nobody knows is still a text. */
function getExportItems(canva: CanvasRecord) {
  const { language } = getCanvaContent(canva)
  const items = getExportTypes({ canvaType: canva.type, language: language ?? "txt" })
  return items.length > 0 || canva.type !== "code"
    ? items
    : getExportTypes({ canvaType: "code", language: "txt" })
}

async function saveDraft(canva: CanvasRecord, draft: TextDraft | null) {
  if (!draft?.hasUnsaved()) return { status: "unchanged" } as const
  if (!(await draft.flush())) return { status: "failed" } as const
  const version = getDraftVersion(draft) ?? canva.version
  return { status: "saved", canvas: { id: canva.id, version } } as const
}
