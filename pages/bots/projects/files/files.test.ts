/*
 * Checks how the files of a post are listed and read, how the addresses of project files are taken
 * apart, and which preview a file gets. The constants are three shapes of a file: a link into a
 * project, a file carried in the post, and a link to the web.
 */
import { expect, it } from "vitest"
import { projectFileLink } from "../room/wireText.ts"
import { previewOf } from "./previewOf.ts"
import { parseProjectFileUri, roomFileContentOf, roomFilesOf } from "./roomFiles.ts"

const link = {
  type: "resource_link",
  uri: "project-file://regatta/plans/a%20b.md",
  name: "",
  mimeType: "text/markdown",
  size: 4
} as const
/**
 * The name is the last part of the address, decoded and without its query. The size is counted in
 * UTF-8 bytes, which for "é" are two.
 */
const inline = {
  type: "resource",
  resource: { uri: "memo://x/caf%C3%A9.txt?v=1", text: "é" }
} as const
const onWeb = { type: "resource_link", uri: "https://a.test/b.pdf", name: "b.pdf" } as const

it("lists the files of a post", () => {
  expect(
    roomFilesOf([{ type: "text", text: "a" }, link, inline, { type: "text", text: "b" }])
  ).toEqual([
    { uri: link.uri, name: link.uri, path: "plans/a b.md", mimeType: "text/markdown", size: 4 },
    { uri: inline.resource.uri, name: "café.txt", size: 2 }
  ])
})

it("gives what a post carries of a file", () => {
  expect(roomFileContentOf([inline], inline.resource.uri)).toMatchObject({ content: "é" })
  expect(roomFileContentOf([onWeb], onWeb.uri)).toEqual({ name: "b.pdf", url: onWeb.uri })
  expect(roomFileContentOf([link], link.uri)).not.toHaveProperty("url")
  expect(() => roomFileContentOf([link], "x")).toThrow("This message carries no file x.")
})

it("reads the project's files from their addresses, and no way out of their folder", () => {
  const uri = /\((.*)\)$/.exec(projectFileLink("regatta", "plans/a/ü.md"))![1]!
  expect(parseProjectFileUri(uri)).toEqual({ folder: "regatta", path: "plans/a/ü.md" })
  // Dots that lead upwards are refused also when they or the slash are encoded, as are an empty
  // path and a broken escape.
  for (const path of ["a/../../b.md", "a/%2E%2E/b.md", "..%2Fb.md", "", "%"]) {
    expect(parseProjectFileUri(`project-file://regatta/${path}`)).toBeNull()
  }
})

// The ending goes before the type: "a.PNG" is an image even as text/plain. A type counts without
// its parameters, case and outer spaces.
it.each([
  ["a.PNG", "text/plain", "image"],
  ["a.htm", undefined, "html"],
  ["a", "text/html; charset=utf-8", "html"],
  ["a.md", undefined, "markdown"],
  ["a", " Application/JSON; charset=utf-8", "text"],
  ["a.csv", undefined, "text"],
  ["a.bin", undefined, "none"]
])("shows %s of the type %s as %s", (name, mimeType, preview) => {
  expect(previewOf({ name, mimeType })).toBe(preview)
})
