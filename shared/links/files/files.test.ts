import { expect, it } from "vitest"
import { editorFileUrl } from "./editors.ts"
import { homeFileUrl } from "./homeFileUrl.ts"
import { pathLocations } from "./pathLocations.ts"
import { toLines } from "./toLines.ts"
import { withFragmentInFileName } from "./withFragmentInFileName.ts"

it.each([
  { numbers: ["20", undefined, "10"], lines: { line: 10, column: null, endLine: 20 } },
  { numbers: ["5", undefined, "0"], lines: { line: 5, column: null, endLine: 5 } },
  { numbers: ["5", "2", undefined], lines: { line: 5, column: 2, endLine: 5 } },
  { numbers: ["0"], lines: null },
  { numbers: ["3", "0"], lines: null }
] as const)("reads the place $numbers", ({ numbers: [line, column, endLine], lines }) => {
  expect(toLines(line, column, endLine)).toEqual(lines)
})

it.each([
  { url: "file:///notes/issue#12.md#L4", mended: "file:///notes/issue%2312.md#L4" },
  { url: "file:///notes/issue#12.md:4", mended: "file:///notes/issue%2312.md:4" },
  { url: "file:///code/C#", mended: "file:///code/C%23" },
  { url: "file:///code/C#/what?/Makefile", mended: "file:///code/C%23/what%3F/Makefile" },
  { url: "file:///notes/a.md#L4", mended: "file:///notes/a.md#L4" },
  { url: "file:///notes/a.md#setup", mended: "file:///notes/a.md#setup" },
  { url: "file:///notes/a#b/../../secret.md", mended: "file:///notes/a#b/../../secret.md" },
  { url: "file:///notes/a#b/%2E./secret.md", mended: "file:///notes/a#b/%2E./secret.md" },
  { url: "file:///notes/a#b%2Fsecret.md", mended: "file:///notes/a#b%2Fsecret.md" },
  { url: "https://a.test/issue#12.md", mended: "https://a.test/issue#12.md" }
])("gives a file its whole name back: $url", ({ url, mended }) => {
  expect(withFragmentInFileName(new URL(url)).href).toBe(mended)
})

it.each([
  { url: "file:///a/b.ts", locations: ["file:///a/b.ts"] },
  { url: "file:///a/b.ts#L3-L5", locations: ["file:///a/b.ts 3:null-5"] },
  { url: "file:///a/b.ts:12:4", locations: ["file:///a/b.ts:12:4", "file:///a/b.ts 12:4-12"] },
  {
    url: "file:///a/b.ts:12#L3",
    locations: ["file:///a/b.ts:12 3:null-3", "file:///a/b.ts 3:null-3"]
  },
  { url: "file:///a/b.ts:0", locations: ["file:///a/b.ts:0"] }
])("finds the places that $url may mean", ({ url, locations }) => {
  const found = pathLocations(new URL(url)).map(({ url, lines }) =>
    lines ? `${url.href} ${lines.line}:${lines.column}-${lines.endLine}` : url.href
  )
  expect(found).toEqual(locations)
})

it.each([
  { link: "~/a b/100%.md", url: "file:///home/u/a%20b/100%25.md" },
  { link: "~/#notes.md", url: "file:///home/u/%23notes.md" },
  { link: "~/", url: null },
  { link: "~/../x", url: null },
  { link: "~/a/%2e%2e/%2E./x", url: null },
  { link: String.raw`~/a\..\..\x`, url: null },
  { link: "~//etc/passwd", url: null },
  { link: "~/x ", url: null },
  { link: "~/x\ty", url: null },
  { link: "/etc/passwd", url: null }
])("keeps a link inside the home folder: $link", ({ link, url }) => {
  expect(homeFileUrl(link, new URL("file:///home/u/"))?.href ?? null).toBe(url)
})

it.each([
  { path: "/home/u/a b#1?.ts", at: null, url: "vscode://file/home/u/a%20b%231%3F.ts" },
  { path: "/ü\uD800", at: null, url: "vscode://file/%C3%BC%EF%BF%BD" },
  { path: "/a.ts", at: toLines("3"), url: "vscode://file/a.ts:3:1" },
  {
    path: String.raw`C:\Users\u\a.ts`,
    at: toLines("3", "7"),
    url: "vscode://file/C:/Users/u/a.ts:3:7"
  }
])("opens $path in an editor", ({ path, at, url }) => {
  expect(editorFileUrl("vscode", path, at)).toBe(url)
})
