/*
 * Follows web addresses through matchWebAppLink to the link a program would get. The address cases
 * use the real webLinkApps; made-up apps from appWith supply targets that must be refused.
 */
import { expect, it } from "vitest"
import { matchWebAppLink, type WebLinkApp } from "./matchWebAppLink.ts"
import { slackAppUrl } from "./slackAppUrl.ts"
import { webLinkApps } from "./webLinkApps.ts"

const team = "T0123ABCD"

/** What the program is asked to open, when its workspace has this team's id. */
function appLink(href: string, apps: readonly WebLinkApp[] = webLinkApps): string | null {
  const target = matchWebAppLink(apps, new URL(href))?.target
  // A deferred target gets its address only from build, with the team's id; a ready one already
  // carries it.
  const url = target && ("build" in target ? target.build(team) : target.url)
  return url?.href ?? null
}

/**
 * Its route takes any path of a.test, so the outcome depends on the target alone.
 */
const appWith = (target: WebLinkApp["routes"][number]["target"]): WebLinkApp[] => [
  { id: "a", name: "A", schemes: ["a:"], routes: [{ host: /a\.test/, path: /.*/, target }] }
]

// "Docs" is looked up in lower case among Linear's website pages, so that address stays a web link
// although its path fits the route.
it.each([
  {
    web: `https://app.slack.com/client/${team}/C42/thread`,
    app: `slack://channel?team=${team}&id=C42`
  },
  {
    web: "https://acme.slack.com/archives/C42/p1612345678123456?thread_ts=1612345670.000001",
    app: `slack://channel?team=${team}&id=C42&message=1612345678.123456&thread_ts=1612345670.000001`
  },
  { web: "https://linear.app/acme/issue/ENG-1/a?b#c", app: "linear://acme/issue/ENG-1/a?b#c" },
  { web: "https://linear.app/Docs/project/milestones", app: null },
  { web: "https://linear.app/pricing", app: null },
  { web: "https://linear.app:444/acme/issue/ENG-1", app: null },
  { web: "https://me@linear.app/acme/issue/ENG-1", app: null },
  { web: "http://linear.app/acme/issue/ENG-1", app: null },
  { web: "https://linear.app.evil.test/acme/issue/ENG-1", app: null }
])("$web", ({ web, app }) => {
  expect(appLink(web)).toBe(app)
})

it("starts no other program, and survives a target that cannot be made", () => {
  const url = new URL("file:///bin/sh")
  expect(
    appLink(
      "https://a.test/",
      appWith(() => ({ _tag: "Ready", url }))
    )
  ).toBeNull()
  const build = () => url
  // This one does match, since its address is unknown until build runs; the wrapped build then
  // gives null for "file:".
  const deferred = appWith(() => ({ _tag: "Deferred", workspace: "a", build }))
  expect(appLink("https://a.test/", deferred)).toBeNull()
  // The throw is caught inside the match, and the route counts as not fitting.
  const broken = appWith(() => {
    throw new Error("broken")
  })
  expect(appLink("https://a.test/", broken)).toBeNull()
})

it("names no conversation of what is no team", () => {
  expect(slackAppUrl("../x", { channel: "C42" })).toBeNull()
})
