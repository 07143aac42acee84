/*
 * Edits posts, threads and project members straight in the query cache. The updaters return
 * undefined where an entry has no data, and React Query then writes nothing, so a single post
 * never passes for a whole list. They build new objects and leave the cached ones untouched.
 * updateRoomMessage takes the top list through updatePosts and goes through the threads itself, as
 * one post can stand in both.
 */
import type { QueryClient } from "@tanstack/react-query"
import type { KivetTile, Project } from "../client/Project.ts"
import { projectsKeys } from "../client/projectsKeys.ts"
import type { RoomPage, RoomPost, RoomThread } from "./posts.ts"
import { parseRoomText } from "./roomText.ts"

/** Changes the list in which a post stands, or is to stand. Nothing where nobody has read it. */
export function updatePosts(
  queryClient: QueryClient,
  { projectId, parentId }: Pick<RoomPost, "projectId" | "parentId">,
  update: (posts: readonly RoomPost[]) => readonly RoomPost[]
): void {
  if (parentId === null) {
    queryClient.setQueryData<RoomPage>(
      projectsKeys.roomTop(projectId),
      (page) => page && { ...page, messages: update(page.messages) }
    )
  } else {
    queryClient.setQueryData<RoomThread>(
      projectsKeys.thread(projectId, parentId),
      (thread) => thread && { ...thread, replies: update(thread.replies) }
    )
  }
}

/** Changes one post wherever it is shown. */
export function updateRoomMessage(
  queryClient: QueryClient,
  projectId: string,
  messageId: string,
  update: (post: RoomPost) => RoomPost
): void {
  // Other posts come back as the same objects; only the one that matches is replaced.
  const change = (post: RoomPost): RoomPost => (post.id === messageId ? update(post) : post)
  updatePosts(queryClient, { projectId, parentId: null }, (posts) => posts.map(change))
  // A top post is also the parent of its own thread, and an id doesn't tell whose reply a post is,
  // so all cached threads of the project are gone through.
  queryClient.setQueriesData<RoomThread>(
    { queryKey: projectsKeys.threads(projectId) },
    (thread) => thread && { parent: change(thread.parent), replies: thread.replies.map(change) }
  )
}

/** Whoever mentions a bot of their own brings it into the project. */
export function joinMentionedKivets(
  queryClient: QueryClient,
  { author, projectId, text }: Pick<RoomPost, "author" | "projectId" | "text">
): void {
  // From here on author.id is a person's id, which the members are compared with below.
  if (author.kind !== "person") return
  const mentioned = parseRoomText(text).flatMap((part) =>
    part.kind === "mention" && part.target.kind === "kivet" ? part.target : []
  )
  // While the viewer's own bots aren't loaded, nobody joins.
  const own = queryClient.getQueryData<readonly KivetTile[]>(projectsKeys.myKivets()) ?? []
  const joining = own.filter((tile) =>
    mentioned.some(({ ownerId, id }) => ownerId === tile.ownerId && id === tile.id)
  )
  if (joining.length === 0) return
  queryClient.setQueryData<Project>(
    projectsKeys.project(projectId),
    (project) =>
      project && {
        ...project,
        members: project.members.map((member) => {
          // Only the author's own entry gains bots; other members stay the same objects.
          if (member.person.id !== author.id) return member
          // Bots that are there already are skipped, so a second mention adds nothing.
          const present = new Set(member.kivets.map(({ id }) => id))
          const added = joining
            .filter(({ id }) => !present.has(id))
            .map(({ id, name, avatarSeed, avatarLook }) => ({ id, name, avatarSeed, avatarLook }))
          return { ...member, kivets: [...member.kivets, ...added] }
        })
      }
  )
}
