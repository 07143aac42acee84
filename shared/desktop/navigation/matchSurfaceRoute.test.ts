import { expect, it } from "vitest"
import { matchSurfaceRoute } from "./matchSurfaceRoute.ts"

const id = "0b5e1c1e-3f5e-4b1c-9a75-5a2b7f1f7c11"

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
