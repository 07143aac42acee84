/*
 * Builds the storage snapshot: the size of each session's histories and of each worktree, and from
 * these the totals, what could be deleted and what is left over. Sessions and worktrees are
 * matched by the folder a session works in, and the sessions found for a worktree decide whether
 * its bytes count as active, archived or leftover. Measuring comes first, since the sums and
 * suggestions are worked out from the measured lists.
 */
import { basename, dirname, join } from "node:path"
import type { AppServerStorageSnapshot } from "#shared/desktop/agent-runtime/storage.ts"
import type { SessionStore, StoredSession } from "../store/SessionStore.ts"
import { git } from "./git.ts"
import { listFolders } from "./listFolders.ts"
import { sizeOf } from "./sizeOf.ts"
import { readWorktreeState, worktreeOf } from "./worktrees.ts"

type MeasuredSession = AppServerStorageSnapshot["sessions"][number]

/**
 * Holds more than the app is shown: the whole records of its users are needed to tell archived
 * from active, and describe cuts them down to ids.
 */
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
  // Each session waits for the one before, and so does each worktree below, which keeps the load
  // on the disk low.
  for (const session of stored) sessions.push(await measureSession(store, root, session))
  const folders: MeasuredFolder[] = []
  for (const path of listWorktreeFolders(root)) {
    // Several sessions may share a worktree, and one without any counts as left over.
    const users = stored.filter(({ record }) => worktreeOf(root, record.cwd) === path)
    folders.push(await measureFolder(path, users))
  }

  // A folder in the state "unknown" isn't listed among the worktrees, but its bytes still count in
  // the totals. If no session uses it, it turns up in leftoverCleanup instead.
  return {
    sessions,
    worktrees: folders.flatMap((folder) => (folder.state === "unknown" ? [] : describe(folder))),
    totals: await addUp(home, sessions, folders),
    deleteSuggestion: suggestDeletion(sessions, folders),
    leftoverCleanup: findLeftovers(folders),
    other: [{ kind: "logs", path: join(home, "logs") }],
    measuredAt: Date.now(),
    skippedEntryCount: 0,
    notMeasuredCount: 0
  }
}

const isUnused = ({ users }: MeasuredFolder): boolean => users.length === 0
/**
 * The check of the length matters: every is true for an empty list, so an unused folder would
 * count as archived and as leftover at once. A single active user keeps a folder out.
 */
const isOfArchived = ({ users }: MeasuredFolder): boolean =>
  users.length > 0 && users.every(({ record }) => record.archivedAt)

async function addUp(
  home: string,
  sessions: readonly MeasuredSession[],
  folders: readonly MeasuredFolder[]
): Promise<AppServerStorageSnapshot["totals"]> {
  const historiesWith = (isArchived: boolean) =>
    sum(sessions.map((each) => (each.archived === isArchived ? each.historyBytes : 0)))
  const bytesOf = (some: readonly MeasuredFolder[]) => sum(some.map(({ bytes }) => bytes))
  const ofArchivedBytes = bytesOf(folders.filter(isOfArchived))
  const leftoverWorktreesBytes = bytesOf(folders.filter(isUnused))
  const archivedSessionsBytes = historiesWith(true) + ofArchivedBytes
  // Active is what remains of the folders. With histories of 10 active and 5 archived, and folders
  // of 100 in all, 30 of them archived and 20 unused, active is 10 + 100 - 30 - 20 = 60, archived
  // 35 and leftover 20.
  const activeSessionsBytes =
    historiesWith(false) + bytesOf(folders) - ofArchivedBytes - leftoverWorktreesBytes
  // In that example 115 is known, so a home of 150 leaves 35 for other data. The home is measured
  // after its parts and may have shrunk meanwhile, hence the floor of 0.
  const known = activeSessionsBytes + archivedSessionsBytes + leftoverWorktreesBytes
  return {
    activeSessionsBytes,
    archivedSessionsBytes,
    leftoverWorktreesBytes,
    otherOskaDataBytes: Math.max((await sizeOf(home)) - known, 0)
  }
}

function suggestDeletion(
  sessions: readonly MeasuredSession[],
  folders: readonly MeasuredFolder[]
): AppServerStorageSnapshot["deleteSuggestion"] {
  const before = Date.now() - DELETE_SUGGESTED_AFTER_MS
  // Both must hold: a session that is archived but was active last week stays, and so does an old
  // one that was not archived.
  const old = sessions.filter((each) => each.archived && each.lastActivityAt < before)
  const oldIds = new Set(old.map(({ sessionId }) => sessionId))
  // The bytes count histories only. The flag beside them says that more may come free: it needs a
  // clean worktree whose users are all archived, at least one of them old enough.
  return {
    sessionIds: [...oldIds],
    reclaimableBytes: sum(old.map(({ historyBytes }) => historyBytes)),
    // A worktree that was left behind may go along.
    reclaimableAtLeast: folders
      .filter(isOfArchived)
      .some(
        ({ state, users }) => state === "clean" && users.some(({ record }) => oldIds.has(record.id))
      )
  }
}

function findLeftovers(
  folders: readonly MeasuredFolder[]
): AppServerStorageSnapshot["leftoverCleanup"] {
  // The state sorts the unused ones: clean and changed go to worktreeIds, broken to
  // brokenWorktreeIds, and unknown to unknownFolders, with path and size.
  const unused = folders.filter(isUnused)
  const idsIn = (some: readonly MeasuredFolder[], ...states: readonly MeasuredFolder["state"][]) =>
    some.flatMap(({ id, state }) => (states.includes(state) ? [id] : []))
  return {
    worktreeIds: idsIn(unused, "clean", "changed"),
    unverifiedWorktreeIds: idsIn(folders, "changed"),
    brokenWorktreeIds: idsIn(unused, "broken"),
    unknownFolders: unused.flatMap(({ id, path, bytes, state }) =>
      state === "unknown" ? [{ id, path, bytes, unverified: bytes > 0 }] : []
    )
  }
}

/** "REPOSITORY/NAME", below the folder of all worktrees. */
export const listWorktreeFolders = (root: string): readonly string[] =>
  listFolders(root).flatMap((repository) =>
    listFolders(join(root, repository)).map((name) => join(root, repository, name))
  )

/**
 * The last two parts of the path, so ROOT/app/fix gives "app/fix". Sessions and worktrees both use
 * it, which lets the ids in their entries match.
 */
export const worktreeId = (path: string): string => `${basename(dirname(path))}/${basename(path)}`

async function measureSession(
  store: SessionStore,
  root: string,
  { conversation, record }: StoredSession
): Promise<MeasuredSession> {
  const worktree = worktreeOf(root, record.cwd)
  // The path is that of the session's own history, while the bytes include its subagents, at any
  // depth, and can be more than that folder holds.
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
  // Git is asked for a branch only where the state shows a working tree. A failure gives null
  // instead of ending the whole measurement; a detached HEAD gives an empty text.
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

/**
 * Starts from 0, so an empty list adds up to 0 instead of throwing.
 */
const sum = (values: readonly number[]): number => values.reduce((total, each) => total + each, 0)
