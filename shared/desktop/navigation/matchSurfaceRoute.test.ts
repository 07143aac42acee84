/*
 * Runs rows of paths and hrefs through the route table: the first set pins which surface claims a
 * path and which segments remain, the second which hrefs count as cut short. Both share one whole
 * id.
 */
import { expect, it } from "vitest"
import { isCutShort, matchSurfaceRoute } from "./matchSurfaceRoute.ts"

const id = "0b5e1c1e-3f5e-4b1c-9a75-5a2b7f1f7c11"

// "/chat/settings" fails because only a whole id may follow "/chat"; a project takes any single
// segment.
it.each([
  { path: "/connections/oauth/callback", match: null },
  { path: "/connections", match: { surface: "chat", segments: [] } },
  { path: "/chat", match: { surface: "chat", segments: [] } },
  { path: `/chat/${id}`, match: { surface: "chat", segments: [id] } },
  { path: `/chat/${id}/more`, match: null },
  { path: "/chat/settings", match: null },
  { path: "/code/project/session", match: { surface: "code", segments: ["project", "session"] } },
  { path: "/work/projects", match: null },
  { path: "/work/projects/any name", match: { surface: "work", segments: ["any name"] } },
  { path: `/chat/projects/${id}`, match: { surface: "chat", segments: [id] } },
  { path: "/shared/canvas", match: null },
  { path: `/shared/canvas/${id}`, match: { surface: "chat", segments: [id] } },
  { path: "/", match: null }
])("$path", ({ path, match }) => {
  expect(matchSurfaceRoute(path)).toEqual(match)
})

// Without its last character the id has 35, the longest beginning that still counts.
// "/nowhere/0b5e" lies below no route.
it.each([
  { href: `/shared/canvas/${id.slice(0, 20)}?x=1`, isShort: true },
  { href: "/shared/canvas", isShort: true },
  { href: `/work/${id.slice(0, -1)}`, isShort: true },
  { href: `/shared/canvas/${id}`, isShort: false },
  { href: "/chat/settings", isShort: false },
  { href: "/nowhere/0b5e", isShort: false }
])("$href has lost a part: $isShort", ({ href, isShort }) => {
  expect(isCutShort(href)).toBe(isShort)
})
