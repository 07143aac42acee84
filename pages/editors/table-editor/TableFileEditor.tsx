import { useEffect, useRef, type ReactNode } from "react"
import type { ScrollPosition } from "#shared/desktop/modules/index.ts"
import { SivoTypographyP, useSivoStableCallback } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { TruncationBar, type TableLimits } from "../../parts/previews/index.ts"
import { useSelectedRows, type SelectedRows } from "./editing/useSelectedRows.ts"
import { useTableEditor } from "./editing/useTableEditor.ts"
import { FilterBar } from "./filters/FilterBar.tsx"
import { TableGrid } from "./grid/TableGrid.tsx"
import { useColumnNames } from "./grid/useColumnNames.ts"
import { TableStatusBar } from "./TableStatusBar.tsx"

export interface TableFileEditorProps {
  /** Its end says how the text is written: as CSV, with tabs, or as markdown. */
  readonly path: string
  readonly text: string
  readonly labels: { readonly editor: string }
  /** Somebody else is still writing the file. */
  readonly isGenerating?: boolean | undefined
  /** Gets the whole text after each change. */
  readonly onChange: (text: string) => void
  readonly onSave?: (() => void) | undefined
  /** The focus has left the table. */
  readonly onFlush?: (() => void) | undefined
  readonly onOpened?: ((limits: TableLimits) => void) | undefined
  readonly openOutside?: (() => void) | undefined
  /** A menu for the rows that are selected. */
  readonly renderSelectionMenu?: ((rows: SelectedRows | null) => ReactNode) | undefined
  readonly initialScroll?: ScrollPosition | undefined
  readonly onScrollChange?: ((position: ScrollPosition) => void) | undefined
}

/** The table of a file. What nobody touches stays in the file as it is. */
export function TableFileEditor({
  path,
  text,
  labels,
  isGenerating = false,
  onChange,
  onSave,
  onFlush,
  onOpened,
  openOutside,
  renderSelectionMenu,
  initialScroll,
  onScrollChange
}: TableFileEditorProps) {
  const t = useTranslations("TableEditor")
  const editor = useTableEditor({ path, text, isGenerating, onChange })
  const { data, limits, parseError } = editor.file
  const names = useColumnNames(data.columns)
  const gridRef = useRef<HTMLTableElement>(null)
  const selectedRows = useSelectedRows(editor, gridRef)
  const tellOpened = useSivoStableCallback(() => onOpened?.(limits))
  useEffect(tellOpened, [tellOpened])
  if (data.columns.length === 0) {
    return (
      <SivoTypographyP role={parseError ? "alert" : "status"} size="sm" className="p-4">
        {t(parseError ? `malformed.${parseError}` : "no_rows")}
      </SivoTypographyP>
    )
  }
  return (
    <div className="flex size-full min-h-0 flex-col" onBlur={onFlush}>
      <FilterBar table={editor.table} names={names} />
      <TableGrid
        editor={editor}
        gridRef={gridRef}
        label={labels.editor}
        onSave={onSave}
        initialScroll={initialScroll}
        onScrollChange={onScrollChange}
      />
      <TruncationBar table={limits} openOutside={openOutside} />
      <TableStatusBar
        editor={editor}
        onRowsChanged={() => gridRef.current?.focus({ preventScroll: true })}
      />
      {renderSelectionMenu?.(selectedRows)}
    </div>
  )
}
