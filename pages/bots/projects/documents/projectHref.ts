import { decodeUriPart } from "#shared/helpers/values/decodeUriPart.ts"

export const PROJECT_POST_PARAM = "post"
export const PROJECT_THREAD_PARAM = "thread"

export function projectHref(
  projectId: string,
  { postId, threadId }: { readonly postId?: string | null; readonly threadId?: string | null } = {}
): string {
  const query = new URLSearchParams()
  if (postId) query.set(PROJECT_POST_PARAM, postId)
  if (threadId) query.set(PROJECT_THREAD_PARAM, threadId)
  const page = `/bots/projects/${encodeURIComponent(projectId)}`
  return query.size === 0 ? page : `${page}?${query}`
}

export interface ProjectPostRef {
  readonly projectId: string
  readonly postId: string
  /** Of the thread that the link opens beside the room. */
  readonly threadId?: string
}

const PROJECT_PATH = /^\/bots\/projects\/([^/]+)$/

/** Null for what leads to no post. Links of bots come with the app's origin, or without any. */
export function projectPostOfHref(href: string | undefined, origin: string): ProjectPostRef | null {
  const isPath = href?.startsWith("/") === true && !href.startsWith("//")
  const url = URL.parse(href ?? "", isPath ? origin : undefined)
  if (url?.origin !== origin) return null
  const projectId = decodeUriPart(PROJECT_PATH.exec(url.pathname)?.[1])
  const postId = url.searchParams.get(PROJECT_POST_PARAM)
  const threadId = url.searchParams.get(PROJECT_THREAD_PARAM)
  return projectId && postId ? { projectId, postId, ...(threadId && { threadId }) } : null
}
