/*
 * Reads an indented list of quoted items into a tree and draws it as nested rectangles in a
 * picture of fixed size. While parsing, each value is added to all items that enclose it, so the
 * sums are ready when drawing starts. `draw` shares an area out among siblings through
 * `fillRectangle`, and `drawItem` paints one of them and calls `draw` again for its children. Both
 * append to the same `body`, so a parent is painted before what lies in it.
 */
import { limits, tooDeep } from "../../limits.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { readValue } from "../../source/readValue.ts"
import { errorAt, readSourceLines } from "../../source/SourceLines.ts"
import { StyleBook } from "../../source/StyleBook.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel, renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import { seriesGround } from "../../svg/seriesColor.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { writeNumber } from "../../text/writeNumber.ts"
import type { DiagramKind } from "../kinds.ts"
import { fillRectangle, type Rectangle } from "./fillRectangle.ts"

interface TreeItem {
  readonly name: string
  /** Of a leaf as written, else the sum of its children's. */
  value: number
  readonly styleClass: string | undefined
  readonly children: TreeItem[]
}

interface Treemap extends DiagramTexts {
  readonly items: readonly TreeItem[]
  readonly styles: StyleBook
}

export const treemapKind: DiagramKind = {
  keyword: /^treemap(?:-beta)?(?![\w-])/,
  render: (source, options) => renderTreemap(parseTreemap(source), options)
}

const width = 680
const height = 420
/**
 * A class may stand before the value or behind it. The value holds no colon, so in `"A": 1_000
 * :::big` it stops at 1_000 and "big" is read as the class.
 */
const item =
  /^(?:"([^"]*)"|'([^']*)')\s*(?::::([\w-]+))?\s*(?:[:,]\s*([^\s:](?:[^:]*[^\s:])?))?\s*(?::::([\w-]+))?$/

function parseTreemap(source: PreparedSource): Treemap {
  const { rest, texts } = readTexts(source)
  let heading = source.title
  const styles = new StyleBook()
  const items: TreeItem[] = []
  // The items that enclose the current line, outermost first, with indents that strictly rise.
  const open: { readonly item: TreeItem; readonly indent: number }[] = []
  for (const line of readSourceLines(rest).slice(1)) {
    const [, name] = /^title\s+(.*)$/.exec(line.text) ?? []
    if (name) heading = name
    if (name || styles.read(line.text)) continue
    const [whole, double, single, early, value, late] = item.exec(line.text) ?? []
    if (whole === undefined) throw errorAt(line, 'An item is written as "name" or "name": value.')
    // Underscores only group digits, so 1_000 is read as 1000. If both places name a class, the
    // first one counts.
    const found: TreeItem = {
      name: double ?? single ?? "",
      value: value === undefined ? 0 : readValue(value.replaceAll("_", ""), line),
      styleClass: early ?? late,
      children: []
    }
    if (found.value < 0) throw errorAt(line, "A field cannot be smaller than nothing.")
    // Items indented as far as this line or farther cannot hold it. With indents 0, 2, 2 the third
    // line closes the second and becomes another child of the first.
    while (open.length > 0 && open.at(-1)!.indent >= line.indent) open.pop()
    // After the closing above, the length of `open` is the depth of the new item. This also bounds
    // how deep `draw` and `drawItem` call each other.
    if (open.length >= limits.depth) throw errorAt(line, tooDeep)
    const parent = open.at(-1)?.item
    if (parent) parent.children.push(found)
    else items.push(found)
    // This must come before the item itself is pushed, or its value would be added to itself.
    for (const { item: holder } of open) holder.value += found.value
    open.push({ item: found, indent: line.indent })
  }
  return { ...texts(heading), items, styles }
}

function renderTreemap(map: Treemap, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  let body = ""
  const draw = (items: readonly TreeItem[], area: Rectangle, depth: number, color: string) => {
    const places = fillRectangle(
      items.map(({ value }) => value),
      area
    )
    for (const [index, child] of items.entries()) {
      // `places` runs parallel to `items`, with a hole for each value of 0.
      const place = places[index]
      if (!place) continue
      // Only the outermost items pick a color; everything inside them inherits it.
      const own = depth === 0 ? seriesGround(index) : color
      drawItem(
        child,
        {
          ...place,
          x: place.x + 1,
          y: place.y + 1,
          width: place.width - 2,
          height: place.height - 2
        },
        depth,
        own
      )
    }
  }
  const drawItem = (child: TreeItem, place: Rectangle, depth: number, color: string) => {
    const { x, y, width: w, height: h } = place
    // Taking 1 off at each side can leave nothing of a thin field. Its children are then left out
    // as well.
    if (w <= 0 || h <= 0) return
    const style = child.styleClass ? map.styles.styleOfClass(child.styleClass) : undefined
    const box = `x="${n(x)}" y="${n(y)}" width="${n(w)}" height="${n(h)}" rx="2"`
    const measure = (text: string, size: number) =>
      measureLabel(text, { measurer, size, limit: w - 10 })
    if (child.children.length === 0) {
      body += `<rect ${box} fill="${color}" fill-opacity="${depth % 2 === 0 ? "1" : "0.9"}"${style?.shape ?? ""}/>`
      // Better no name than one that is cut in two.
      const longest = child.name.split(/\s/).reduce((a, b) => (b.length > a.length ? b : a), "")
      const sizes = [fontSize * 0.8125, fontSize * 0.625]
      // The larger size is tried first. The factor 1.1 keeps some width spare: with `w` 100, a
      // longest word of 81 fits (89.1 < 90), one of 82 does not.
      const fitting = sizes.find((size) => measurer(longest, size, 0) * 1.1 < w - 10)
      const label = measure(fitting ? child.name : "", fitting ?? fontSize)
      const value = measure(writeNumber(child.value), fontSize * 0.75)
      const fill = ` fill="${style?.color ?? "var(--_g)"}"`
      const hasValue = label.height + value.height + 6 < h
      if (label.height + 4 < h && label.width + 4 < w) {
        // Name and value are centered as one block. In a field 100 high, with heights 20 and 16,
        // it begins at 32, and the centers lie at 42 and 60.
        const top = y + (h - label.height - (hasValue ? value.height : 0)) / 2
        body += renderLabel(label, x + w / 2, top + label.height / 2, `${fill} font-weight="640"`)
        if (hasValue)
          body += renderLabel(value, x + w / 2, top + label.height + value.height / 2, fill)
      }
      return
    }
    const head = measureLabel(child.name, { measurer, size: fontSize * 0.75 })
    const total = measureLabel(writeNumber(child.value), { measurer, size: fontSize * 0.75 })
    // The head is measured without a limit, so a name that is too wide is dropped and not wrapped.
    // The children then move up into its room.
    const hasHead = h > 40 && head.width + 10 < w
    const headHeight = hasHead ? head.height + 6 : 4
    body += `<rect ${box} fill="${color}" fill-opacity="0.14" stroke="${color}" stroke-opacity="0.5"${style?.shape ?? ""}/>`
    if (hasHead) body += renderLeftAlignedLabel(head, x + 6, y + 3, ' font-weight="640"')
    if (hasHead && head.width + total.width + 24 < w) {
      body += renderLeftAlignedLabel(total, x + w - total.width - 6, y + 3, ' fill="var(--_m)"')
    }
    // In a tiny field this area can shrink to nothing or below. `fillRectangle` then makes rows of
    // depth 0, and `drawItem` skips their fields.
    const inner = { x: x + 3, y: y + headHeight, width: w - 6, height: h - headHeight - 3 }
    draw(child.children, inner, depth + 1, color)
  }
  draw(map.items, { x: 0, y: 0, width, height }, 0, "")
  return finishDrawing({ kind: "treemap", content: body, width, height }, map, options)
}
