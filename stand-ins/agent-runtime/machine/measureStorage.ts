import { basename, dirname, join } from "node:path"
import type { AppServerStorageSnapshot } from "#shared/desktop/agent-runtime/storage.ts"
import type { SessionStore, StoredSession } from "../store/SessionStore.ts"
import { git } from "./git.ts"
import { sizeOf } from "./sizeOf.ts"
import { listFolders } from "./skills.ts"
import { readWorktreeState, worktreeOf } from "./worktrees.ts"

type MeasuredSession = AppServerStorageSnapshot["sessions"][number]

interface MeasuredFolder {
  readonly id: string
  readonly path: string
  readonly bytes: number
  readonly users: readonly StoredSession[]
  readonly state: Awaited<ReturnType<typeof readWorktreeState>>
  readonly branch: string | null
}

/** Nobody comes back to what was put away so long ago. */
const DELETE_SUGGESTED_AFTER_MS = 30 * 24 * 60 * 60 * 1000

/** Measures all that coding keeps in its home, and holds up nothing else meanwhile. */
export async function measureStorage(
  home: string,
  store: SessionStore
): Promise<AppServerStorageSnapshot> {
  const root = join(home, "worktrees")
  const stored = store.listAll()
  const sessions: MeasuredSession[] = []
  for (const session of stored) sessions.push(await measureSession(store, root, session))
  const folders: MeasuredFolder[] = []
  for (const path of listWorktreeFolders(root)) {
    const users = stored.filter(({ record }) => worktreeOf(root, record.cwd) === path)
    folders.push(await measureFolder(path, users))
  }

  const unused = folders.filter(({ users }) => users.length === 0)
  const ofArchived = folders.filter(
    ({ users }) => users.length > 0 && users.every(({ record }) => record.archivedAt)
  )
  const [archived, active] = [true, false].map((isArchived) =>
    sum(sessions.map((each) => (each.archived === isArchived ? each.historyBytes : 0)))
  )
  const bytesOf = (some: readonly MeasuredFolder[]) => sum(some.map(({ bytes }) => bytes))
  const archivedSessionsBytes = (archived ?? 0) + bytesOf(ofArchived)
  const leftoverWorktreesBytes = bytesOf(unused)
  const activeSessionsBytes =
    (active ?? 0) + bytesOf(folders) - bytesOf(ofArchived) - leftoverWorktreesBytes
  const known = activeSessionsBytes + archivedSessionsBytes + leftoverWorktreesBytes

  const before = Date.now() - DELETE_SUGGESTED_AFTER_MS
  const old = sessions.filter((each) => each.archived && each.lastActivityAt < before)
  const oldIds = new Set(old.map(({ sessionId }) => sessionId))
  const idsIn = (some: readonly MeasuredFolder[], ...states: readonly MeasuredFolder["state"][]) =>
    some.flatMap(({ id, state }) => (states.includes(state) ? [id] : []))
  return {
    sessions,
    worktrees: folders.flatMap((folder) => (folder.state === "unknown" ? [] : describe(folder))),
    totals: {
      activeSessionsBytes,
      archivedSessionsBytes,
      leftoverWorktreesBytes,
      otherOskaDataBytes: Math.max((await sizeOf(home)) - known, 0)
    },
    deleteSuggestion: {
      sessionIds: [...oldIds],
      reclaimableBytes: sum(old.map(({ historyBytes }) => historyBytes)),
      // A worktree that was left behind may go along.
      reclaimableAtLeast: ofArchived.some(
        ({ state, users }) => state === "clean" && users.some(({ record }) => oldIds.has(record.id))
      )
    },
    leftoverCleanup: {
      worktreeIds: idsIn(unused, "clean", "changed"),
      unverifiedWorktreeIds: idsIn(folders, "changed"),
      brokenWorktreeIds: idsIn(unused, "broken"),
      unknownFolders: unused.flatMap(({ id, path, bytes, state }) =>
        state === "unknown" ? [{ id, path, bytes, unverified: bytes > 0 }] : []
      )
    },
    other: [{ kind: "logs", path: join(home, "logs") }],
    measuredAt: Date.now(),
    skippedEntryCount: 0,
    notMeasuredCount: 0
  }
}

/** "REPOSITORY/NAME", below the folder of all worktrees. */
export const listWorktreeFolders = (root: string): readonly string[] =>
  listFolders(root).flatMap((repository) =>
    listFolders(join(root, repository)).map((name) => join(root, repository, name))
  )

export const worktreeId = (path: string): string => `${basename(dirname(path))}/${basename(path)}`

async function measureSession(
  store: SessionStore,
  root: string,
  { conversation, record }: StoredSession
): Promise<MeasuredSession> {
  const worktree = worktreeOf(root, record.cwd)
  const historyPath = store.folderOf(conversation)
  return {
    sessionId: record.id,
    cwd: record.cwd,
    title: record.title,
    archived: Boolean(record.archivedAt),
    lastActivityAt: record.bumpedAt,
    worktreeIds: worktree === undefined ? [] : [worktreeId(worktree)],
    historyPath,
    historyBytes: sum(
      await Promise.all(historiesOf(store, conversation).map((each) => sizeOf(each)))
    ),
    startedBySessionId: record.startedBySessionId,
    pinned: Boolean(record.pinnedAt)
  }
}

/** The histories of subagents go with that of their session. */
const historiesOf = (store: SessionStore, conversation: string): readonly string[] => [
  store.folderOf(conversation),
  ...store.subagentsOf(conversation).flatMap((each) => historiesOf(store, each.conversation))
]

async function measureFolder(
  path: string,
  users: readonly StoredSession[]
): Promise<MeasuredFolder> {
  const state = await readWorktreeState(path)
  const hasBranch = state === "clean" || state === "changed"
  return {
    id: worktreeId(path),
    path,
    bytes: await sizeOf(path),
    users,
    state,
    branch: hasBranch ? await git(path, "branch", "--show-current").catch(() => null) : null
  }
}

const describe = ({
  id,
  path,
  bytes,
  users,
  branch
}: MeasuredFolder): AppServerStorageSnapshot["worktrees"][number] => ({
  id,
  path,
  bytes,
  sessionIds: users.map(({ record }) => record.id),
  leftover: users.length === 0,
  managed: true,
  branch,
  repoName: basename(dirname(path))
})

const sum = (values: readonly number[]): number => values.reduce((total, each) => total + each, 0)
