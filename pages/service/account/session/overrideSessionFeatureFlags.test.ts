/*
 * Checks that overrides reach those who observe the session while the cache keeps what was put in.
 */
import { QueryClient, QueryObserver } from "@tanstack/react-query"
import { expect, it } from "vitest"
import { overrideSessionFeatureFlags } from "./overrideSessionFeatureFlags.ts"
import { USER_SESSION_QUERY_KEY as queryKey } from "./userSessionQuery.ts"

// Undefined and an empty object both change nothing; { b: 2 } replaces b and leaves a at 1.
it.each([
  { overrides: undefined, read: { a: 1, b: 1 } },
  { overrides: {}, read: { a: 1, b: 1 } },
  { overrides: { b: 2 }, read: { a: 1, b: 2 } }
])("reads the flags with $overrides over them", ({ overrides, read }) => {
  const client = new QueryClient()
  const session = { user: {}, organization: { featureFlags: { a: 1, b: 1 } } }
  client.setQueryData(queryKey, session)
  overrideSessionFeatureFlags(client, overrides)
  // Being disabled, the observer only reads the cache, through the default select.
  const { data } = new QueryObserver<typeof session>(client, {
    queryKey,
    enabled: false
  }).getCurrentResult()
  expect(data?.organization.featureFlags).toEqual(read)
  expect(client.getQueryData(queryKey)).toBe(session)
})
