/*
 * Checks the pure functions behind links with tables of inputs and expected results. They cover
 * what an address names, how commands are grouped in a menu, and where the pictures of a session
 * are loaded from and what they are called.
 */
import { expect, it } from "vitest"
import type { UriCommand } from "../opening/UriCommands.ts"
import { getSessionFileUrlResolver } from "../session-files/getSessionFileUrlResolver.ts"
import { imageFileName } from "../session-files/imageFileName.ts"
import { menuEntries } from "./menuEntries.ts"
import { moduleLinkTarget } from "./moduleLinkTarget.ts"

const home = new URL("file:///home/u/")

// `target` is either the full address or the kind of a target without one. `~/../x` leaves the
// home folder and so stays "home", and a relative path needs a workspace. The disk path gives a
// URL even with `opensFiles: false`, because it is matched before that flag is looked at. `%26`
// has to stay escaped, or the query would fall into two parameters at the "&".
it.each([
  { href: "~/notes/a.md", context: { home }, target: "file:///home/u/notes/a.md" },
  { href: "~/notes/a.md", context: {}, target: "home" },
  { href: "~/../x", context: { home }, target: "home" },
  { href: "/a/b c.ts:12", context: {}, target: "file:///a/b%20c.ts:12" },
  { href: "/a/b.ts", context: { opensFiles: false }, target: "none" },
  { href: "src/a.ts#L4", context: { workspace: "/proj/" }, target: "file:///proj/src/a.ts#L4" },
  { href: "src/a.ts", context: {}, target: "none" },
  { href: String.raw`C:\a\b.ts`, context: { opensFiles: false }, target: "file:///C:/a/b.ts" },
  { href: "C:%5Ca%5Cb.ts:4", context: {}, target: "file:///C:/a/b.ts:4" },
  { href: "https://a.test/?q=a%26b", context: {}, target: "https://a.test/?q=a%26b" },
  { href: "linear://issue/1", context: {}, target: "linear://issue/1" }
])("finds what $href names in $context", ({ href, context, target }) => {
  // Files may be opened unless a row says otherwise.
  const found = moduleLinkTarget(href, { opensFiles: true, ...context })
  expect("url" in found ? found.url.href : found.kind).toBe(target)
})

/**
 * The cast is enough because grouping reads only `group` and compares commands by identity.
 */
const aCommand = (title: string, group?: string) => ({ title, group }) as UriCommand

/**
 * A command becomes its title, and a submenu its title with the number of commands in it.
 */
const shape = (commands: readonly UriCommand[]) =>
  menuEntries(commands).map((entry) =>
    entry.kind === "command" ? entry.command.title : [entry.title, entry.commands.length]
  )

it("puts only large groups into a menu of their own", () => {
  const editors = ["a", "b", "c"].map((title) => aCommand(title, "Editors"))
  const preview = aCommand("preview")
  expect(shape([...editors, preview])).toEqual(["a", "b", "c", "preview"])
  // The fourth editor passes the limit of three. Though it comes after "preview", the submenu
  // stands where "a" stood.
  expect(shape([...editors, preview, aCommand("d", "Editors")])).toEqual([
    ["Editors", 4],
    "preview"
  ])
})

// The "host:" prefix marks what went through the resolver of the host. An address with two slashes
// or a "~" is passed on as it is, and a scheme that is not known here gives an empty address.
it.each([
  { reference: "src/a%20b.png", url: "host:/proj/src/a b.png" },
  { reference: "/a/b.png", url: "host:/a/b.png" },
  { reference: "file:///a/b%20c.png", url: "host:/a/b c.png" },
  { reference: "//a.test/b.png", url: "//a.test/b.png" },
  { reference: "~/a.png", url: "~/a.png" },
  { reference: "https://a.test/b.png", url: "https://a.test/b.png" },
  { reference: "session-file:a.png", url: "" }
])("loads the picture $reference of a session from $url", ({ reference, url }) => {
  const hosts = new Map([["local", (path: string) => `host:${path}`]])
  const place = { currentHostKind: "local", cwd: "/proj/" }
  expect(getSessionFileUrlResolver(place, hosts)?.(reference)).toBe(url)
  // A host kind without an entry in the map gives no resolver at all.
  expect(getSessionFileUrlResolver({ ...place, currentHostKind: "cloud" }, hosts)).toBeNull()
})

// An address without a path is called by its host, and a lone "~" keeps its name.
it.each([
  ["https://a.test/", "a.test"],
  ["https://a.test/b/c.png?d", "c.png"],
  ["/a/b.png#L4", "b.png"],
  [String.raw`C:\a\b.png`, "b.png"],
  ["~", "~"],
  ["~/a.png", "a.png"]
])("calls the picture %s %s", (file, name) => {
  expect(imageFileName(file)).toBe(name)
})
