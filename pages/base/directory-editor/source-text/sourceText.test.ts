/*
 * Checks how names and media types are taken apart, and whether the parts count as source text. A
 * bare string is tried as name, extension and media type at once.
 */
import { expect, it } from "vitest"
import { normalizeFilenameExtension, resolveFileTypeParts } from "./fileTypeParts.ts"
import { matchesSourceTextFile } from "./matchesSourceTextFile.ts"

// A dot in a directory's name does not count, so `v1.2/README` has no extension.
it.each([
  [".Env", "env"],
  ["notes.", undefined],
  ["a.tar.GZ", "gz"],
  ["v1.2/README", undefined],
  [".", undefined],
  ["", undefined]
])("reads the extension of %j", (name, extension) => {
  expect(normalizeFilenameExtension(name)).toBe(extension)
})

// `filename` wins over `name`, so `photo.png` beside `notes.md` is no source text.
it.each([
  ["main.rs", true],
  ["Py", true],
  ["Dockerfile", true],
  ["text/x-unheard-of; charset=utf-8", true],
  ["application/ld+json", true],
  ["photo.png", false],
  ["application/pdf", false],
  [{ name: "data", mimeType: "application/x-yaml" }, true],
  [{ filename: "photo.png", name: "notes.md" }, false],
  [{ name: "notes", metadata: { extension: ".md" } }, true],
  [{ name: "notes.md", type: "application/octet-stream" }, true],
  [{}, false]
])("tells whether %j is source text: %s", (input, isSourceText) => {
  expect(matchesSourceTextFile(resolveFileTypeParts(input))).toBe(isSourceText)
})
