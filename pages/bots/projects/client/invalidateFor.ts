import type { QueryClient, QueryKey } from "@tanstack/react-query"
import { withPatience } from "../../procedures/index.ts"
import type { ProjectsEvent } from "./ProjectsFeed.ts"
import { projectsKeys } from "./projectsKeys.ts"

/** What is on the screen, and so has to stay current. */
export type LiveScreen =
  | { readonly kind: "projects" }
  | { readonly kind: "inbox" }
  | { readonly kind: "project"; readonly projectId: string }

const { projects, project, room, inbox, drive, notices } = projectsKeys

/** By the copies that they show. */
export const liveScreens = new WeakMap<QueryClient, Set<LiveScreen>>()

export function tickKeysOf(screen: LiveScreen, full: boolean): readonly QueryKey[] {
  switch (screen.kind) {
    case "projects":
      return full ? [projects()] : []
    case "inbox":
      return full ? [inbox(null), notices()] : []
    default: {
      const { projectId } = screen
      return full
        ? [projects(), project(projectId), room(projectId), inbox(projectId), drive(projectId)]
        : [room(projectId)]
    }
  }
}

export function keysOf(event: ProjectsEvent, screens: Iterable<LiveScreen>): readonly QueryKey[] {
  switch (event.type) {
    case "projects":
      return [projects()]
    case "project":
      return [project(event.projectId), projects()]
    case "room":
      return [room(event.projectId), projects()]
    case "inbox":
      return [inbox(event.projectId), inbox(null), projects()]
    case "drive":
      return [drive(event.projectId)]
    case "notices":
      return [notices()]
    default:
      return [...screens].flatMap((screen) => tickKeysOf(screen, event.full))
  }
}

interface Invalidation {
  readonly queryKey: QueryKey
  /** Something has changed: an answer that is on its way may not know of it. */
  readonly hasChanged: boolean
}

const pendingInvalidations = new WeakMap<QueryClient, Map<string, Invalidation>>()

/** Reads again what an event is about: once for all events of one moment. */
export function invalidateFor(queryClient: QueryClient, event: ProjectsEvent): void {
  const keys = keysOf(event, liveScreens.get(queryClient) ?? [])
  if (keys.length === 0) return
  const batch = pendingInvalidations.get(queryClient) ?? openBatch(queryClient)
  for (const queryKey of keys) {
    const name = JSON.stringify(queryKey)
    const hasChanged = event.type !== "tick" || batch.get(name)?.hasChanged === true
    batch.set(name, { queryKey, hasChanged })
  }
}

function openBatch(queryClient: QueryClient): Map<string, Invalidation> {
  const batch = new Map<string, Invalidation>()
  pendingInvalidations.set(queryClient, batch)
  queueMicrotask(() => {
    pendingInvalidations.delete(queryClient)
    for (const { queryKey, hasChanged } of batch.values()) {
      void queryClient.invalidateQueries(
        // A service that wants to be left alone for a while isn't asked because time has passed.
        { queryKey, ...(!hasChanged && { predicate: withPatience.refetchOnMount }) },
        { cancelRefetch: hasChanged }
      )
    }
  })
  return batch
}
