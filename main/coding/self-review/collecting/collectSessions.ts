import { mkdir, writeFile } from "node:fs/promises"
import { join } from "node:path"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionIndexEntry } from "../SessionIndexEntry.ts"
import { renderMessage } from "../transcript/renderMessage.ts"
import { transcript, TRANSCRIPT_BYTES } from "../transcript/transcript.ts"
import type { CodeProcedures } from "./CodeProcedures.ts"
import { readPages } from "./readPages.ts"

const PROJECT_PAGE_SIZE = 100
const SESSION_PAGE_SIZE = 50
const MESSAGE_PAGE_SIZE = 50
const MAX_MESSAGE_PAGES = 10

export interface CollectOptions {
  readonly codeRoutes: CodeProcedures
  /** The run's folder. The transcripts go into its folder "sessions". */
  readonly workspace: string
  /** ISO text. Sessions that were last active before it are left out. */
  readonly since: string
  /** Whether it is a review's own, which is no work of the user. */
  readonly isOwnFolder: (folder: string) => boolean
  readonly signal: AbortSignal
  /** For a project or session that can't be read. The others are. */
  readonly onSkipped: (error: unknown) => void
}

export interface CollectedSessions {
  readonly sessions: readonly SessionIndexEntry[]
  /** Where the sessions' work lies on this machine. */
  readonly directories: readonly string[]
}

/** Writes down what was said in all sessions since a time. */
export async function collectSessions(options: CollectOptions): Promise<CollectedSessions> {
  const { codeRoutes, workspace, since, isOwnFolder, signal, onSkipped } = options
  const folder = join(workspace, "sessions")
  await mkdir(folder, { recursive: true, mode: 0o700 })
  const sessions = new Map<string, SessionIndexEntry>()
  const directories = new Set<string>()
  async function orSkip(read: () => Promise<void>): Promise<void> {
    try {
      await read()
    } catch (error) {
      signal.throwIfAborted()
      onSkipped(error)
    }
  }

  for (const project of await listProjects(codeRoutes, signal)) {
    await orSkip(async () => {
      for (const session of await listSessionsSince(codeRoutes, project, since, signal)) {
        const folders = projectDirectories(project, session)
        if (sessions.has(session.id) || folders.some(isOwnFolder)) continue
        await orSkip(async () => {
          const { messages, hasOlder } = await readNewestMessages(codeRoutes, session.id, signal)
          const path = `sessions/${sessions.size + 1}.md`
          const text = transcript(session, messages, hasOlder)
          await writeFile(join(workspace, path), text, { mode: 0o600 })
          sessions.set(session.id, indexEntry(project, session, path))
          for (const each of folders) directories.add(each)
        })
      }
    })
  }
  return { sessions: [...sessions.values()], directories: [...directories] }
}

async function listProjects(
  { projects }: CodeProcedures,
  signal: AbortSignal
): Promise<readonly Project[]> {
  const all: Project[] = []
  const read = (page: { readonly cursor?: string }) =>
    projects.list.query({ limit: PROJECT_PAGE_SIZE, ...page }, { signal })
  for await (const { items } of readPages(read, signal)) all.push(...items)
  return all
}

/** The latest active come first, so that a page without a recent one is the last that matters. */
async function listSessionsSince(
  { sessions }: CodeProcedures,
  { id: projectId }: Project,
  since: string,
  signal: AbortSignal
): Promise<readonly CodeSession[]> {
  const recent: CodeSession[] = []
  const read = (page: { readonly cursor?: string }) =>
    sessions.list.query(
      { projectId, limit: SESSION_PAGE_SIZE, includeArchived: true, ...page },
      { signal }
    )
  for await (const { items } of readPages(read, signal)) {
    const inWindow = items.filter(({ bumpedAt }) => Date.parse(bumpedAt) >= Date.parse(since))
    if (inWindow.length === 0) break
    recent.push(...inWindow)
  }
  return recent
}

/** As many as a transcript can hold, the newest first. */
async function readNewestMessages(
  { sessions }: CodeProcedures,
  sessionId: string,
  signal: AbortSignal
): Promise<{ readonly messages: readonly CodeSessionMessage[]; readonly hasOlder: boolean }> {
  const messages: CodeSessionMessage[] = []
  let length = 0
  let pages = 0
  const read = (page: { readonly cursor?: string }) =>
    sessions.messages.query({ sessionId, limit: MESSAGE_PAGE_SIZE, ...page }, { signal })
  for await (const page of readPages(read, signal)) {
    messages.push(...page.messages)
    for (const message of page.messages) length += renderMessage(message).length
    const isEnough = length >= TRANSCRIPT_BYTES || ++pages === MAX_MESSAGE_PAGES
    if (page.nextCursor && isEnough) return { messages, hasOlder: true }
  }
  return { messages, hasOlder: false }
}

/** The folders of this machine that the session may have worked in. */
function projectDirectories(project: Project, session: CodeSession): readonly string[] {
  const folders =
    project.kind === "local"
      ? project.rootPaths
      : project.repositories.flatMap((repository) =>
          "directoryPath" in repository ? repository.directoryPath : []
        )
  const own = session.currentHostKind === "local" && session.cwd ? [session.cwd] : []
  return [...new Set([...folders, ...own])]
}

const indexEntry = (
  { id, name }: Project,
  session: CodeSession,
  path: string
): SessionIndexEntry => ({
  id: session.id,
  source: session.currentHostKind === "local" ? "local" : "web",
  title: session.title ?? null,
  status: session.status,
  startedAt: session.createdAt,
  updatedAt: session.bumpedAt,
  project: { id, name },
  path,
  reviewedBefore: false
})
