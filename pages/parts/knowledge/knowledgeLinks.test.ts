/*
 * Checks which document a link names, and that links made by toKnowledgeUri are read back as the
 * same path.
 */
import { expect, it } from "vitest"
import { parseKnowledgeBaseLinkHref, toKnowledgeUri } from "./parseKnowledgeBaseLinkHref.ts"

// Only the last segment takes the entry document's spelling; a folder called Knowledge.md keeps
// its own. An encoded ".." still steps up here, but an encoded slash gives null.
it.each([
  [" knowledge://dairy/a%20b.md?x#y ", "dairy/a b.md"],
  ["knowledge://knowledge/dairy/a.md", "dairy/a.md"],
  ["knowledge:///knowledge/dairy/a.md", "dairy/a.md"],
  ["/knowledge/x/../Knowledge.md/knowledge.MD#a", "Knowledge.md/KNOWLEDGE.md"],
  ["file:///knowledge/a.md", "a.md"],
  ["knowledge://dairy/%2E%2E/a.md", "a.md"],
  ["knowledge://dairy/a%2Fb.md", null],
  ["knowledge://dairy/%", null],
  ["knowledge:///../knowledge/a.md", null],
  ["/knowledge", null],
  ["/other/a.md", null],
  ["knowledge://dairy", null],
  ["https://knowledge/a.md", null]
])("reads %s as %s", (href, relativePath) => {
  const target = relativePath === null ? null : { path: `/knowledge/${relativePath}`, relativePath }
  expect(parseKnowledgeBaseLinkHref(href)).toEqual(target)
})

// A lone notes.md or a first folder called knowledge would be read as the host, so the link needs
// the host in front.
it.each(["dairy/a.md", "notes.md", "knowledge/a.md", "dairy/C# or 100%?.md"])(
  "names %s so that the link leads back to it",
  (relativePath) => {
    const uri = toKnowledgeUri(`/knowledge/${relativePath}`)
    expect(parseKnowledgeBaseLinkHref(uri)?.relativePath).toBe(relativePath)
  }
)
