/*
 * Checks readFlag without React, going from no client through a cached session to an override.
 */
import { QueryClient } from "@tanstack/react-query"
import { expect, it } from "vitest"
import { aSession } from "../examples/aSession.ts"
import { overrideSessionFeatureFlags } from "./overrideSessionFeatureFlags.ts"
import { readFlag } from "./useOmnibarFlag.ts"
import { USER_SESSION_QUERY_KEY } from "./userSessionQuery.ts"

it("follows the session, with the flags that were set for this run", () => {
  const queryClient = new QueryClient()
  // Neither a missing client nor an empty cache is an error: both read as false.
  expect([readFlag(undefined), readFlag(queryClient)]).toEqual([false, false])
  const organization = { ...aSession().organization, featureFlags: { cmdk_omnibar: true } }
  queryClient.setQueryData(USER_SESSION_QUERY_KEY, aSession({ organization }))
  expect(readFlag(queryClient)).toBe(true)
  // The cached session still says true; readFlag has to apply the override itself.
  overrideSessionFeatureFlags(queryClient, { cmdk_omnibar: false })
  expect(readFlag(queryClient)).toBe(false)
})
