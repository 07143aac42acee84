/*
 * Parses the text with a delimiter chosen from the path and the text, and gives the result to the
 * table and to the bar below it. Parsing happens while rendering, so there is no loader, and
 * `onOpened` gets the parsed table from an effect after the first drawing.
 */
import { useEffect, useMemo } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PreviewMessage } from "../kit/PreviewMessage.tsx"
import type { TextPreviewProps } from "../PreviewProps.ts"
import { chooseDelimiter } from "./chooseDelimiter.ts"
import { parseDelimited } from "./parseDelimited.ts"
import { TableView } from "./TableView.tsx"
import { TruncationBar } from "./TruncationBar.tsx"

/** A file of fields, such as a CSV, as the table that it is. */
export function DelimitedFilePreview({
  path,
  text,
  openOutside,
  onOpened,
  initialScroll,
  onScrollChange
}: TextPreviewProps) {
  const t = useTranslations("Previews")
  const table = useMemo(() => parseDelimited(text, chooseDelimiter(path, text)), [path, text])
  const tellOpened = useSivoStableCallback(() => onOpened?.(table))
  useEffect(tellOpened, [tellOpened])
  const name = nameOfPath(path)
  // No row has a field. This has to be caught here, as `TableView` sums up its column widths
  // without a start value, which throws for none. The effect above still tells that the file was
  // opened.
  if (table.columnCount === 0) {
    return (
      <div className="p-4">
        <PreviewMessage kind="note">{t("table_empty", { name })}</PreviewMessage>
      </div>
    )
  }
  return (
    <div className="flex size-full min-h-0 flex-col">
      <TableView
        table={table}
        label={name}
        initialScroll={initialScroll}
        onScrollChange={onScrollChange}
      />
      <TruncationBar table={table} openOutside={openOutside} />
    </div>
  )
}
