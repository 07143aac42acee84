/*
 * Shows the dictations in a searchable dialog and copies the chosen one. Each row has its id as
 * value and its preview as sole keyword, and matchText looks at the keyword alone. It answers 1 or
 * 0, ignoring case and outer spaces: " CHEE " finds "Buy cheese", while a word after the 300th
 * character is not found. An empty search matches each row.
 */
import {
  SivoCommand,
  SivoCommandEmpty,
  SivoCommandGroup,
  SivoCommandInput,
  SivoCommandItem,
  SivoCommandList,
  SivoDialog,
  SivoDialogContent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { DictationHistory } from "./useDictationHistory.ts"

/** In characters. A row shows no more of it, and the search finds what one can see. */
const maxPreviewLength = 300

interface RecentDictationsProps {
  readonly history: DictationHistory
  /**
   * The parent owns this state; the dialog just reports changes through onOpenChange.
   */
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
}

/** Has the person choose the text that is copied. */
export function RecentDictations({ history, isOpen, onOpenChange }: RecentDictationsProps) {
  const t = useTranslations("General.command_k.dictations")
  // Copying takes the id, so cutting the preview does not cut what is asked for.
  const { transcripts, copy } = history
  return (
    <SivoDialog open={isOpen} onOpenChange={onOpenChange}>
      <SivoDialogContent size="palette" aria-label={t("label")} aria-describedby={undefined}>
        <SivoCommand size="lg" label={t("label")} loop filter={matchText}>
          <SivoCommandInput placeholder={t("placeholder")} />
          <SivoCommandList>
            <SivoCommandGroup>
              {transcripts.map(({ id, text }) => (
                <SivoCommandItem
                  key={id}
                  value={id}
                  className="py-1.5"
                  keywords={[text.slice(0, maxPreviewLength)]}
                  onSelect={() => {
                    // The dialog closes without waiting for the copy, whose outcome comes as a
                    // toast.
                    onOpenChange(false)
                    copy(id)
                  }}
                >
                  <span dir="auto" className="line-clamp-2 wrap-anywhere">
                    {text.slice(0, maxPreviewLength)}
                  </span>
                </SivoCommandItem>
              ))}
            </SivoCommandGroup>
            <SivoCommandEmpty>{t("nothing")}</SivoCommandEmpty>
          </SivoCommandList>
        </SivoCommand>
      </SivoDialogContent>
    </SivoDialog>
  )
}

/** The value is an id, which nobody searches for. */
const matchText = (_: string, search: string, [text = ""]: readonly string[] = []): number =>
  Number(text.toLocaleLowerCase().includes(search.trim().toLocaleLowerCase()))
