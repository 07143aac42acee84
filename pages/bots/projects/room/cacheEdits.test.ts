/*
 * Runs the cache edits against a real QueryClient whose entries are set by hand, with no fetching.
 * The first test seeds a room's top list and one thread, edits both and reads them back by key.
 * The second sends the same mention twice to a project in which its owner has no bots yet.
 */
import { QueryClient } from "@tanstack/react-query"
import { expect, it } from "vitest"
import { projectsKeys } from "../client/projectsKeys.ts"
import { joinMentionedKivets, updatePosts, updateRoomMessage } from "./cacheEdits.ts"
import { localPostOf } from "./posts.ts"
import { mentionToken } from "./roomText.ts"

/**
 * Puts a fixed id over the random one, so that checks can name a post.
 */
const post = (id: string, parentId: string | null = null) => ({
  ...localPostOf({ projectId: "p", parentId, text: "", authorId: "nora" }),
  id
})

it("changes a post wherever it is shown, and makes up no list that nobody has read", () => {
  const cache = new QueryClient()
  updatePosts(cache, post("x"), () => [post("x")])
  // The updater gets undefined for an unread list and gives it back, so React Query creates no
  // entry.
  expect(cache.getQueryCache().getAll()).toEqual([])
  const [top, thread] = [projectsKeys.roomTop("p"), projectsKeys.thread("p", "a")]
  cache.setQueryData(top, { messages: [post("a")], olderCursor: null })
  cache.setQueryData(thread, { parent: post("a"), replies: [] })
  updatePosts(cache, post("b", "a"), (replies) => [...replies, post("b", "a")])
  updateRoomMessage(cache, "p", "a", (known) => ({ ...known, title: "New" }))
  expect(cache.getQueryData(top)).toMatchObject({ messages: [{ id: "a", title: "New" }] })
  expect(cache.getQueryData(thread)).toMatchObject({
    parent: { id: "a", title: "New" },
    replies: [{ id: "b", title: null }]
  })
})

it("brings a bot along that its owner mentions, once", () => {
  const cache = new QueryClient()
  const key = projectsKeys.project("p")
  const kivet = { id: "post", name: "Posty", avatarSeed: 0, avatarLook: null }
  cache.setQueryData(projectsKeys.myKivets(), [{ ...kivet, ownerId: "nora", activity: {} }])
  cache.setQueryData(key, { members: [{ person: { id: "nora" }, kivets: [] }] })
  // Both bots have the id "post" and differ only in their owner, so a match by id alone wouldn't
  // do.
  const text = ["nora", "idris"]
    .map((ownerId) => mentionToken({ kind: "kivet", ownerId, id: "post" }))
    .join(" ")
  joinMentionedKivets(cache, { ...post("a"), text })
  joinMentionedKivets(cache, { ...post("a"), text })
  // A leftover ownerId or activity would fail here, so the cut to four fields is checked as well.
  expect(cache.getQueryData(key)).toEqual({
    members: [{ person: { id: "nora" }, kivets: [kivet] }]
  })
})
