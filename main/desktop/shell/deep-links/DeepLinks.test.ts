/*
 * Starts a shell from the fixture for each case, hands a link to DeepLinks and looks at what came
 * of it, from pages loaded to addresses opened outside the app. Later cases cover what the user is
 * told, a link that waits for a sign-in and a connector's way back to the service.
 */
import { expect, it } from "@effect/vitest"
import { Context, Effect, Fiber, Stream } from "effect"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { getResolvedDesktopConfig } from "../../../service/account/index.ts"
import { startShell } from "../fixtures/startShell.ts"
import { LinkOpenFeedback } from "../links/LinkOpenFeedback.ts"
import { Navigation } from "../navigation/Navigation.ts"
import { DeepLinks } from "./DeepLinks.ts"

const service = new URL(getResolvedDesktopConfig().wendleURL).origin

it.effect.each([
  { link: "wendle://code/project/session?x=1", loads: "/code/project/session?x=1" },
  { link: "wendle://./code", loads: "/code" },
  { link: "wendle://code-session/a%20b", loads: "/code?session=a%20b" },
  { link: "wendle://nowhere/at/all" },
  { link: "wendle://auth/provider?code=1", authCallback: true },
  { link: "wendle://./auth/session-token-exchange", authCallback: true },
  { link: "no address" },
  {
    link: "wendle://connections/oauth/callback?integration_id=7&success=true",
    posts: { outcome: "success", connectorId: "7" }
  },
  {
    link: "wendle://connections/oauth/callback?integration_id=7&success=true&error=no",
    posts: { outcome: "error", connectorId: "7" }
  },
  {
    link: `wendle://connections/oauth/callback?integration_id=7&return_to=/\\evil.example`,
    posts: { outcome: "none" }
  }
])("$link", ({ link, loads, posts, authCallback = false }) =>
  Effect.gen(function* () {
    const { page, services, authCallbacks, opened } = yield* startShell()
    yield* Context.get(services, DeepLinks).handleURL(link)
    // All four results are compared at once, so a row also proves that nothing else happened: a
    // field it leaves out means none.
    expect({
      loads: page.loads,
      posts: page.posts.map(({ data }) => data),
      authCallbacks,
      opened
    }).toEqual({
      loads: loads ? [`${DESKTOP_APP_ORIGIN}${loads}`] : [],
      posts: posts ? [posts] : [],
      authCallbacks: authCallback ? [link] : [],
      opened: []
    })
  })
)

it.effect.each([
  { link: "wendle://nowhere/at/all", outcome: "missing" },
  { link: "wendle://shared/canvas/0b5e1c1e-3f5e-4b1", outcome: "incomplete" }
])("tells the user that $link leads nowhere, also once there is a page: $outcome", (row) =>
  Effect.gen(function* () {
    const { services } = yield* startShell()
    const { toTell } = Context.get(services, LinkOpenFeedback)
    const { handleURL } = Context.get(services, DeepLinks)
    yield* handleURL(row.link)
    // Nobody was listening when this was reported, so the report has to be kept for the first who
    // asks.
    expect(yield* Stream.runHead(toTell)).toMatchObject({ value: { outcome: row.outcome } })
    // This time the listener comes first. Starting the fiber at once makes it wait before the link
    // is handled.
    const told = yield* Effect.forkChild(Stream.runHead(toTell), { startImmediately: true })
    yield* handleURL(row.link)
    expect(yield* Fiber.join(told)).toMatchObject({ value: { outcome: row.outcome } })
  })
)

it.effect("holds the page of a link until somebody has signed in", () =>
  Effect.gen(function* () {
    const { page, services } = yield* startShell({ hasAuthSession: false })
    yield* Context.get(services, DeepLinks).handleURL("wendle://code/p/s")
    expect(page.loads).toEqual([])
    // The path was held, not lost: it comes back as the page to open once an organization is
    // entered.
    expect(Context.get(services, Navigation).enterOrganization("a")).toEqual({
      status: "open",
      path: "/code/p/s"
    })
  })
)

it.effect("takes a connector's sign-in on to the service's own pages", () =>
  Effect.gen(function* () {
    const { services, opened } = yield* startShell()
    // Encoding keeps "?a=1" inside the value of `return_to`, where it would otherwise read as part
    // of the link's own query.
    const back = encodeURIComponent("/api/connected?a=1")
    yield* Context.get(services, DeepLinks).handleURL(
      `wendle://connections/oauth/callback?integration_id=7&return_to=${back}`
    )
    expect(opened).toEqual([`${service}/api/connected?a=1&integration_id=7`])
  })
)
