/*
 * Checks the cookie helpers against the cookie store and the fetch of a real shell session, which
 * unit tests with plain headers cannot show. All tests share one session, so cookies set by one
 * are still there for the next.
 */
import { once } from "node:events"
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { afterAll, expect, it } from "vitest"
import { startTestShell } from "../../../../desktop-shell/fixtures/startTestShell.ts"
import { getResolvedDesktopConfig } from "../getResolvedDesktopConfig.ts"
import { oidcFetch } from "./oidcCookies.ts"
import { setAppIdentityCookies } from "./setAppIdentityCookies.ts"
import { setLanguageCookie } from "./setLanguageCookie.ts"

const shell = startTestShell()
const { session } = shell
/**
 * Echoes the cookie header as the body, so a test can read what was really sent.
 */
const issuer = createServer(({ headers }, response) => response.end(headers.cookie))
afterAll(async () => {
  issuer.close()
  await shell.close()
})

it("tells the service which system asks", async () => {
  await setAppIdentityCookies(session)
  const cookies = await session.cookies.get(`${getResolvedDesktopConfig().wendleURL}api/trpc`)
  const values = Object.fromEntries(cookies.map(({ name, value }) => [name, value]))
  // The comparison is exact, so this test has to run before the language cookie is added to the
  // shared session.
  expect(values).toEqual({
    "desktop:is": "true",
    "desktop:is:mac": String(process.platform === "darwin"),
    "desktop:is:windows": String(process.platform === "win32"),
    "desktop:is:linux": String(process.platform === "linux")
  })
})

it("tells the service, in all its regions, which language its user reads", async () => {
  await setLanguageCookie(session, "ko")
  const { hostname } = new URL(getResolvedDesktopConfig().wendleURL)
  // The regional host gets the cookie only if it was set for a domain, as a cookie without one
  // stays with its exact host.
  for (const host of [hostname, `eu.${hostname}`]) {
    const cookies = await session.cookies.get(`https://${host}/`)
    expect(cookies.find(({ name }) => name === "lang")?.value).toBe("ko")
  }
})

it("shows an issuer none of the cookies that sign somebody in", async () => {
  await once(issuer.listen(0, "127.0.0.1"), "listening")
  const url = `http://127.0.0.1:${(issuer.address() as AddressInfo).port}/`
  // Both cookies fit the issuer's URL, but only `csrftoken` is on the allowed list. If the session
  // added its own cookies to the request, `session=1` would show up in the echo.
  for (const name of ["session", "csrftoken"]) await session.cookies.set({ name, value: "1", url })
  const answer = await oidcFetch(session)(url)
  expect(await answer.text()).toBe("csrftoken=1")
})
