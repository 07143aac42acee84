/*
 * Puts addresses of the app, of the service and of others through sessionIdFromUrl. The id comes
 * back decoded and without the query, so "s%20s?x=1" gives "s s".
 */
import { expect, it } from "vitest"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { getResolvedDesktopConfig } from "../../../service/account/index.ts"
import { sessionIdFromUrl } from "./sessionIdFromUrl.ts"

const service = new URL(getResolvedDesktopConfig().wendleURL).origin

// "%E0" stands in the project, which is not returned, yet the whole address then gives null.
it.each([
  { url: `${DESKTOP_APP_ORIGIN}/code/p/s%20s?x=1`, id: "s s" },
  { url: `${service}/code/p/s`, id: "s" },
  { url: "https://other.example/code/p/s", id: null },
  { url: `https://user@${new URL(service).host}/code/p/s`, id: null },
  { url: `${DESKTOP_APP_ORIGIN}/code/p`, id: null },
  { url: `${DESKTOP_APP_ORIGIN}/code/p/s/t`, id: null },
  { url: `${DESKTOP_APP_ORIGIN}/code/%E0/s`, id: null },
  { url: "no address", id: null }
])("$url", ({ url, id }) => {
  expect(sessionIdFromUrl(url)).toBe(id)
})
