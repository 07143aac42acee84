const ANSWER = '[data-message-part-type="answer"]'
const BLOCKS = new Set(["P", "LI", "H1", "H2", "H3", "H4", "H5", "H6", "TR", "BLOCKQUOTE", "DIV"])
/**
 * Nobody wants code read out, nor fields and charts, nor the names of buttons and the numbers of sources
 * and notes. Formulas say themselves in MathML, which holds what was written as well.
 */
const SILENT =
  'pre, button, svg, sup, annotation, [aria-hidden="true"], [data-non-copyable], .markdown-fenced-code-root, .generated-interface'

/** What a message says, a line for each block, without what only eyes can use. */
export function readSpokenText(message: Element): string {
  return [...message.querySelectorAll(ANSWER)].map(readText).join("\n")
}

function readText(node: Node): string {
  if (node instanceof Text) return node.data.replaceAll("\n", " ")
  if (!(node instanceof Element) || node.matches(SILENT)) return ""
  const text = Array.from(node.childNodes, readText).join("")
  if (node.matches("td, th")) return `${text}, `
  return BLOCKS.has(node.tagName) ? `\n${text}\n` : text
}
