import { expect, it } from "vitest"
import { editorFileUrl } from "./editors.ts"
import { fileLinkName } from "./fileLinkName.ts"
import { fileResourceHref } from "./fileResourceHref.ts"
import { homeFileUrl } from "./homeFileUrl.ts"
import { localFilePath } from "./localFilePath.ts"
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

it.each([
  { uri: "src/a b.txt", cwd: "/home/u/proj/", href: "file:///home/u/proj/src/a%20b.txt" },
  { uri: "src/a.txt", href: null },
  { uri: "", cwd: "/home/u", href: null },
  { uri: "https://a.test/b", cwd: "/home/u", href: null },
  { uri: "/a/100%#1?.md", href: "file:///a/100%25%231%3F.md" },
  { uri: String.raw`C:\Users\u\a.txt`, href: "file:///C:/Users/u/a.txt" },
  { uri: String.raw`src\a.txt`, cwd: String.raw`C:\proj`, href: "file:///C:/proj/src/a.txt" },
  { uri: String.raw`\\server\share\a.txt`, href: "file://server/share/a.txt" }
])("addresses the file $uri in $cwd", ({ uri, cwd, href }) => {
  expect(fileResourceHref(uri, cwd)).toBe(href)
})

it.each([
  { url: "file:///a/b%20c%FF.txt", path: "/a/b c%FF.txt" },
  { url: "file:///C:/Users/u/a.txt", path: String.raw`C:\Users\u\a.txt` },
  { url: "file://server/share/a.txt", path: null },
  { url: "https://a.test/b", path: null }
])("finds the path of $url", ({ url, path }) => {
  expect(localFilePath(new URL(url))).toBe(path)
})

it.each([
  { link: "/notes/issue#12.md#L4", name: "issue#12.md" },
  { link: "/notes/a%20b.md:12", name: "a b.md" },
  { link: "/notes/a.md#setup", name: "a.md" },
  { link: new URL("file:///notes/issue#12.md:4"), name: "issue#12.md" },
  { link: "~/notes/a.md", name: "a.md" },
  { link: "notes/a.md", name: "a.md" }
])("names the file of $link", ({ link, name }) => {
  expect(fileLinkName(link)).toBe(name)
})
