import { parseMarkdown, type Link, type MarkdownNode } from "#engines/markdown/index.ts"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import { createGeneratedImageLinkTransform } from "./createGeneratedImageLinkTransform.ts"

const transforms = [createGeneratedImageLinkTransform()]

/** By the chunk: one that does not change is read once. */
const imagePlacementHrefsCache = new WeakMap<object, readonly string[]>()

export function extractTextChunkPlacementHrefs(chunk: ChunkOf<"text">): readonly string[] {
  const { text } = chunk
  if (!text.includes("![")) return extractMarkdownLinkHrefs(text)
  const known = imagePlacementHrefsCache.get(chunk)
  if (known) return known
  const hrefs = extractMarkdownLinkHrefs(text)
  imagePlacementHrefsCache.set(chunk, hrefs)
  return hrefs
}

/** The addresses that a text links, and those of generated pictures in it. */
export function extractMarkdownLinkHrefs(text: string): readonly string[] {
  if (!text.includes("![")) return extractMarkdownLinks(text).map(({ url }) => url.trim())
  const hrefs: string[] = []
  const open: MarkdownNode[] = [parseMarkdown(text, { unstable_transforms: transforms })]
  for (let node = open.pop(); node; node = open.pop()) {
    if (node.type === "link") hrefs.push((node as Link).url.trim())
    if (node.children) open.push(...node.children.toReversed())
  }
  return hrefs
}

/** Looks only for "](address": enough to know what a text places, and much less work than reading it. */
function extractMarkdownLinks(text: string): readonly { readonly url: string }[] {
  const destination = /\]\(\s{0,9}(?:<([^<>\n]{1,2000})>|([^\s<>()]{1,2000}))/g
  return Array.from(text.matchAll(destination), ([, bracketed, plain]) => ({
    url: bracketed ?? plain ?? ""
  }))
}
