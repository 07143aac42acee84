/*
 * Turns a tree of Markdown nodes into React elements. `renderNode` picks who draws a node, asks
 * for its children and leaves the element itself to `renderElement`, which merges the props and
 * looks up the caller's component. Children come back through `renderNodes`, so the walk is
 * recursive, and the memoized views in between stop it where node, options and path are the same
 * as before. Paths grow by one index per level and serve as keys.
 */
import { createContext, createElement, memo, type ReactElement, type ReactNode } from "react"
import {
  type FootnoteReference,
  type Html,
  type InlineCode,
  type List,
  type ListItem,
  type MarkdownNode,
  type Table,
  type TableAlignment,
  type TableRow,
  type Text,
  extractPlainText
} from "#engines/markdown/index.ts"
import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { getFlagProps, getHProperties, getUrlProps, type ElementProps } from "./elementProps.ts"
import { getNodeTagName } from "./getNodeTagName.ts"
import { GrowingText } from "./GrowingText.tsx"
import type { MarkdownComponents, MarkdownRenderOptions } from "./MarkdownComponents.ts"

/** For components that draw parts of a node by themselves, with `renderNodes`. */
export const MarkdownRenderOptionsContext = createContext<MarkdownRenderOptions | null>(null)

export interface MarkdownNodeViewProps {
  readonly node: MarkdownNode
  readonly options: MarkdownRenderOptions
  /** The key of the node's element among its siblings: its place from the root down. */
  readonly path: string
  readonly tightListItem?: boolean | undefined
}

/** One node. As long as the text leaves it alone it is the same object, and nothing is drawn again. */
export const MarkdownNodeView = memo(function MarkdownNodeView({
  node,
  options,
  path,
  tightListItem
}: MarkdownNodeViewProps) {
  return renderNode(node, options, path, tightListItem)
})

/**
 * The order decides: a component for the node's type comes first, then tables, rows and list items
 * with their own rules, then nodes without an element, and last the plain element.
 */
export function renderNode(
  node: MarkdownNode,
  options: MarkdownRenderOptions,
  path: string,
  tightListItem = false
): ReactNode {
  const { htmlComponents } = options
  const tagName = getNodeTagName(node) ?? node.data?.hName
  // For types such as "table" or "strong" the key also names an element, and "code" is one by
  // agreement. Their component is looked up in `renderElement` instead, where it gets the
  // element's props along with the node.
  const isElementKey = node.type === tagName || node.type === "code"
  const renderer = isElementKey ? undefined : getOwn(htmlComponents, node.type)
  if (renderer) {
    return createElement(
      renderer,
      typeof renderer === "string" ? { key: path } : { key: path, node },
      renderChildren(node, options, path)
    )
  }
  if (node.type === "table") return renderTable(node as Table, options, path)
  if (node.type === "tableRow") {
    // Rows of a table go through `MarkdownTableRowView`; a row that gets here stands apart from
    // one, so it has no alignment and no header cells.
    return renderTableRow(node as TableRow, EMPTY_TABLE_ALIGN, "td", options, path)
  }
  if (node.type === "listItem") {
    return renderListItem(node as ListItem, options, path, tightListItem)
  }
  if (!tagName) return renderBare(node, options, path)
  const props = { key: path, ...getUrlProps(node, options) }
  return renderElement(tagName, node, htmlComponents, props, renderContent(node, options, path))
}

/** Drawn with their parent, so that who draws a link or a heading can read its text from the children. */
const textTypes = new Set(["break", "delete", "emphasis", "inlineCode", "link", "strong", "text"])

/**
 * The second child of `root-3` gets the path `root-3-1`. A child added at the end leaves the paths
 * before it alone, so React keeps their elements.
 */
export function renderNodes(
  children: readonly MarkdownNode[],
  options: MarkdownRenderOptions,
  path: string
): ReactNode[] {
  return children.map((child, index) => {
    const childPath = `${path}-${index}`
    return textTypes.has(child.type) ? (
      renderNode(child, options, childPath)
    ) : (
      <MarkdownNodeView key={childPath} node={child} options={options} path={childPath} />
    )
  })
}

function renderChildren(
  { children }: MarkdownNode,
  options: MarkdownRenderOptions,
  path: string
): ReactNode {
  const drawn = children && renderNodes(children, options, path)
  // Renderers of the caller can then read the text, and the browser gets it without an element of React's.
  return drawn?.length === 1 && typeof drawn[0] === "string" ? drawn[0] : drawn
}

/** What stands in the element of a node. */
function renderContent(
  node: MarkdownNode,
  options: MarkdownRenderOptions,
  path: string
): ReactNode {
  switch (node.type) {
    case "code":
      // The `pre` around this comes from the node's tag name, so one node makes two elements. The
      // code is passed as a plain string, even when the text can grow.
      return renderElement("code", node, options.htmlComponents, {}, (node as Text).value)
    case "inlineCode":
      return renderText((node as InlineCode).value, options, path)
    case "footnoteReference":
      return (node as FootnoteReference).label
    case "footnoteDefinition":
      return [
        <sup key={`${path}-label`}>{(node as MarkdownNode & FootnoteReference).label}</sup>,
        renderChildren(node, options, path)
      ]
    case "list": {
      const { children, spread } = node as List
      // Items are drawn here and not by `renderNodes`, because only the list knows whether it is
      // tight.
      return children.map((item, index) => {
        const itemPath = `${path}-${index}`
        return (
          <MarkdownNodeView
            key={itemPath}
            node={item}
            options={options}
            path={itemPath}
            tightListItem={!spread}
          />
        )
      })
    }
    default:
      return renderChildren(node, options, path)
  }
}

/** A node without an element: text, HTML and whatever a transform made that nobody draws. */
function renderBare(node: MarkdownNode, options: MarkdownRenderOptions, path: string): ReactNode {
  // Children win over a value. A node with neither draws nothing.
  if (node.children) return renderChildren(node, options, path)
  const { value } = node as Partial<Text | Html>
  if (typeof value !== "string") return null
  return node.type === "html" ? renderHtml(value) : renderText(value, options, path)
}

function renderText(
  value: string,
  { canGrow }: MarkdownRenderOptions,
  path: string
): string | ReactElement {
  // The plain string is what lets `renderChildren` hand over a single text as it is; a growing
  // text is an element and needs the key.
  return canGrow ? <GrowingText key={path}>{value}</GrowingText> : value
}

/** Written HTML never becomes part of the page: a line break counts, a comment is left out. */
function renderHtml(value: string): ReactNode {
  // Matches only when the tag is the whole value. Other HTML goes to React as a string, so `<b>`
  // is seen as written.
  if (/^<br\s*\/?>$/i.test(value)) return <br />
  return value.startsWith("<!--") ? null : value
}

export function renderElement(
  tagName: string,
  node: MarkdownNode,
  components: MarkdownComponents,
  props: ElementProps,
  children?: ReactNode
): ReactElement {
  // Later entries win: what a transform sets replaces the node's own fields, and what the caller
  // passes, such as a checked address or a cell's alignment, replaces both.
  const merged = { ...getFlagProps(node), ...getHProperties(node, tagName), ...props }
  const renderer = getOwn(components, tagName) ?? tagName
  return typeof renderer === "string"
    ? createElement(renderer, merged, children)
    : createElement(renderer, { ...merged, node }, children)
}

/**
 * One array for all, since a new one in each render would make every memoized row draw again.
 */
const EMPTY_TABLE_ALIGN: readonly TableAlignment[] = []

export function renderTable(
  node: Table,
  options: MarkdownRenderOptions,
  path: string
): ReactElement {
  // The defaults cover a table that lacks its alignment or its rows.
  const { align = EMPTY_TABLE_ALIGN, children: rows = [] } = node as Partial<Table>
  const renderRow = (row: TableRow, cellTagName: "td" | "th", rowPath: string) => (
    <MarkdownTableRowView
      key={rowPath}
      align={align}
      cellTagName={cellTagName}
      options={options}
      path={rowPath}
      row={row}
    />
  )
  // The first row is the header and the body counts from 0 after it. Without rows `header` is
  // `undefined`, and the table is drawn empty.
  const [header, ...body] = rows
  return renderElement("table", node, options.htmlComponents, { key: path }, [
    header && <thead key={`${path}-head`}>{renderRow(header, "th", `${path}-head-row`)}</thead>,
    body.length > 0 && (
      <tbody key={`${path}-body`}>
        {body.map((row, index) => renderRow(row, "td", `${path}-body-${index}`))}
      </tbody>
    )
  ])
}

export interface MarkdownTableRowViewProps {
  readonly align: readonly TableAlignment[]
  readonly cellTagName: "td" | "th"
  readonly options: MarkdownRenderOptions
  readonly path: string
  readonly row: TableRow
}

/**
 * Props are compared by identity: a new row at the end leaves the others undrawn as long as their
 * row objects, `align` and the options stay the same.
 */
export const MarkdownTableRowView = memo(function MarkdownTableRowView({
  align,
  cellTagName,
  options,
  path,
  row
}: MarkdownTableRowViewProps) {
  return renderTableRow(row, align, cellTagName, options, path)
})

function renderTableRow(
  row: TableRow,
  align: readonly TableAlignment[],
  cellTagName: "td" | "th",
  options: MarkdownRenderOptions,
  path: string
): ReactElement {
  const cells = row.children.map((cell, index) => {
    // Cells and alignments match by column. A column without an entry, or with a null one, gets no
    // style.
    const textAlign = align[index]
    const cellPath = `${path}-${index}`
    const props = textAlign ? { key: cellPath, style: { textAlign } } : { key: cellPath }
    const content = renderChildren(cell, options, cellPath)
    return renderElement(cellTagName, cell, options.htmlComponents, props, content)
  })
  // Made directly and not with `renderElement`: a row takes its flags, but neither `hProperties`
  // nor a component for "tr".
  return (
    <tr key={path} {...getFlagProps(row)}>
      {cells}
    </tr>
  )
}

/**
 * In a tight list the paragraphs of an item lose their element and their words stand straight in
 * the `li`; other blocks are drawn as usual.
 */
export function renderListItem(
  node: ListItem,
  options: MarkdownRenderOptions,
  path: string,
  tight = false
): ReactElement {
  // Both true and false make a task; any other value means an ordinary item.
  const isTask = typeof node.checked === "boolean"
  const content: ReactNode[] = []
  if (isTask) {
    const checkboxPath = `${path}-checkbox`
    content.push(
      <input
        key={checkboxPath}
        type="checkbox"
        checked={node.checked}
        disabled
        readOnly
        aria-label={getFirstLine(node)}
      />
    )
  }
  node.children.forEach((child, index) => {
    const childPath = `${path}-${index}`
    if (tight && child.type === "paragraph") {
      // One entry means that only the checkbox is there so far, so the space comes once, between
      // it and the first words.
      if (isTask && content.length === 1) content.push(" ")
      // The keys still contain the paragraph's index, so the words of two paragraphs put side by
      // side don't clash.
      content.push(...renderNodes(child.children, options, childPath))
    } else {
      content.push(
        <MarkdownNodeView key={childPath} node={child} options={options} path={childPath} />
      )
    }
  })
  return renderElement("li", node, options.htmlComponents, { key: path }, content)
}

/**
 * Names the checkbox for screen readers. An item that is empty or starts with another block gives
 * `undefined`, and the label is left out.
 */
function getFirstLine({ children: [first] }: ListItem): string | undefined {
  return first?.type === "paragraph" ? extractPlainText(first.children) : undefined
}
