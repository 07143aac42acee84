/*
 * Puts each path through the check twice, as shipped and with a development server, so a row shows
 * which paths only the latter adds.
 */
import { expect, it } from "vitest"
import { isAppOriginAssetPath } from "./isAppOriginAssetPath.ts"

// "%2f" and "%5c" decode to separators, which leaves ".." as a part of its own, and "%E0%A4%A"
// cannot be decoded. All three are refused before a prefix is compared.
it.each([
  { path: "/assets/start-1a2b.js", shipped: true, dev: true },
  { path: "/fonts/a.woff2", shipped: true, dev: true },
  { path: "/robots.txt", shipped: true, dev: true },
  { path: "/", shipped: false, dev: false },
  { path: "/chat/1", shipped: false, dev: false },
  { path: "/assets/..%2f..%2fsettings.json", shipped: false, dev: false },
  { path: "/assets/..%5csettings.json", shipped: false, dev: false },
  { path: "/assets/%E0%A4%A", shipped: false, dev: false },
  { path: "/@vite/client", shipped: false, dev: true },
  { path: "/shell/StartPage.tsx", shipped: false, dev: true }
])("$path", ({ path, shipped, dev }) => {
  expect(isAppOriginAssetPath(path, { dev: false })).toBe(shipped)
  expect(isAppOriginAssetPath(path, { dev: true })).toBe(dev)
})
