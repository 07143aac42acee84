/*
 * Parses short texts with the knowledge transforms and the heading ids together and compares the
 * nodes that come out. The names of documents need no parsing and are checked directly.
 */
import { expect, it } from "vitest"
import {
  extractPlainText,
  parseMarkdown,
  type MarkdownNode,
  type PhrasingNode
} from "#engines/markdown/index.ts"
import { HEADING_IDS_TRANSFORM } from "../table-of-contents/headingIdsTransform.ts"
import { getKnowledgeBaseDisplayName } from "./getKnowledgeBaseDisplayName.ts"
import {
  HIDE_KNOWLEDGE_HTML_COMMENTS_TRANSFORM,
  HIDE_KNOWLEDGE_METADATA_LINKS_TRANSFORM,
  NORMALIZE_KNOWLEDGE_URI_LINKS_TRANSFORM
} from "./knowledgeTransforms.ts"

const read = (text: string): readonly MarkdownNode[] =>
  parseMarkdown(text, {
    unstable_transforms: [
      HIDE_KNOWLEDGE_HTML_COMMENTS_TRANSFORM,
      HIDE_KNOWLEDGE_METADATA_LINKS_TRANSFORM,
      NORMALIZE_KNOWLEDGE_URI_LINKS_TRANSFORM,
      HEADING_IDS_TRANSFORM
    ]
  }).children

it("hides what a knowledge document keeps to itself", () => {
  // The block that is only a comment goes altogether. Within the paragraph the link and the
  // comment go but the spaces around them stay, which makes three before "too".
  const blocks = read("<!-- note -->\n\nSeen [x](knowledge-metadata:owner) <!-- a --> too")
  expect(
    blocks.map(({ children = [] }) => extractPlainText(children as readonly PhrasingNode[]))
  ).toEqual(["Seen   too"])
})

// The entry document comes back in its own spelling, and a lone `#` is dropped. An address that
// names no document, or is no knowledge link, stays as it was.
it.each([
  ["knowledge://dairy/knowledge.md#cold%20room", "/knowledge/dairy/KNOWLEDGE.md#cold%20room"],
  ["knowledge://dairy/a.md#", "/knowledge/dairy/a.md"],
  ["knowledge://dairy", "knowledge://dairy"],
  ["https://dairy.example/a.md", "https://dairy.example/a.md"]
])("leads %s to %s", (href, url) => {
  expect(read(`[a](${href})`)[0]?.children).toMatchObject([{ type: "link", url }])
})

// Punctuation does not count, so the second heading would repeat the first id and gets `-1`. A
// heading with nothing left is called `section`.
it("gives each heading an id of its own", () => {
  const ids = read("# Cold room!\n\n## Cold room\n\n## ?").map(({ data }) => data?.hProperties)
  expect(ids).toEqual([{ id: "cold-room" }, { id: "cold-room-1" }, { id: "section" }])
})

// An entry document takes the name of its folder, or the root's label when it lies at the top. The
// fallback is used when path and root label are both empty.
it.each([
  ["dairy/cold-room.md", "Knowledge", "Cold room"],
  ["dairy/KNOWLEDGE.md", "Knowledge", "Dairy"],
  ["KNOWLEDGE.md", "Knowledge", "Knowledge"],
  ["", "", "Document"]
])("calls %j below %j %s", (relativePath, rootLabel, name) => {
  const labels = { rootLabel, fallbackLabel: "Document", stripMarkdownExtension: true }
  expect(getKnowledgeBaseDisplayName({ relativePath, ...labels })).toBe(name)
})
