/*
 * Reads a room or a thread and returns the posts as the viewer should see them. What the service
 * sent lies in the query cache; unsent posts and pending reactions are laid over it on the way
 * out, so a new read doesn't wipe them. Older pages are joined into the same cache entry as the
 * newest one. Reacting goes the other way: first into the pending store, then to the service, and
 * its answer into the cache.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo, useState } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { usePageStore } from "../../../service/account-change/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { withPatience } from "../../procedures/index.ts"
import { invalidateFor } from "../client/invalidateFor.ts"
import { useOnWriteFailed, useProjectsClient } from "../client/ProjectsClientProvider.tsx"
import { projectsKeys } from "../client/projectsKeys.ts"
import { loadErrorOf } from "../client/useProjects.ts"
import type { ActorRef } from "../room/actors.ts"
import { updateRoomMessage } from "../room/cacheEdits.ts"
import {
  joinRoomPages,
  withLocalPosts,
  type RoomPage,
  type RoomPost,
  type RoomThread
} from "../room/posts.ts"
import { localPostsOf } from "../unsent/RoomOutbox.ts"
import { useRoomOutbox } from "../unsent/useRoomOutbox.ts"
import { hasReacted, pendingReactions, withPendingReactions } from "./pendingReactions.ts"
import { hasNewFiles, refreshedRoom } from "./refreshedRoom.ts"

/**
 * One shared array, because a new one on each render would make the memos below compute again.
 */
const noPosts: readonly RoomPost[] = []

/** The posts at the top of a room, with the viewer's own that are still on their way. */
export function useRoom(projectId: string) {
  const client = useProjectsClient()
  const queryKey = projectsKeys.roomTop(projectId)
  const query = useQuery(
    {
      queryKey,
      queryFn: async () => {
        const fresh = await client.getRoom(projectId)
        // Read after the await, so that older posts loaded in the meantime are part of what gets
        // merged.
        const known = queryClient.getQueryData<RoomPage>(queryKey)
        // The list of files is read less often than the room.
        if (known && hasNewFiles(known, fresh)) {
          invalidateFor(queryClient, { type: "drive", projectId })
        }
        return refreshedRoom(known, fresh)
      },
      ...withPatience
    },
    queryClient
  )
  const [older, setOlder] = useState<"idle" | "loading" | "failed">("idle")
  const cursor = query.data?.olderCursor ?? null
  const loadOlder = async (): Promise<void> => {
    // A null cursor means there is nothing older. After a failure the cursor is unchanged, so
    // calling again retries the same page.
    if (cursor === null || older === "loading") return
    setOlder("loading")
    try {
      const page = await client.getRoom(projectId, cursor)
      // Joins with what is cached now, not with what was there when loading began. If the entry is
      // gone, the updater returns undefined and nothing is written.
      queryClient.setQueryData<RoomPage>(queryKey, (known) => known && joinRoomPages(page, known))
      setOlder("idle")
    } catch {
      setOlder("failed")
    }
  }
  return {
    posts: useShownPosts(query.data?.messages ?? noPosts, projectId, null),
    older: cursor === null ? ("none" as const) : older,
    loadOlder,
    isLoading: query.isPending,
    loadError: loadErrorOf(query)
  }
}

/** A post with what was said about it. */
export function useRoomThread(projectId: string, parentId: string) {
  const client = useProjectsClient()
  const query = useQuery(
    {
      queryKey: projectsKeys.thread(projectId, parentId),
      // The thread's parent is also written to the room's cache, so both places show the same
      // version of the post.
      queryFn: async (): Promise<RoomThread> => {
        const thread = await client.getThread(projectId, parentId)
        // The room may have read the post long ago.
        updateRoomMessage(queryClient, projectId, parentId, () => thread.parent)
        return thread
      },
      ...withPatience
    },
    queryClient
  )
  const { data } = query
  // Wrapped in an array to go through the same hook as lists. It is empty until the thread has
  // loaded, which makes `parent` undefined.
  const parents = useMemo(() => (data ? [data.parent] : noPosts), [data])
  return {
    parent: useWithReactions(parents)[0],
    replies: useShownPosts(data?.replies ?? noPosts, projectId, parentId),
    isLoading: query.isPending,
    loadError: loadErrorOf(query)
  }
}

function useShownPosts(
  posts: readonly RoomPost[],
  projectId: string,
  parentId: string | null
): readonly RoomPost[] {
  const { unsent } = useRoomOutbox()
  // `parentId` is null for the top of the room, which picks the unsent posts that belong there and
  // not in a thread.
  const all = useMemo(
    () => withLocalPosts(posts, localPostsOf(unsent, projectId, parentId)),
    [posts, unsent, projectId, parentId]
  )
  return useWithReactions(all)
}

function useWithReactions(posts: readonly RoomPost[]): readonly RoomPost[] {
  const client = useProjectsClient()
  const pending = usePageStore(pendingReactions)
  return useMemo(() => {
    // Hands back the same array when nothing is pending, so whatever depends on it isn't computed
    // again.
    if (pending.length === 0) return posts
    const viewer: ActorRef = { kind: "person", id: client.viewer().id }
    return posts.map((post) => withPendingReactions(post, pending, viewer))
  }, [posts, pending, client])
}

/**
 * Shared by all callers of `useReact` on the page, so reactions go out one after another even from
 * different components.
 */
let lastReaction: Promise<unknown> = Promise.resolve()

/** Adds the viewer's reaction, or takes it back. */
export function useReact(): (post: RoomPost, emoji: string) => Promise<void> {
  const client = useProjectsClient()
  const onWriteFailed = useOnWriteFailed()
  const t = useTranslations("Bots.projects")
  return async (post, emoji) => {
    // The wanted state comes from the post as passed in. It should be the one on screen, pending
    // reactions included, or a quick second click would ask for the same state again.
    const isOn = !hasReacted(post, emoji, { kind: "person", id: client.viewer().id })
    const reaction = { postId: post.id, emoji, isOn }
    // Compares by identity: another entry for the same post and emoji stays when this one is done.
    // The store is read again at that moment, so later entries survive.
    const others = () => pendingReactions.get().filter((known) => known !== reaction)
    pendingReactions.set([...pendingReactions.get(), reaction])
    // Who changes their mind is understood in that order.
    const answer = lastReaction.then(() => client.react(post, emoji, isOn))
    // The chain goes on after a failure; without this catch, one rejected reaction would make all
    // later ones fail unsent. The error itself still reaches the await below.
    lastReaction = answer.catch(() => {})
    try {
      const { reactions } = await answer
      updateRoomMessage(queryClient, post.projectId, post.id, (known) => ({ ...known, reactions }))
    } catch {
      onWriteFailed(t("reaction_failed"))
    } finally {
      // Comes after the cache has the service's answer, so the reaction doesn't vanish in between.
      // After a failure this is what takes it off the screen.
      pendingReactions.set(others())
    }
  }
}
