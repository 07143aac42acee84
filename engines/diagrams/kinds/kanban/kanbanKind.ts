/*
 * Reads a board from indented lines and draws its columns side by side with their cards stacked
 * inside. The smallest indent marks the columns; a deeper line is a card of the column before it.
 * Drawing measures the titles first, because the cards of all columns start below the tallest one.
 * The cards are then stacked while the board's height grows, and the column boxes come last, as
 * they share that height.
 */
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { bracketedText, joinLines } from "../../source/joinLines.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { readSourceLines } from "../../source/SourceLines.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { TextStyle } from "../../text/TextStyle.ts"
import type { DiagramKind } from "../kinds.ts"

interface Card {
  readonly text: string
  readonly ticket: string
  readonly assigned: string
  readonly priority: string
}

interface Column {
  readonly title: string
  /**
   * Not a readonly array, since the parser adds cards after it has opened the column.
   */
  readonly cards: Card[]
}

interface Kanban extends DiagramTexts {
  readonly columns: readonly Column[]
}

export const kanbanKind: DiagramKind = {
  keyword: /^kanban(?![\w-])/,
  render: (source, options) => renderKanban(parseKanban(source), options)
}

const columnWidth = 200
const gap = 12
const padding = 10
/** The colour of a card's edge, from very low to very high. */
const priorities: Readonly<Record<string, string>> = {
  "very high": "var(--_2)",
  high: "var(--_4)",
  low: "var(--_3)",
  "very low": "var(--_6)"
}

function parseKanban(source: PreparedSource): Kanban {
  const { rest, texts } = readTexts(source)
  const lines = readSourceLines(joinLines(rest, bracketedText)).slice(1)
  const outer = lines.reduce(
    (least, { indent }) => Math.min(least, indent),
    Number.POSITIVE_INFINITY
  )
  const columns: Column[] = []
  for (const { text, indent } of lines) {
    // Data counts only at the end of a line. Write docs@{ ticket: A-1 } is split into the text
    // "Write docs" and the data " ticket: A-1 ".
    const dataStart = text.endsWith("}") ? text.indexOf("@{") : -1
    const [written, data] =
      dataStart < 0 ? [text, ""] : [text.slice(0, dataStart), text.slice(dataStart + 2, -1)]
    // The text in brackets is the label and what stands before them is dropped; without brackets
    // the whole text is the label.
    const label = /^[^[\]]*\[(.*)\]$/.exec(written.trim())?.[1] ?? written.trim()
    const plain = label.replace(/^"(.*)"$/, "$1")
    // One of the three groups holds the value: in double quotes, in single quotes, or bare up to
    // the next comma. A missing key gives an empty string.
    const get = (key: string) =>
      new RegExp(`${key}\\s*:\\s*(?:"([^"]*)"|'([^']*)'|([^,]*))`)
        .exec(data)
        ?.slice(1)
        .find(Boolean)
        ?.trim() ?? ""
    // The first line opens a column whatever its indent, so a card has one to go to.
    if (indent === outer || columns.length === 0) columns.push({ title: plain, cards: [] })
    else {
      const [ticket, assigned, priority] = [get("ticket"), get("assigned"), get("priority")]
      columns.at(-1)!.cards.push({ text: plain, ticket, assigned, priority })
    }
  }
  return { ...texts(), columns }
}

function renderKanban(board: Kanban, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const inner = columnWidth - 2 * padding
  const measure = (text: string, limit = inner - 2 * padding, style = 0): MeasuredLabel =>
    measureLabel(text, { measurer, size: fontSize * 0.8125, limit, style })
  const titles = board.columns.map(({ title }) => measure(title, inner, TextStyle.bold))
  const headHeight = titles.reduce((most, { height }) => Math.max(most, height + 16), 0)
  let height = headHeight + padding
  let cards = ""
  for (const [column, { cards: own }] of board.columns.entries()) {
    const left = column * (columnWidth + gap)
    let y = headHeight
    for (const { text, ticket, assigned, priority } of own) {
      const label = measure(text)
      // With neither ticket nor assignee this measures an empty text, and a foot without height
      // adds no room below.
      const foot = measure([ticket, assigned].filter(Boolean).join(" · "))
      // The 14 is 7 above and 7 below the text. A label 18 high with a foot 15 high gives 18 + 19
      // + 14 = 51.
      const size = label.height + (foot.height > 0 ? foot.height + 4 : 0) + 14
      const x = left + padding
      // A priority without an entry, such as medium, gives undefined and so no coloured edge.
      const color = priorities[priority.toLowerCase()]
      const mark = color
        ? `<path d="M${n(x + 1)} ${n(y + 4)}v${n(size - 8)}" stroke="${color}" stroke-width="3" stroke-linecap="round"/>`
        : ""
      cards +=
        `<rect x="${n(x)}" y="${n(y)}" width="${inner}" height="${n(size)}" rx="4" fill="var(--_g)" stroke="var(--_b)"/>` +
        `${mark}${renderLeftAlignedLabel(label, x + padding, y + 7)}` +
        renderLeftAlignedLabel(foot, x + padding, y + 11 + label.height, ' fill="var(--_m)"')
      y += size + 8
    }
    // y already includes the gap of 8 after the last card, which is taken off before the padding
    // is added.
    height = Math.max(height, y + padding - 8)
  }
  // The boxes wait for the final height, but are put before the cards in the content so that they
  // lie beneath them.
  const columns = titles.map((title, column) => {
    const left = column * (columnWidth + gap)
    const box = `x="${n(left)}" y="0" width="${columnWidth}" height="${n(height)}"`
    return `<rect ${box} rx="6" fill="var(--_a)"/>${renderLeftAlignedLabel(title, left + padding, 8)}`
  })
  const width = Math.max(columnWidth, board.columns.length * (columnWidth + gap) - gap)
  return finishDrawing(
    { kind: "kanban", content: columns.join("") + cards, width, height },
    board,
    options
  )
}
