/*
 * Checks that a drop on a row turns into neighbours, and that those neighbours turn back into the
 * expected order, without a page or a service. Each case sends the result of `getProjectReorder`
 * on to `applyProjectReorder`, so the two have to agree. Another test covers which projects are
 * listed, given what is known of their chats.
 */
import { expect, it } from "vitest"
import { getProjectsListedForTheirChats } from "./listedProjects.ts"
import { applyProjectReorder, getProjectReorder } from "./projectOrder.ts"

const ids = ["a", "b", "c"]

it.each([
  {
    move: ["c", "a", "before"],
    place: { previousProjectId: null, nextProjectId: "a" },
    order: "cab"
  },
  {
    move: ["a", "b", "after"],
    place: { previousProjectId: "b", nextProjectId: "c" },
    order: "bac"
  },
  { move: ["b", "a", "after"], place: null, order: "abc" },
  { move: ["b", "b", "before"], place: null, order: "abc" }
] as const)("moves $move", ({ move: [id, target, position], place, order }) => {
  const reorder = getProjectReorder(ids, id, target, position)
  // A `place` of null passes through `&&`, so moves that change nothing must give null itself.
  expect(reorder).toEqual(place && { id, ...place })
  const projects = ids.map((id) => ({ id }))
  const moved = reorder ? applyProjectReorder(projects, reorder) : projects
  expect(moved.map(({ id }) => id).join("")).toBe(order)
})

/**
 * A null count stands for chats that never arrived. A count of 2 gives an object with the keys 0
 * and 1.
 */
const aRead = (id: string, chatCount: number | null, isError = false) => {
  const chats = Object.fromEntries(Array(chatCount ?? 0).entries())
  return [{ id }, { isError, data: chatCount === null ? undefined : { chats } }] as const
}

it("lists projects for their chats, and those whose chats nobody could read", () => {
  const listed = getProjectsListedForTheirChats([
    aRead("full", 1),
    aRead("empty", 0),
    aRead("loading", null),
    aRead("failed", null, true),
    aRead("refreshed in vain", 1, true)
  ])
  expect(listed.map(({ id }) => id)).toEqual(["full", "failed", "refreshed in vain"])
})
