/*
 * Runs LinkOpener on a fake shell and checks both the outcome it returns and what left the app.
 * The start helper subscribes to the prompts of ExternalAppLaunch, notes each question in asked
 * and answers it when isAllowed is given. A test then registers programs by scheme, opens links
 * and compares opened and asked with what it expects. The tests cover schemes of other programs,
 * websites with a program of their own, and files of this machine.
 */
import { expect, it } from "@effect/vitest"
import { Context, Effect, Fiber, Stream } from "effect"
import { mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { pathToFileURL } from "node:url"
import type { ExternalAppLaunchPrompt } from "#shared/desktop/navigation/rpc.ts"
import { startShell } from "../fixtures/startShell.ts"
import { ExternalAppLaunch } from "./ExternalAppLaunch.ts"
import { LinkOpener } from "./LinkOpener.ts"

/** With a user who sees each question and answers it at once, or never. */
const start = Effect.fnUntraced(function* ({ isAllowed }: { isAllowed?: boolean } = {}) {
  const shell = yield* startShell()
  const { prompts, answer } = Context.get(shell.services, ExternalAppLaunch)
  const asked: ExternalAppLaunchPrompt[] = []
  yield* prompts.pipe(
    Stream.runForEach((prompt) => {
      // The stream also yields empty values, which are no question and must not be counted in
      // asked.
      if (!prompt) return Effect.void
      asked.push(prompt)
      return isAllowed === undefined ? Effect.void : answer(prompt.requestId, isAllowed)
    }),
    Effect.forkScoped({ startImmediately: true })
  )
  return { ...shell, ...Context.get(shell.services, LinkOpener), asked }
})

it.effect.each([
  { href: "mailto:a@b.test", isAllowed: true, outcome: "opened" },
  { href: "mailto:a@b.test", isAllowed: false, outcome: "declined" },
  { href: "nobodys:link", outcome: "no_application" },
  { href: "javascript:alert(1)", outcome: "blocked" },
  { href: "wendle://code", outcome: "blocked" }
])("asks before another program gets $href: $outcome", ({ outcome, href, isAllowed }) =>
  Effect.gen(function* () {
    const { programs, opened, asked, openLink } = yield* start({
      ...(isAllowed !== undefined && { isAllowed })
    })
    // All three schemes have a program here, so "blocked" for wendle and javascript cannot come
    // from a failed lookup. The scheme nobodys stays without one and gives "no_application".
    for (const scheme of ["mailto", "wendle", "javascript"]) programs.set(scheme, "A Program")
    expect(yield* openLink(href, "chat")).toBe(outcome)
    expect(opened).toEqual(outcome === "opened" ? [href] : [])
    const question = { _tag: "ExternalApp", source: "A chat", application: "A Program" }
    expect(asked).toMatchObject(isAllowed === undefined ? [] : [question])
  })
)

it.effect("asks one question at a time, and takes it back when the link is given up", () =>
  Effect.gen(function* () {
    // Without isAllowed the question is seen but gets no answer, so the first link stays pending
    // while the second is tried.
    const { programs, asked, openLink } = yield* start()
    programs.set("mailto", "Mail")
    const first = yield* Effect.forkChild(openLink("mailto:a@b.test", "chat"))
    // Gives the forked fiber turns until its question has arrived. Opening the second link earlier
    // could make that one the first to ask.
    while (asked.length === 0) yield* Effect.yieldNow
    expect(yield* openLink("mailto:c@d.test", "chat")).toBe("busy")
    // Giving up the first link must free the place for the next question. If it did not, asked
    // would stay at one entry and the loop below would not end.
    yield* Fiber.interrupt(first)
    yield* Effect.forkChild(openLink("mailto:e@f.test", "chat"))
    while (asked.length === 1) yield* Effect.yieldNow
  })
)

it.effect("opens no program when nobody can see the question", () =>
  Effect.gen(function* () {
    // Uses startShell directly, so nothing here subscribes to the prompts. Mail is registered,
    // which rules out "no_application" as the reason.
    const { services, programs, opened } = yield* startShell()
    programs.set("mailto", "Mail")
    expect(yield* Context.get(services, LinkOpener).openLink("mailto:a@b.test", "chat")).toBe(
      "failed"
    )
    expect(opened).toEqual([])
  })
)

const web = "https://linear.app/acme/issue/ENG-1"
const app = "linear://acme/issue/ENG-1"

it.effect.each([
  { when: "the user wants it", isAllowed: true, outcome: "opened_in_app", opened: [app, app] },
  { when: "the user does not", isAllowed: false, outcome: "opened", opened: [web, web] }
])("asks once where a website's links open: $when", ({ isAllowed, outcome, opened }) =>
  Effect.gen(function* () {
    const shell = yield* start({ isAllowed })
    shell.programs.set("linear", "Linear")
    expect(yield* shell.openLink(web, "chat")).toBe(outcome)
    // The second call finds the stored answer: after a yes it goes straight to the program, after
    // a no straight to the browser. That is why opened has two entries and asked just one.
    expect(yield* shell.openLink(web, "chat")).toBe(outcome)
    expect(shell.opened).toEqual(opened)
    expect(shell.asked).toHaveLength(1)
  })
)

it.effect("opens a website's links in the browser when its program is not here", () =>
  Effect.gen(function* () {
    const { openLink, openWebLinkInApp, opened, asked } = yield* start()
    expect(yield* openLink(web, "chat")).toBe("opened")
    // Unlike openLink, this has no fallback to the browser, so opened still holds only the link of
    // the call before.
    expect(yield* openWebLinkInApp(web, "chat")).toBe(false)
    expect({ opened, asked }).toEqual({ opened: [web], asked: [] })
  })
)

it.effect("opens a file of this machine in an editor, at its line", () =>
  Effect.gen(function* () {
    const folder = mkdtempSync(join(tmpdir(), "file-links-"))
    yield* Effect.addFinalizer(() => Effect.sync(() => rmSync(folder, { recursive: true })))
    writeFileSync(join(folder, "a b#1.ts"), "")
    // The # is added by hand below and therefore reads as the start of a fragment, although it
    // belongs to the file name "a b#1.ts".
    const { href } = pathToFileURL(join(folder, "a b"))
    const { programs, openLink, opened } = yield* start()
    // The file is looked up before the editors, so "no_application" also shows that it was found.
    expect(yield* openLink(`${href}#1.ts`, "terminal")).toBe("no_application")
    programs.set("zed", "Zed").set("cursor", "Cursor")
    const outcomes = yield* Effect.forEach(
      [`${href}#1.ts:12:4`, `${href}#2.ts`, "file://server/share/a.ts", "~/../a.ts"],
      (link) => openLink(link, "terminal")
    )
    // The second name does not exist, the third link has a host, and the last climbs out of the
    // home folder.
    expect(outcomes).toEqual(["opened", "missing", "blocked", "blocked"])
    // Cursor wins although Zed was registered first. The space and the # come out escaped, and
    // 12:4 is kept as line and column.
    expect(opened).toEqual([`cursor://file${folder}/a%20b%231.ts:12:4`])
  })
)
