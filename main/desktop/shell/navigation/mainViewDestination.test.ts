/*
 * Checks where `resolveMainViewLink` sends a link, written as one string: `app` or `out` with the
 * full address, or null when it leads nowhere. The rows cover paths of the app, links to the
 * configured service, pages that exist on the website alone, and foreign addresses.
 */
import { expect, it } from "vitest"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { getResolvedDesktopConfig } from "../../../service/account/index.ts"
import { resolveMainViewLink } from "./mainViewDestination.ts"

/**
 * Taken from the configuration, so the rows hold for whichever service the app is set up with.
 */
const service = new URL(getResolvedDesktopConfig().wendleURL).origin

it.each([
  { href: "/code/p/s?x=1", leads: `app ${DESKTOP_APP_ORIGIN}/code/p/s?x=1` },
  { href: `${service}/code/p/s#y`, leads: `app ${DESKTOP_APP_ORIGIN}/code/p/s#y` },
  { href: `${service}//code/p`, leads: `app ${DESKTOP_APP_ORIGIN}/code/p` },
  { href: `${service}/elsewhere`, leads: `out ${service}/elsewhere` },
  { href: "/terms?x=1", leads: `out ${service}/terms?x=1` },
  { href: "/termsandmore", leads: `app ${DESKTOP_APP_ORIGIN}/termsandmore` },
  { href: "/assets/index.js", leads: null },
  { href: "/api/files/1", leads: null },
  { href: String.raw`/\example.com/code`, leads: "out https://example.com/code" },
  { href: "mailto:a@b.test", leads: "out mailto:a@b.test" },
  { href: "https://", leads: null }
])("$href leads to $leads", ({ href, leads }) => {
  const destination = resolveMainViewLink(href)
  const where = destination?.kind === "bundled-app" ? "app" : "out"
  // A null destination passes through `&&` as null, which is what the rows without a target
  // expect.
  expect(destination && `${where} ${destination.url.href}`).toBe(leads)
})
