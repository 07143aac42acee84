/** By project, which of its chats are unread. A chat stands under one project at most, and none is empty. */
export type UnreadProjects = Readonly<Record<string, Readonly<Record<string, true>>>>

export function removeChatFromUnreadProjects(
  projects: UnreadProjects,
  chatId: string
): UnreadProjects {
  return Object.fromEntries(
    Object.entries(projects)
      .map(([projectId, chats]) => [projectId, withoutKey(chats, chatId)] as const)
      .filter(([, chats]) => Object.keys(chats).length > 0)
  )
}

export function setUnreadChatProject(
  projects: UnreadProjects,
  chatId: string,
  projectId: string | null
): UnreadProjects {
  const others = removeChatFromUnreadProjects(projects, chatId)
  return projectId === null
    ? others
    : { ...others, [projectId]: { ...others[projectId], [chatId]: true } }
}

export const getProjectIdsForChat = (projects: UnreadProjects, chatId: string): string[] =>
  Object.keys(projects).filter((projectId) => projects[projectId]?.[chatId])

export const withoutKey = <Value>(
  record: Readonly<Record<string, Value>>,
  key: string
): Readonly<Record<string, Value>> =>
  Object.fromEntries(Object.entries(record).filter(([other]) => other !== key))
