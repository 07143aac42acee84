/** All that the page keeps of projects stands below it. */
export const PROJECTS_QUERY_ROOT = "bot projects"

/** Under which the page keeps what it has read. A key stands for all that begin with it. */
export const projectsKeys = {
  projects: () => [PROJECTS_QUERY_ROOT, "projects"],
  project: (projectId: string) => [PROJECTS_QUERY_ROOT, "project", projectId],
  room: (projectId: string) => [PROJECTS_QUERY_ROOT, "room", projectId],
  roomTop: (projectId: string) => [...projectsKeys.room(projectId), "top"],
  threads: (projectId: string) => [...projectsKeys.room(projectId), "thread"],
  thread: (projectId: string, parentId: string) => [...projectsKeys.threads(projectId), parentId],
  /** Of one project, or of all. */
  inbox: (projectId: string | null) => [PROJECTS_QUERY_ROOT, "inbox", projectId],
  drive: (projectId: string) => [PROJECTS_QUERY_ROOT, "drive", projectId],
  notices: () => [PROJECTS_QUERY_ROOT, "notices"],
  viewer: () => [PROJECTS_QUERY_ROOT, "viewer"],
  people: (query: string) => [PROJECTS_QUERY_ROOT, "people", query],
  myKivets: () => [PROJECTS_QUERY_ROOT, "my bots"]
} as const
