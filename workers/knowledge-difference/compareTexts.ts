import { FILE_HEADERS_ONLY, formatPatch, structuredPatch } from "diff"
import type { Difference, DifferenceQuestion } from "#shared/records/knowledge/difference.ts"
import { buildKnowledgeMarkdownDiffAst } from "./buildKnowledgeMarkdownDiffAst.ts"
import { LinkDefinitions } from "./linkDefinitions.ts"
import { readPatchLines, type PatchLine } from "./readPatchLines.ts"
import { buildSegments } from "./segments.ts"
import { TimeLimit } from "./TimeLimit.ts"

/** For all of a comparison. What is not found by then is shown without marks. */
export const KNOWLEDGE_DIFF_TIMEOUT_MS = 600

/** Says what has changed from one text to the next. */
export function compareTexts({ oldContent, newContent, path }: DifferenceQuestion): Difference {
  const limit = new TimeLimit(KNOWLEDGE_DIFF_TIMEOUT_MS)
  const lines = readPatchLines({ oldContent, newContent, limit }) ?? rewrite(oldContent, newContent)
  const definitions = { old: new LinkDefinitions(oldContent), new: new LinkDefinitions(newContent) }
  const root = buildKnowledgeMarkdownDiffAst(buildSegments(lines), { definitions, limit })
  return { root, patch: createPatch(lines, oldContent, newContent, path) }
}

/** Too much has changed to say what: all of the old text went, all of the new one came. */
const rewrite = (oldContent: string, newContent: string): readonly PatchLine[] => [
  { type: "removed", content: oldContent },
  { type: "added", content: newContent }
]

function createPatch(
  lines: readonly PatchLine[],
  oldContent: string,
  newContent: string,
  path: string
): string {
  if (lines.every(({ type }) => type === "unchanged")) return ""
  const name = path.replace(/^\//, "")
  const options = { context: 3, ignoreWhitespace: true, timeout: KNOWLEDGE_DIFF_TIMEOUT_MS }
  const old = withNewBlanks(lines, oldContent)
  const patch = structuredPatch(`a/${name}`, `b/${name}`, old, newContent, "", "", options)
  return patch ? formatPatch(patch, FILE_HEADERS_ONLY) : lines.map(toPatchText).join("")
}

/** The old text, but for white space that is all that has changed in its line. */
function withNewBlanks(lines: readonly PatchLine[], oldContent: string): string {
  const text = lines
    .filter(({ type }) => type !== "added")
    .map(({ content }) => content.replace(/\n?$/, "\n"))
    .join("")
  return oldContent.endsWith("\n") ? text : text.slice(0, -1)
}

const signs = { removed: "-", added: "+", unchanged: " " }

const toPatchText = ({ type, content }: PatchLine): string =>
  content.replace(/^(?=.|\n)/gm, signs[type])
