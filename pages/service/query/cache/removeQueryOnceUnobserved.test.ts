/*
 * Checks that a query with two observers stays in the cache when the first leaves and goes with
 * the second.
 */
import { QueryClient, QueryObserver } from "@tanstack/react-query"
import { expect, it } from "vitest"
import { removeQueryOnceUnobserved } from "./removeQueryOnceUnobserved.ts"

it("forgets what is gone as soon as nobody shows it", () => {
  const client = new QueryClient()
  const queryKey = ["mail"]
  client.setQueryData(queryKey, "here")
  // Data that never grows stale keeps the observers from fetching, for which there is no function
  // here.
  const watch = () =>
    new QueryObserver(client, { queryKey, staleTime: Infinity }).subscribe(() => {})
  const [first, second] = [watch(), watch()]
  removeQueryOnceUnobserved(client, queryKey)
  first()
  expect(client.getQueryData(queryKey)).toBe("here")
  second()
  expect(client.getQueryData(queryKey)).toBeUndefined()
})
