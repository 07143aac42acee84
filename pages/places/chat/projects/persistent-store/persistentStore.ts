import { useSyncExternalStore } from "react"
import { z } from "zod"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { USER_SESSION_QUERY_KEY } from "../../../../service/account/index.ts"
import { queryClient } from "../../../../service/query/index.ts"

/** What the page remembers of a project. */
export interface ProjectConfiguration {
  /** Whatever the project's chats begin with. Its readers know the fields. */
  readonly chat?: Readonly<Record<string, unknown>>
}

export interface PersistentState {
  /** By project id, the one that was changed last at the end. */
  readonly projectsConfiguration: Readonly<Record<string, ProjectConfiguration>>
  readonly setProjectConfiguration: (projectId: string, change: ProjectConfiguration) => void
}

const storedSchema = z.record(
  z.string(),
  z.object({ chat: z.record(z.string(), z.unknown()).exactOptional() })
)

/** Older versions kept one record for everybody on this computer. The first who asks gets it. */
const formerStorageKey = "projects-configuration"
/** Deleted projects leave theirs behind. */
const maxProjects = 200

let stored: string | null = null
let state: PersistentState = { projectsConfiguration: {}, setProjectConfiguration }
const listeners = new Listeners()

/** Choices that outlive the page. All windows share them. */
export const persistentStore = {
  getState: (): PersistentState => {
    const latest = localStorage.getItem(getStorageKey())
    if (latest !== stored) {
      stored = latest
      state = { ...state, projectsConfiguration: parse(latest) }
    }
    return state
  },

  subscribe: (listener: () => void): (() => void) => {
    const stop = listeners.subscribe(listener)
    // Tells of changes in other windows.
    addEventListener("storage", listener)
    return () => {
      stop()
      removeEventListener("storage", listener)
    }
  }
}

/** One value of the store. It has to be the same one as long as nothing has changed. */
export const usePersistentStore = <Value>(select: (state: PersistentState) => Value): Value =>
  useSyncExternalStore(persistentStore.subscribe, () => select(persistentStore.getState()))

function setProjectConfiguration(projectId: string, change: ProjectConfiguration): void {
  const { [projectId]: before, ...others } = persistentStore.getState().projectsConfiguration
  const entries = Object.entries({ ...others, [projectId]: { ...before, ...change } })
  localStorage.setItem(
    getStorageKey(),
    JSON.stringify(Object.fromEntries(entries.slice(-maxProjects)))
  )
  listeners.tell()
}

/** People who share a computer and a project each have their own. */
function getStorageKey(): string {
  const storageKey = `${formerStorageKey} ${queryClient.getQueryData(USER_SESSION_QUERY_KEY)?.user.id}`
  const former = localStorage.getItem(formerStorageKey)
  if (former !== null) {
    localStorage.setItem(storageKey, localStorage.getItem(storageKey) ?? former)
    localStorage.removeItem(formerStorageKey)
  }
  return storageKey
}

function parse(text: string | null): PersistentState["projectsConfiguration"] {
  try {
    const { data = {} } = storedSchema.safeParse(JSON.parse(text ?? "{}"))
    return data
  } catch {
    return {}
  }
}
