/*
 * Checks what the service tells somebody who is not signed in, and somebody without the identity
 * of this service. Both tests share one running service, and `ask` turns a request that fails into
 * null, which keeps "no answer" apart from a refusal with a status.
 */
import { afterAll, beforeAll, expect, it } from "vitest"
import { fetchWithCookies } from "../../desktop-shell/session/fetchWithCookies.ts"
import { PrivateHosts } from "../../desktop-shell/session/PrivateHosts.ts"
import { CloudService } from "../../journeys/driver/CloudService.ts"
import { findServiceHost } from "../../main/service/account/index.ts"

const noCookies = { get: async () => [], set: async () => {}, remove: async () => {} }

let cloud: CloudService
beforeAll(async () => void (cloud = await CloudService.start()))
afterAll(() => cloud.remove())

/** The status of the answer, or nothing when there is none. */
async function ask(path: string, environment: NodeJS.ProcessEnv): Promise<number | null> {
  const hosts = new PrivateHosts(findServiceHost(environment))
  return fetchWithCookies(noCookies, hosts, `https://oska-cloud.localhost${path}`, {}).then(
    ({ status }) => status,
    () => null
  )
}

it("answers who is not signed in only when all that is asked is for everybody", async () => {
  // One name that needs a session is enough to refuse the whole batch.
  const answers = ["desktop.config", "desktop.config,desktop.config", "desktop.config,user.session"]
  const statuses = answers.map((names) =>
    ask(`/api/trpc/${names}?batch=1&input=%7B%7D`, cloud.environment)
  )
  expect(await Promise.all(statuses)).toEqual([200, 200, 401])
})

it.each([
  "/api/identity/self-service/login/api",
  "/api/trpc/desktop.config",
  "/api/chat",
  "/oidc/.well-known/openid-configuration"
])("tells another user of this machine nothing at %s", async (path) => {
  const { OSKA_SERVICE_IDENTITY: _, ...stranger } = cloud.environment
  expect(await ask(path, stranger)).toBeNull()
  // Shows that the path does answer with the identity, so the null above comes from its absence.
  // Any status will do.
  expect(await ask(path, cloud.environment)).not.toBeNull()
})
