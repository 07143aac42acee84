/*
 * Turns a table node into data, and the data into a view with the chosen order and columns, which
 * is what gets drawn. Where no data can be made, the default table is drawn instead. The order and
 * the hidden columns are state of `TableOfData`; header cells and the menu both change them
 * through its setters, so the two stay in agreement. The finished table also carries its HTML and
 * title as attributes on the outer element.
 */
import {
  createElement,
  Fragment,
  memo,
  useContext,
  useId,
  useMemo,
  useRef,
  useState,
  type MouseEvent,
  type ReactNode
} from "react"
import type { Table, TableAlignment } from "#engines/markdown/index.ts"
import { IconArrowDown, IconArrowUp, SivoTypographyP } from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { NON_COPYABLE } from "../copying/nonCopyable.ts"
import { DefaultTable } from "../renderer/defaultElements.tsx"
import type { MarkdownElementProps, MarkdownRenderOptions } from "../renderer/MarkdownComponents.ts"
import { MarkdownRenderOptionsContext, renderNodes } from "../renderer/renderNode.tsx"
import {
  createRichTableData,
  type KnownRows,
  type RichTableData,
  type RichTableRow
} from "./richTableData.ts"
import {
  RICH_TABLE_CLASSNAME,
  RICH_TABLE_INNER_HTML_ATTRIBUTE_NAME,
  RICH_TABLE_TITLE_ATTRIBUTE_NAME,
  RICH_TABLE_TITLE_BAR_CLASSNAME
} from "./richTableMarks.ts"
import { RichTableMenu } from "./RichTableMenu.tsx"
import {
  createMarkdownTableFromRichTable,
  createRichTableView,
  type TableSorting
} from "./richTableView.ts"
import { serializeMarkdownTableToHtml } from "./serializeMarkdownTable.ts"
import { useHiddenSide } from "./useHiddenSide.ts"
import { useSteadyColumns } from "./useSteadyColumns.ts"

/** A table that can be sorted, copied and downloaded, and may be wider than the text. */
export function RichTable(props: MarkdownElementProps<"table">) {
  // Null outside a Markdown renderer. The cells cannot be drawn without these options, so the
  // default table takes over.
  const options = useContext(MarkdownRenderOptionsContext)
  const data =
    options &&
    createRichTableData(
      props.node as Table,
      (children, key) => renderNodes(children, options, key),
      getKnownRows(options)
    )
  if (!data) return <DefaultTable {...props} />
  return <TableOfData data={data} title={props.title} isOpen={props["data-unfinished"] === true} />
}

/** Rows keep what was drawn for them, so they are known as long as the options stay the same. */
const knownRows = new WeakMap<MarkdownRenderOptions, KnownRows>()

/**
 * Makes the store for these options at the first call and gives the same one afterwards. Both maps
 * are weak: once the options are gone, their rows can go too.
 */
function getKnownRows(options: MarkdownRenderOptions): KnownRows {
  const known = knownRows.get(options)
  if (known) return known
  const rows: KnownRows = new WeakMap()
  knownRows.set(options, rows)
  return rows
}

interface TableOfDataProps {
  readonly data: RichTableData
  readonly title: string | undefined
  /**
   * True while the end of the table has not come yet.
   */
  readonly isOpen: boolean
}

/**
 * One shared set, so that the first state is the same object for each table. It must not be
 * changed in place.
 */
const noColumns: ReadonlySet<number> = new Set()

function TableOfData({ data, title, isOpen }: TableOfDataProps) {
  const t = useTranslations("Markdown.table")
  const locale = useLocale()
  const titleId = useId()
  // A title of nothing but spaces draws no title bar, so no label may point to its id.
  const titled = title?.trim() ? titleId : undefined
  const scroller = useRef<HTMLDivElement>(null)
  const table = useRef<HTMLTableElement>(null)
  const isScrollable = useHiddenSide(scroller)
  useSteadyColumns(table, data.rows.length, isOpen)
  // Both choices are kept as column numbers apart from the data, so they outlast new data that
  // arrives while the table is still growing.
  const [sorting, setSorting] = useState<TableSorting | null>(null)
  const [hiddenColumns, setHiddenColumns] = useState(noColumns)
  const view = useMemo(
    () => createRichTableView(data, sorting, hiddenColumns, locale),
    [data, sorting, hiddenColumns, locale]
  )
  // An unfinished table gets no HTML, and React leaves out an attribute that is undefined. This
  // spares writing the whole table down again with every piece that comes. Once finished, it is
  // written from the view, and again when the view changes.
  const html = useMemo(
    () =>
      isOpen
        ? undefined
        : serializeMarkdownTableToHtml(createMarkdownTableFromRichTable(view, data)),
    [isOpen, view, data]
  )
  const marks = {
    [RICH_TABLE_INNER_HTML_ATTRIBUTE_NAME]: html,
    [RICH_TABLE_TITLE_ATTRIBUTE_NAME]: title
  }
  return (
    <div className={RICH_TABLE_CLASSNAME} dir="auto" {...marks}>
      <RichTableBlockColumn minimumWidth={MINIMUM_COLUMN_WIDTH * view.columns.length}>
        {title?.trim() && <RichTableTitleBar id={titleId} title={title} />}
        <div
          ref={scroller}
          className="markdown-table-scroller"
          // A stop for the keyboard only while the arrow keys have something to show there.
          {...(isScrollable && {
            tabIndex: 0,
            role: "group",
            "aria-label": t("wide_table"),
            "aria-describedby": titled
          })}
        >
          <table ref={table} aria-labelledby={titled}>
            <thead>
              <tr>
                {view.columns.map((index) => (
                  <HeaderCell
                    key={index}
                    align={data.align[index]}
                    sorting={sorting?.columnIndex === index ? sorting : null}
                    onSort={(isDescending) =>
                      setSorting(
                        isDescending === null ? null : { columnIndex: index, isDescending }
                      )
                    }
                  >
                    {addSlashBreakOpportunities(data.columns[index]?.header)}
                  </HeaderCell>
                ))}
              </tr>
            </thead>
            <tbody>
              {view.rows.map((row) => (
                <BodyRow key={row.index} row={row} columns={view.columns} align={data.align} />
              ))}
            </tbody>
          </table>
        </div>
        <RichTableMenu
          data={data}
          view={view}
          title={title}
          sorting={sorting}
          onSort={setSorting}
          hiddenColumns={hiddenColumns}
          onHide={setHiddenColumns}
        />
      </RichTableBlockColumn>
    </div>
  )
}

function RichTableTitleBar({ id, title }: { readonly id: string; readonly title: string }) {
  return (
    <SivoTypographyP id={id} weight="medium" className={RICH_TABLE_TITLE_BAR_CLASSNAME}>
      {title}
    </SivoTypographyP>
  )
}

interface HeaderCellProps {
  readonly align: TableAlignment | undefined
  /**
   * Null when the table is in the order of the text or sorted by another column.
   */
  readonly sorting: TableSorting | null
  /** Null for the order of the text. */
  readonly onSort: (isDescending: boolean | null) => void
  readonly children: ReactNode
}

/** A click sorts, the next one turns the order round, the third gives back the first. */
function HeaderCell({ align, sorting, onSort, children }: HeaderCellProps) {
  const handleClick = ({ target }: MouseEvent) => {
    // Selecting text in a header ends in a click as well, and a link there has its own purpose:
    // neither may sort. Where the browser gives no selection, the click counts.
    const isMeant = getSelection()?.isCollapsed !== false && !(target as Element).closest("a")
    // From no order to `false` (ascending), from ascending to `true`, from descending to null.
    if (isMeant) onSort(sorting ? (sorting.isDescending ? null : true) : false)
  }
  const Arrow = sorting?.isDescending ? IconArrowDown : IconArrowUp
  return (
    <th
      style={align ? { textAlign: align } : undefined}
      aria-sort={sorting ? (sorting.isDescending ? "descending" : "ascending") : undefined}
      onClick={handleClick}
    >
      {children}
      {sorting && (
        <Arrow size={12} aria-hidden className="markdown-table-arrow" {...NON_COPYABLE} />
      )}
    </th>
  )
}

/** A long pair of names may wrap after its slash. */
function addSlashBreakOpportunities(header: ReactNode): ReactNode {
  // A header that is one string in an array is treated like the bare string. Anything richer, such
  // as a link or bold words, is given back unchanged.
  const text = Array.isArray(header) && header.length === 1 ? (header[0] as ReactNode) : header
  if (typeof text !== "string") return header
  const [first, ...others] = text.split("/")
  // "km/h" becomes "km", "/", a break opportunity and "h". Without a slash there are no others,
  // and the text stands alone. The parts are passed as separate children, so they need no keys.
  const parts = others.flatMap((part) => ["/", createElement("wbr"), part])
  return createElement(Fragment, null, first, ...parts)
}

/** A short name or an amount is read at a glance: it stays on one line, also where space is scarce. */
const LONGEST_UNBROKEN_TEXT = 16

interface BodyRowProps {
  readonly row: RichTableRow
  /**
   * Numbers of the columns in the data, not places on the screen: with [0, 2] the second cell
   * drawn is `row.cells[2]`.
   */
  readonly columns: readonly number[]
  readonly align: readonly TableAlignment[]
}

/**
 * A row is drawn again only when its row, columns or alignment is another object, which matters in
 * long tables that grow or get sorted.
 */
const BodyRow = memo(function BodyRow({ row, columns, align }: BodyRowProps) {
  return (
    <tr>
      {columns.map((index) => {
        const textAlign = align[index]
        const cell = row.cells[index]
        // Measured on the plain value, not on what is drawn: 16 characters stay on one line, 17
        // may wrap. A row with too few cells still gets an empty one here, so the columns stay in
        // line.
        const isShort = cell !== undefined && cell.value.length <= LONGEST_UNBROKEN_TEXT
        return (
          <td
            key={index}
            className={isShort ? "whitespace-nowrap" : undefined}
            style={textAlign ? { textAlign } : undefined}
          >
            {cell?.node}
          </td>
        )
      })}
    </tr>
  )
})

/** In pixels. Narrower columns than this are hard to read. */
const MINIMUM_COLUMN_WIDTH = 120

interface RichTableBlockColumnProps {
  /**
   * In pixels: 120 for each column that is shown, so hiding columns can bring the table back into
   * the text.
   */
  readonly minimumWidth: number
  readonly children: ReactNode
}

/** Leaves the text column on both sides when the table needs it and the page has the room. */
function RichTableBlockColumn({ minimumWidth, children }: RichTableBlockColumnProps) {
  // At least as wide as the text, wider if the columns need it, but never wider than the room.
  // With a text of 500 pixels, a room of 800 and five columns this is min(800, max(500, 600)) =
  // 600, and the margins are (500 - 600) / 2 = -50 on each side, which keeps it centred. Where the
  // room is not set, the width stays at 100%.
  const width = `min(var(--markdown-room, 100%), max(100%, ${minimumWidth}px))`
  return (
    <div
      className="markdown-table-column"
      style={{ inlineSize: width, marginInline: `calc((100% - ${width}) / 2)` }}
    >
      {children}
    </div>
  )
}
