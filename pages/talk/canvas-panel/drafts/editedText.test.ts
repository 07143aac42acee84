/*
 * Checks that opening a document's text and putting it back is a round trip: a fence around the
 * text survives, unless the new text breaks it, and a project keeps its files.
 */
import { expect, it } from "vitest"
import { aCanvas } from "#shared/records/canvas/fixtures/aCanvas.ts"
import { applyEditedText, readEditedText, readProject, writeProject } from "./editedText.ts"

// Only the fence lines go, not blank lines inside: in the last row the text runs from index 7 to
// 12, which leaves "\n  a\n".
it.each([
  { type: "text/markdown", content: " # Plan\n", text: " # Plan\n" },
  { type: "text/markdown", content: "```md\n# Plan\n```\n", text: "# Plan" },
  { type: "text/markdown", content: "```js\na\n```", text: "```js\na\n```" },
  { type: "code", content: "\n```js\n\n  a\n\n```\n", text: "\n  a\n" }
])("opens $content of $type, and leaves what stands around it", ({ type, content, text }) => {
  const canva = aCanvas({ type, content })
  expect(readEditedText(canva)).toBe(text)
  expect(applyEditedText(canva, text)).toEqual({ content })
})

it("lets go of a fence that no longer holds the text", () => {
  const canva = aCanvas({ type: "code", content: "```js\na\n```" })
  expect(applyEditedText(canva, "a\n```\nb")).toEqual({ content: "a\n```\nb" })
  expect(applyEditedText(canva, "")).toEqual({ content: "" })
})

// Only the entry file is mirrored in `content`, so adding "App.jsx" changes `folder` alone.
it("keeps all files of a project, also of one that was a single text", () => {
  const canva = aCanvas({ type: "react", content: "start()" })
  const { files, ...project } = readProject(readEditedText(canva))
  const folder = { ...project, files: { ...files, "App.jsx": { content: "app" } } }
  expect(applyEditedText(canva, writeProject(folder))).toEqual({ content: "start()", folder })
})
