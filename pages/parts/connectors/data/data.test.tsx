/*
 * Checks the mutation hooks against the shared query client, with the service's answers replaced.
 * The helper mounts a hook in a bare view, and the tests then read the query and mutation caches
 * directly. One test holds answers back to overlap two changes; the other checks that a finished
 * mutation leaves the cache once its view is gone.
 */
import { QueryClientProvider } from "@tanstack/react-query"
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useCreateCredentials } from "./connectionMutations.ts"
import { useUpdatePreferences } from "./useUpdatePreferences.ts"

/** Gives what a hook gives to a view, until the view goes. */
async function use<Result>(useIt: () => Result) {
  // Assigned during render, hence the "!". The caller gets the value held when mounting finished,
  // not those of later renders.
  let result!: Result
  function View() {
    result = useIt()
    return null
  }
  const leave = await mount(
    <QueryClientProvider client={queryClient}>
      <View />
    </QueryClientProvider>
  )
  return { result, leave }
}

const queryKey = procedureUtils.integrations.connectorPreferences.queryKey()

it("shows each preference at once, and none that the service refused", async () => {
  // Collects the open answers in order of the calls, so the test decides when each one settles.
  const answers: PromiseWithResolvers<void>[] = []
  answerService({
    "integrations.updateConnectorPreferences": () => {
      const answer = Promise.withResolvers<void>()
      answers.push(answer)
      return answer.promise
    }
  })
  // The optimistic update needs cached preferences to build on; without them it would have nothing
  // to show.
  queryClient.setQueryData(queryKey, { mail: { isEnabled: true, toolPreferences: {} } })
  const { result: update } = await use(useUpdatePreferences)
  const prefer = (permission: "allow" | "ask") =>
    update.mutateAsync({ connectorId: "mail", tools: [{ functionName: "send", permission }] })
  const shown = () => queryClient.getQueryData(queryKey)?.["mail"]

  const allowing = prefer("allow")
  // The request goes out asynchronously, after onMutate, so its arrival also means that the cache
  // already holds the new value.
  await expect.poll(() => answers.length).toBe(1)
  expect(shown()).toEqual({ isEnabled: true, toolPreferences: { send: "allow" } })
  const asking = prefer("ask")
  await expect.poll(() => answers.length).toBe(2)
  // Settles the first while the second is pending: two mutations are running, so onSettled returns
  // without invalidating.
  answers[0]!.resolve()
  await allowing
  // The second is still on its way.
  expect(queryClient.getQueryState(queryKey)?.isInvalidated).toBe(false)
  // The second took its snapshot after the first change, so rolling back gives "allow", not the
  // empty preferences. As the last one running, it also invalidates.
  answers[1]!.reject(new Error("Refused"))
  await expect(asking).rejects.toThrow("Refused")
  expect(shown()?.toolPreferences).toEqual({ send: "allow" })
  expect(queryClient.getQueryState(queryKey)?.isInvalidated).toBe(true)
})

it("keeps no credential in the page", async () => {
  answerService({ "integrations.createCredentials": () => undefined })
  const { result: create, leave } = await use(useCreateCredentials)
  await create.mutateAsync({
    integrationId: "mail",
    credentialFields: [{ kind: "bearer_token", key: "token", value: "pier-7" }]
  })
  leave()
  // Polls because removal from the cache happens shortly after the view goes, not at once.
  await expect.poll(() => queryClient.getMutationCache().getAll()).toEqual([])
})
