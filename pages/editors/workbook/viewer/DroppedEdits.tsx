/*
 * Shows a warning with the lost edits as plain text, a button to copy them and one to close. It
 * keeps no open or closed state: the parent draws it while there is text, and closing has to empty
 * that text.
 */
import {
  copyTextToClipboard,
  IconCheck,
  IconCopy,
  SivoAlert,
  SivoButton,
  useCopied
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface DroppedEditsProps {
  /** A line for each cell. */
  readonly edits: string
  /**
   * Has to make the parent stop drawing this, as nothing here hides it.
   */
  readonly onClose: () => void
}

/** Edits that nobody could save, to copy. */
export function DroppedEdits({ edits, onClose }: DroppedEditsProps) {
  const t = useTranslations("Spreadsheet.dropped")
  // Takes the outcome of the copying, so the check mark depends on what the clipboard call reports
  // and not on the click.
  const [isCopied, setCopied] = useCopied()
  return (
    <SivoAlert status="warning" title={t("title")} className="m-2">
      <p>{t("description")}</p>
      <pre className="my-2 max-h-32 overflow-auto text-ui-xs select-text">{edits}</pre>
      <div className="flex gap-2">
        <SivoButton
          variant="secondary"
          size="sm"
          icon={isCopied ? IconCheck : IconCopy}
          onClick={async () => setCopied(await copyTextToClipboard(edits))}
        >
          {t("copy")}
        </SivoButton>
        <SivoButton variant="ghost" size="sm" onClick={onClose}>
          {t("close")}
        </SivoButton>
      </div>
    </SivoAlert>
  )
}
