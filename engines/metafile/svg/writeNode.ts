import type { SvgNode } from "./SvgNode.ts"

/** So many are joined at once: texts put together piece by piece hold several times their own memory. */
const MOST_PARTS = 256

/** Appends the XML of a node to the parts of a text, which the caller joins. */
export function writeNode(node: SvgNode, out: string[]): void {
  // One text for the tag: a list of all its pieces would cost more than the pieces.
  let tag = `<${node.tag}`
  for (const [name, value] of Object.entries(node.attrs)) {
    tag += ` ${name}="${typeof value === "number" ? value : escapeXml(value)}"`
  }
  if (node.text !== undefined) {
    out.push(`${tag}>${escapeXml(node.text)}</${node.tag}>`)
  } else if (!node.children?.length) {
    out.push(`${tag}/>`)
  } else {
    out.push(`${tag}>`)
    let start = out.length
    for (const child of node.children) {
      writeNode(child, out)
      if (out.length - start < MOST_PARTS) continue
      out.push(out.splice(start).join(""))
      start = out.length
    }
    out.push(`</${node.tag}>`)
  }
}

const entities: Partial<Record<string, string>> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "\t": "&#9;",
  "\n": "&#10;",
  "\r": "&#13;"
}
// Half a pair, the two that are no characters, and what XML forbids among the control characters.
const everyUnusual = /[&<>"\p{Cc}\p{Cs}\uFFFE\uFFFF]/gu
/** Finds them by their units, which is quicker for long paths; whole pairs are found, too. */
// oxlint-disable-next-line no-control-regex -- They are what it looks for.
const unusual = /[&<>"\u0000-\u001F\u007F-\u009F\uD800-\uDFFF\uFFFE\uFFFF]/

/**
 * Text as XML. What XML cannot hold becomes a blank: a single control character, as texts of pictures
 * have them, would otherwise cost the whole document.
 */
export function escapeXml(text: string): string {
  if (!unusual.test(text)) return text
  return text.replaceAll(everyUnusual, (character) => entities[character] ?? " ")
}
