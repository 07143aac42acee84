/*
 * Checks the pure conversions behind query sharing with small tables of cases. Query keys are
 * turned into synced keys and back, invalidation filters are turned into what other windows are
 * told, and answer stamps are recorded and taken again.
 */
import { QueryClient, type InvalidateQueryFilters, type QueryKey } from "@tanstack/react-query"
import { expect, it } from "vitest"
import { transformer } from "#shared/service/transformer.ts"
import { makeFetchAnswers } from "./fetchAnswers.ts"
import { toInvalidations } from "./invalidations.ts"
import { toQueryKey, toSyncedQuery } from "./syncedKeys.ts"

/**
 * The cases marked as synced need this path to be among the synced queries, and the ones beside it
 * need "other.get" not to be.
 */
const settings = ["settings", "get"]
const input = { a: 1 }

it.each<{ queryKey: QueryKey; isSynced: boolean }>([
  { queryKey: [settings, { type: "query" }], isSynced: true },
  { queryKey: [settings, { input, type: "infinite" }], isSynced: true },
  { queryKey: [settings], isSynced: false },
  { queryKey: [settings, { type: "any" }], isSynced: false },
  { queryKey: [["other", "get"], { type: "query" }], isSynced: false },
  { queryKey: ["settings.get", "query"], isSynced: false }
])("names $queryKey for the main process and back: $isSynced", ({ queryKey, isSynced }) => {
  // A key that is not synced gives null, which passes through the && and is what the test expects.
  const key = toSyncedQuery(queryKey)
  expect(key && toQueryKey(key)).toEqual(isSynced ? queryKey : null)
})

const everything = { path: [], input: null, type: null }

it.each<{ when: string; filters: InvalidateQueryFilters; invalidations: readonly object[] }>([
  { when: "everything", filters: {}, invalidations: [everything] },
  {
    when: "an area",
    filters: { queryKey: [["settings"]] },
    invalidations: [{ ...everything, path: ["settings"] }]
  },
  {
    when: "one query",
    filters: { queryKey: [settings, { input, type: "query" }] },
    invalidations: [{ path: settings, input: transformer.stringify(input), type: "query" }]
  },
  {
    when: "those of a predicate",
    filters: { predicate: () => true },
    invalidations: [
      { path: settings, input: transformer.stringify(undefined), type: "query", isExact: true }
    ]
  },
  { when: "half a name", filters: { queryKey: [["sett"]] }, invalidations: [] },
  { when: "other queries", filters: { queryKey: [["other", "get"]] }, invalidations: [] },
  { when: "the page's own copies", filters: { refetchType: "none" }, invalidations: [] }
])("tells others of an invalidation of $when", ({ filters, invalidations }) => {
  // One cached query is synced and one is not. The predicate matches both, yet only the first may
  // appear in the result.
  const queryClient = new QueryClient()
  queryClient.setQueryData([settings, { type: "query" }], {})
  queryClient.setQueryData(["other"], {})
  expect(toInvalidations(queryClient, filters)).toEqual(invalidations)
})

it("remembers the newest answer of a query, once", () => {
  const answers = makeFetchAnswers()
  const newest = { generation: 2, updatedAt: 5 }
  // Generation counts before time: 2 with time 4 replaces 1 with time 5. The last round, again of
  // generation 1, must change nothing.
  for (const generation of [1, 2, 1]) {
    for (const updatedAt of [4, 5, 3]) answers.record("a", "1", { generation, updatedAt })
  }
  // Another input has its own entry, and taking a stamp removes it, so the second take finds none.
  expect([answers.take("a", "2"), answers.take("a", "1"), answers.take("a", "1")]).toEqual([
    undefined,
    newest,
    undefined
  ])
})
