/*
 * Shows the current page in a text field and jumps on submit. The typed text is a draft apart from
 * pageNumber, so typing moves nothing until the form is sent, and leaving the field drops the
 * draft.
 */
import { SivoTypographySpan, useSivoResetState } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface PdfPageFieldProps {
  readonly pageNumber: number
  readonly pageCount: number
  readonly onGoTo: (pageNumber: number) => void
}

/** Tells the page that is read, and goes to another one. */
export function PdfPageField({ pageNumber, pageCount, onGoTo }: PdfPageFieldProps) {
  const t = useTranslations("Previews")
  const [text, setText] = useSivoResetState(String(pageNumber), [pageNumber])
  return (
    <form
      className="flex items-center gap-1 ps-2 text-ui-sm tabular-nums"
      onSubmit={(event) => {
        event.preventDefault()
        // With 60 pages, 75 becomes 60 and -3 becomes 1. Letters and 0 are both falsy after
        // parsing and keep the current page.
        const wanted = Math.min(Math.max(Number.parseInt(text, 10) || pageNumber, 1), pageCount)
        // Needed when the page stays the same: 75 typed on page 60 would otherwise remain in the
        // field.
        setText(String(wanted))
        onGoTo(wanted)
      }}
    >
      <input
        aria-label={t("page")}
        inputMode="numeric"
        value={text}
        onChange={({ target }) => setText(target.value)}
        onBlur={() => setText(String(pageNumber))}
        className="w-10 rounded-xs bg-muted px-1 text-end"
      />
      <SivoTypographySpan variant="muted">
        {t("page_count", { count: pageCount })}
      </SivoTypographySpan>
    </form>
  )
}
