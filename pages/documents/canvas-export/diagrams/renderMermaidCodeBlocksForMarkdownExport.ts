import { drawPlainDiagram, type PlainDiagram } from "./drawPlainDiagram.ts"
import { findMermaidCodeFences, type MermaidCodeFence } from "./findMermaidCodeFences.ts"

export const MAX_MERMAID_EXPORT_BLOCKS = 50
const MAX_MERMAID_EXPORT_BLOCK_CHARACTERS = 50_000

/** What takes the place of a diagram's block. Undefined leaves the block as it is. */
type Replace = (source: string, fence: MermaidCodeFence) => Promise<string | undefined>

/** The text with its diagrams as drawings, which any program can show. */
export const renderMermaidCodeBlocksForMarkdownExport = (
  markdown: string,
  mermaidCodeFenceMatches: readonly MermaidCodeFence[]
): Promise<string> =>
  replaceDiagrams(markdown, mermaidCodeFenceMatches, renderMermaidBlockAsSvgFence)

/** The text's diagrams by their source, for whoever draws the text. */
export async function drawDiagrams(markdown: string): Promise<ReadonlyMap<string, PlainDiagram>> {
  const diagrams = new Map<string, PlainDiagram>()
  await replaceDiagrams(markdown, findMermaidCodeFences(markdown), async (source) => {
    const diagram = await drawPlainDiagram(source)
    if (diagram) diagrams.set(source, diagram)
    return undefined
  })
  return diagrams
}

/** Only so many are drawn, and none that is too long: an export has to end. */
async function replaceDiagrams(
  markdown: string,
  fences: readonly MermaidCodeFence[],
  replace: Replace
): Promise<string> {
  const parts: string[] = []
  let copied = 0
  let taken = 0
  for (const fence of fences) {
    const { index, block, indent } = fence
    parts.push(markdown.slice(copied, index))
    copied = index + block.length
    const source = removeIndent(fence.source, indent).trim()
    const isTaken =
      taken < MAX_MERMAID_EXPORT_BLOCKS && source.length <= MAX_MERMAID_EXPORT_BLOCK_CHARACTERS
    if (isTaken) taken += 1
    parts.push((isTaken ? await replace(source, fence) : undefined) ?? block)
  }
  return parts.join("") + markdown.slice(copied)
}

async function renderMermaidBlockAsSvgFence(
  source: string,
  { leadingNewline, indent, lineEnding }: MermaidCodeFence
): Promise<string | undefined> {
  const drawing = await drawPlainDiagram(source)
  return (
    drawing &&
    `${leadingNewline}${indent}\`\`\`svg${lineEnding}${drawing.svg}${lineEnding}${indent}\`\`\``
  )
}

const removeIndent = (source: string, indent: string): string =>
  indent === ""
    ? source
    : source
        .split("\n")
        .map((line) => (line.startsWith(indent) ? line.slice(indent.length) : line))
        .join("\n")
