/*
 * Builds sessions and paged lists for tests, puts them in the cache under project "p" and reads
 * back their ids. Two pages from `aList` get the cursors "1" and null, and the page params null
 * and "1".
 */
import type { QueryClient } from "@tanstack/react-query"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { setSessionsListCache, type SessionList } from "../cacheEntries.ts"
import type { SessionListFilter, SessionListOptions } from "../sessionListTargets.ts"

/**
 * The given fields are spread last and win. Sessions that share a list need ids of their own, or
 * each is "s".
 */
export const aSession = (fields: Partial<CodeSession> = {}): CodeSession => ({
  id: "s",
  externalSessionId: "external-s",
  projectId: "p",
  currentHostKind: "local",
  sources: [],
  status: "blocked",
  isArchived: false,
  isUnseen: false,
  pinnedAt: null,
  bumpedAt: "2026-05-04T10:00:00.000Z",
  createdAt: "2026-05-04T09:00:00.000Z",
  loops: [],
  ...fields
})

/** One page for each list of sessions, and no further one. */
export const aList = (...pages: readonly (readonly CodeSession[])[]): SessionList => ({
  pages: pages.map((items, index) => ({
    items: [...items],
    nextCursor: index < pages.length - 1 ? `${index + 1}` : null
  })),
  pageParams: pages.map((_, index) => (index === 0 ? null : `${index}`))
})

/**
 * Keeps the borders between pages, as in [["a", "b"], ["c"]].
 */
export const idsOf = (list: SessionList | undefined): readonly (readonly string[])[] | undefined =>
  list?.pages.map(({ items }) => items.map(({ id }) => id))

export const cacheList = (
  queryClient: QueryClient,
  list: SessionList,
  filter: SessionListFilter = "all",
  options: SessionListOptions = {}
): void => setSessionsListCache(queryClient, "p", filter, list, options)
