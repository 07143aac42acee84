import {
  extractPlainText,
  parseMarkdown,
  type Image,
  type Link,
  type MarkdownNode
} from "#engines/markdown/index.ts"
import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import { ToolWorkSchema } from "#shared/service/code/toolWork.ts"
import type { SessionMessage } from "../../session-records/index.ts"

/** Something that a message points at. */
export type Reference = Mention | FileReference

/** The address as it was written, and what the text calls it. */
export interface Mention {
  readonly type: "mention"
  readonly href: string
  readonly label: string
}

export interface FileReference {
  readonly type: "created_file" | "deleted_file"
  /** As the tool has told it. */
  readonly path: string
}

interface PlacedMention extends Mention {
  /** In characters. */
  readonly offset: number
}

const none: readonly Reference[] = []
const referencesByMessage = new WeakMap<object, readonly Reference[]>()
const referencesByChunk = new WeakMap<ContentChunk, readonly Reference[]>()

/** What an answer points at, in the order in which it is read. */
export function messageReferences(
  message: Pick<SessionMessage, "role" | "status" | "contentChunks">
): readonly Reference[] {
  if (message.role !== "assistant") return none
  const known = referencesByMessage.get(message)
  if (known) return known
  const isComplete = message.status === "complete"
  const references = message.contentChunks.flatMap((chunk) => {
    if (chunk.type === "text") {
      return isComplete && chunk._context?.type !== "reasoning" ? keptReferences(chunk) : none
    }
    return chunk.type === "tool_call" ? keptReferences(chunk) : none
  })
  // One that grows is another object with each piece.
  if (isComplete) referencesByMessage.set(message, references)
  return references
}

function keptReferences(chunk: ChunkOf<"text"> | ChunkOf<"tool_call">): readonly Reference[] {
  const known = referencesByChunk.get(chunk)
  if (known) return known
  const references = chunkReferences(chunk)
  if (chunk.type === "text" || chunk.isDone) referencesByChunk.set(chunk, references)
  return references
}

export function chunkReferences(
  chunk: ChunkOf<"text"> | ChunkOf<"tool_call">
): readonly Reference[] {
  if (chunk.type === "text") return textReferences(chunk.text)
  if (chunk.success === false || chunk.isInterrupted) return none
  const work = ToolWorkSchema.safeParse(chunk.publicArguments).data?.toolUIState
  if (work?.type !== "file") return none
  return work.operations.flatMap(({ type, uri: path }): readonly Reference[] => {
    if (type === "create") return [{ type: "created_file", path }]
    return type === "delete" ? [{ type: "deleted_file", path }] : none
  })
}

const textReferences = (text: string): readonly Mention[] =>
  [...markdownMentions(text), ...codeSpanMentions(text)]
    .toSorted((a, b) => a.offset - b.offset)
    .map(({ type, href, label }) => ({ type, href, label }))

/** Its links and pictures. */
export function markdownMentions(text: string): readonly PlacedMention[] {
  const mentions: PlacedMention[] = []
  let cursor = 0
  const visit = (node: MarkdownNode): void => {
    const label = labelOf(node)
    if (label !== null) {
      const { url: href } = node as Link | Image
      const found = text.indexOf(href, cursor)
      mentions.push({ type: "mention", href, label, offset: found === -1 ? cursor : found })
      if (found !== -1) cursor = found + href.length
    }
    node.children?.forEach(visit)
  }
  visit(parseMarkdown(text))
  return mentions
}

/** Null for what leads nowhere. */
function labelOf(node: MarkdownNode): string | null {
  if (node.type === "link") return extractPlainText((node as Link).children)
  if (node.type !== "image") return null
  return (node as Image).alt
}

/** Code between backticks that could be an address. What stands in a block of code is none. */
export function codeSpanMentions(text: string): readonly PlacedMention[] {
  const prose = blankFencedBlocks(text)
  return findCodeSpans(prose).flatMap(({ offset, code }) => {
    const href = code.trim()
    return href === "" || /\s/.test(href) ? [] : [{ type: "mention", href, label: "", offset }]
  })
}

/** With spaces in the place of the blocks, so that all else stays where it is. */
function blankFencedBlocks(text: string): string {
  let fence: string | null = null
  const lines = text.split("\n").map((line) => {
    const marks = /^ {0,3}(`{3,}|~{3,})/.exec(line)?.[1]
    if (fence === null && marks === undefined) return line
    if (fence === null) fence = marks!
    else if (marks?.startsWith(fence) && line.trim() === marks) fence = null
    return " ".repeat(line.length)
  })
  return lines.join("\n")
}

interface CodeSpan {
  readonly offset: number
  readonly code: string
}

/** A span ends with as many backticks as it begins with. */
function findCodeSpans(text: string): readonly CodeSpan[] {
  const runs = [...text.matchAll(/`+/g)].map(({ 0: marks, index }) => ({ marks, index }))
  const spans: CodeSpan[] = []
  /** By the backticks of a run where the next one of as many stands, found from the end. */
  const later = new Map<string, number>()
  const closing = runs.map(() => -1)
  for (let place = runs.length - 1; place >= 0; place--) {
    const { marks } = runs[place]!
    closing[place] = later.get(marks) ?? -1
    later.set(marks, place)
  }
  for (let place = 0; place < runs.length; place++) {
    const end = closing[place]!
    if (end === -1) continue
    const { marks, index: offset } = runs[place]!
    spans.push({ offset, code: text.slice(offset + marks.length, runs[end]!.index) })
    place = end
  }
  return spans
}
