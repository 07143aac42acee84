/*
 * Turns the segments of a comparison into one Markdown tree. Each segment is parsed by itself; a
 * removed or added one gets its blocks marked, and its words too where it has a counterpart and
 * time is left. One `Pieces` goes through the whole run, so both halves of a pair share their
 * parsed trees and one word comparison.
 */
import { diffWordsWithSpace, type ChangeObject } from "diff"
import {
  parseMarkdown,
  type BlockNode,
  type List,
  type MarkdownNode,
  type Root
} from "#engines/markdown/index.ts"
import {
  DIFF_BLOCK_NODE_TYPE,
  DIFF_PROPERTY,
  type ChangeKind
} from "#shared/records/knowledge/difference.ts"
import type { LinkDefinitions } from "./linkDefinitions.ts"
import type { DiffSegment } from "./segments.ts"
import type { TimeLimit } from "./TimeLimit.ts"
import { applyDiffPartsToAst, getHighlightableText, joinWordAltParts } from "./wordMarks.ts"

type Changes = readonly ChangeObject<string>[]

/** What all pieces of one comparison share. */
export interface DiffContext {
  readonly definitions: Readonly<Record<"old" | "new", LinkDefinitions>>
  readonly limit: TimeLimit
}

/** The document with what has changed marked in it, old before new. */
export function buildKnowledgeMarkdownDiffAst(
  segments: readonly DiffSegment[],
  context: DiffContext
): Root {
  const pieces = new Pieces(context)
  const blocks: BlockNode[] = []
  for (const segment of segments) {
    const [first, ...others] = parseKnowledgeMarkdownDiffSegment(segment, pieces)
    const last = blocks.at(-1)
    // Items compared one by one come as lists of their own: `- a`, removed `- b`, added `- x` and
    // `- c` are four lists here and leave as one. Ordered lists stay apart.
    if (first && last && isBulletList(first) && isBulletList(last)) {
      const children = [...last.children, ...first.children]
      // A new object, because `last` may belong to a root that `Pieces` keeps and hands out again
      // for the same text.
      blocks[blocks.length - 1] = { ...last, children, spread: last.spread || first.spread }
    } else if (first) blocks.push(first)
    blocks.push(...others)
  }
  return { type: "root", children: blocks }
}

function parseKnowledgeMarkdownDiffSegment(
  segment: DiffSegment,
  pieces: Pieces
): readonly BlockNode[] {
  const { type, content } = segment
  if (type === "unchanged") return pieces.read(content, "new").children
  const { children } = buildKnowledgeInlineMarkdownDiffAst(segment, type, pieces)
  return children.map((block) => markChangedBlock(block, type) as BlockNode)
}

/** A piece with the words marked that its partner does not have. */
function buildKnowledgeInlineMarkdownDiffAst(
  { content, counterpartContent = null }: DiffSegment,
  kind: ChangeKind,
  pieces: Pieces
): Root {
  const [side, otherSide] = kind === "added" ? (["new", "old"] as const) : (["old", "new"] as const)
  const root = pieces.read(content, side)
  if (counterpartContent === null) return root
  const text = getHighlightableText(root)
  const other = getHighlightableText(pieces.read(counterpartContent, otherSide))
  if (text === "" && other === "") return root
  // The old text goes first for both kinds, so the second half of a pair finds the first one's
  // result under the same key.
  const changes = kind === "added" ? pieces.compare(other, text) : pieces.compare(text, other)
  if (!changes) return root
  // Without the other side's words the parts add up to this piece's own text: for `A c` and `A b
  // c` the added half keeps `A `, `b ` and `c`, with `b ` highlighted.
  const parts = changes
    .filter((change) => (kind === "added" ? !change.removed : !change.added))
    .map((change) => ({ content: change.value, highlighted: change[kind] }))
  return applyDiffPartsToAst(root, joinWordAltParts(parts), kind)
}

function markChangedBlock(block: MarkdownNode, kind: ChangeKind): MarkdownNode {
  const data = {
    ...block.data,
    hProperties: { ...block.data?.hProperties, [DIFF_PROPERTY]: kind }
  }
  switch (block.type) {
    case "paragraph":
    case "heading":
    case "listItem":
      return { ...block, data }
    case "blockquote":
    case "list":
      // The container itself gets no mark, only what is in it, so a list of changed items can
      // still join its neighbours.
      return {
        ...block,
        children: (block.children ?? []).map((child) => markChangedBlock(child, kind))
      }
    default:
      return {
        type: DIFF_BLOCK_NODE_TYPE,
        children: [block],
        data: { hProperties: { [DIFF_PROPERTY]: kind } }
      }
  }
}

const isBulletList = (block: BlockNode): block is List => block.type === "list" && !block.ordered

/** Reads each piece once, and compares each pair once. */
class Pieces {
  readonly #context: DiffContext
  readonly #roots = { old: new Map<string, Root>(), new: new Map<string, Root>() }
  readonly #changes = new Map<string, Map<string, Changes | null>>()

  constructor(context: DiffContext) {
    this.#context = context
  }

  read(content: string, side: "old" | "new"): Root {
    const known = this.#roots[side].get(content)
    if (known) return known
    const root = parseMarkdown(this.#context.definitions[side].addTo(content))
    this.#roots[side].set(content, root)
    return root
  }

  /** Null when there was no time left. */
  compare(old: string, now: string): Changes | null {
    const known = this.#changes.get(old)?.get(now)
    // Null counts as known: a pair that ran out of time is not tried again, and both halves stay
    // without word marks.
    if (known !== undefined) return known
    const timeout = this.#context.limit.left
    const changes = timeout === null ? null : (diffWordsWithSpace(old, now, { timeout }) ?? null)
    const ofOld = this.#changes.get(old) ?? new Map<string, Changes | null>()
    this.#changes.set(old, ofOld.set(now, changes))
    return changes
  }
}
