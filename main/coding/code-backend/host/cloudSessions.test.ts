import { expect, it, onTestFinished, vi } from "vitest"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { startCoding } from "../../../../stand-ins/cloud/coding/fixtures/startCoding.ts"
import { CodeNotificationRelay } from "../contract/notifications/CodeNotificationRelay.ts"
import { installCodeNotificationRelay } from "../contract/notifications/streamCodeNotifications.ts"
import { followCloudSessions } from "./followCloudSessions.ts"
import { hasOpenedCode } from "./startCodeNotificationStreamDemand.ts"

const LONG = { timeout: 20_000 }

it("hears when a session of the cloud has ended its work, also in a gap", async () => {
  await using cloud = await startCoding()
  const { client, clock } = cloud
  const end = new AbortController()
  // The relay is installed for the whole module, so it is removed even when the test fails.
  onTestFinished(() => installCodeNotificationRelay(null))
  const openRelay = () =>
    installCodeNotificationRelay(new CodeNotificationRelay(client.notifications.events))
  openRelay()
  const heard = new Map<string, CodeSession["status"]>()
  const follow = async () => {
    const local = { getRunningBackend: () => null }
    for await (const { id, status } of followCloudSessions(client, local, end.signal)) {
      heard.set(id, status)
    }
  }
  const following = follow()
  const active = ["active", "active", "active"]
  // The gap may begin only once all three sessions were heard as active, since only those are
  // looked up one by one afterwards.
  await vi.waitFor(() => expect([...heard.values()]).toEqual(active), LONG)

  // With no relay, whatever changes during this hour of the cloud's clock can't arrive as a
  // notification and has to be read after the reopening.
  installCodeNotificationRelay(null)
  await clock.pass(60 * 60_000)
  openRelay()
  const readAll = async () => {
    const ids = [...heard.keys()]
    const sessions = await Promise.all(ids.map((id) => client.sessions.byId.query({ id })))
    return new Map(sessions.map(({ id, status }) => [id, status]))
  }
  await vi.waitFor(async () => expect(heard).toEqual(await readAll()), LONG)
  // Without this the comparison would also pass if no session had stopped working during the gap.
  expect([...heard.values()]).toContain("blocked")
  // Waiting for the loop after the abort shows that the signal ends the generator without an
  // error.
  end.abort()
  await following
})

const place = (path: string) => `https://app.oska.localhost${path}`

// One route under /code is enough, whatever the other organizations show, and its query does not
// matter. Damaged settings must give false and not throw.
it.each<{ when: string; settings: object; has: boolean }>([
  { when: "nothing is remembered", settings: {}, has: false },
  { when: "they have", settings: { hasOpenedCode: true }, has: true },
  { when: "they were elsewhere", settings: { mainViewRoutes: { a: place("/chat") } }, has: false },
  {
    when: "they were there in one organization",
    settings: { mainViewRoutes: { a: place("/chat"), b: place("/code/p?x=1") } },
    has: true
  },
  { when: "an older version says so", settings: { lastMainViewURL: place("/code") }, has: true },
  { when: "the settings are damaged", settings: { mainViewRoutes: [3] }, has: false }
])("knows who has opened code when $when", ({ settings, has }) => {
  const getSetting = (key: string): unknown => (settings as Record<string, unknown>)[key]
  expect(hasOpenedCode({ getSetting })).toBe(has)
})
