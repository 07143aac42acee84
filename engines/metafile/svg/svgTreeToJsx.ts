import { parseStyle, reactAttrName } from "./parseStyle.ts"
import type { SvgNode } from "./SvgNode.ts"

export interface JsxOptions {
  readonly componentName?: string
  readonly typescript?: boolean
  /** Lets the component's props override the attributes of the drawing. */
  readonly spreadProps?: boolean
}

/** The source of a module whose component draws the picture. */
export function svgTreeToJsx(
  node: SvgNode,
  { componentName = "Metafile", typescript = true, spreadProps = true }: JsxOptions = {}
): string {
  if (!/^[A-Z][A-Za-z0-9_$]*$/.test(componentName)) {
    throw new TypeError(
      `svgTreeToJsx: componentName must be a PascalCase identifier, got ${JSON.stringify(componentName)}`
    )
  }
  const typed = typescript && spreadProps
  const props = spreadProps ? "props" : ""
  const lines = typed ? ["import type { SVGProps } from 'react';", ""] : []
  lines.push(
    `export function ${componentName}(${typed ? "props: SVGProps<SVGSVGElement>" : props}) {`,
    "\treturn ("
  )
  writeJsx(node, 2, lines, spreadProps)
  lines.push("\t);", "}", "", `export default ${componentName};`, "")
  return lines.join("\n")
}

function writeJsx(node: SvgNode, depth: number, out: string[], rootSpread: boolean): void {
  const indent = "\t".repeat(depth)
  const attrs = Object.entries(node.attrs).map(
    ([name, value]) => ` ${reactAttrName(name)}=${jsxAttrValue(name, value)}`
  )
  const open = `${indent}<${node.tag}${attrs.join("")}${rootSpread ? " {...props}" : ""}`
  if (node.text !== undefined) {
    out.push(`${open}>${jsxText(node.text)}</${node.tag}>`)
  } else if (!node.children?.length) {
    out.push(`${open} />`)
  } else {
    out.push(`${open}>`)
    for (const child of node.children) writeJsx(child, depth + 1, out, false)
    out.push(`${indent}</${node.tag}>`)
  }
}

function jsxAttrValue(key: string, value: string | number): string {
  if (key === "style") {
    const entries = Object.entries(parseStyle(`${value}`)).map(
      ([name, text]) =>
        `${/^[A-Za-z_$][\w$]*$/.test(name) ? name : jsxString(name)}: ${jsxString(text)}`
    )
    return `{{ ${entries.join(", ")} }}`
  }
  if (typeof value === "number") return Number.isFinite(value) ? `{${value}}` : "{0}"
  return /["\\{}<>&\r\n]/.test(value) ? `{${jsxString(value)}}` : `"${value}"`
}

/** A string literal; the two line separators end a line only in older scripts, but cost nothing here. */
function jsxString(text: string): string {
  return JSON.stringify(text).replaceAll("\u2028", "\\u2028").replaceAll("\u2029", "\\u2029")
}

/** Blanks at the ends and braces would be read as something else, so such a text goes in as a literal. */
function jsxText(text: string): string {
  return /[{}<>&\r\n\t]|^\s|\s$|\p{Cc}/u.test(text) ? `{${jsxString(text)}}` : text
}
