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
