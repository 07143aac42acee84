/*
 * Wraps the project link procedures in React Query mutations. Those that change something go
 * through one shared hook, which marks the affected project, host and session queries as outdated
 * once the call settles, and runs the caller's handlers too. Loading a picker page changes nothing
 * and skips that step. The mutations are given the shared query client explicitly, the same one
 * whose queries are refreshed.
 */
import { useMutation, type MutationOptions, type QueryClient } from "@tanstack/react-query"
import type { z } from "zod"
import type { codeContract } from "#shared/service/code/routes/codeContract.ts"
import { codeTrpcKeys, useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { composeMutationHandlers, type MutationHandlers } from "../../projects/index.ts"

type Routes = (typeof codeContract)["projectLinks"]
type LinkRoute = Exclude<keyof Routes, "resolveRoot">
/**
 * Input is what a caller passes before the schema parses it, so fields with defaults may be left
 * out; Answer is the type after parsing.
 */
type Input<Route extends LinkRoute> = z.input<Routes[Route]["input"]>
type Answer<Route extends LinkRoute> = z.output<Routes[Route]["output"]>
type Handlers<Route extends LinkRoute> = MutationHandlers<
  Answer<Route>,
  unknown,
  Input<Route>,
  unknown
>

/** One page of the projects that a folder can be linked with. */
export function useLoadPicker() {
  // As a mutation, a page is fetched only when asked for and is not stored under a query key, so
  // the caller has to hold on to the pages it wants to keep.
  const { projectLinks } = useCodeTRPCClient()
  return useMutation(
    { mutationFn: (input: Input<"pickerLoad">) => projectLinks.pickerLoad.mutate(input) },
    queryClient
  )
}

export function useLinkProject(options: Handlers<"link"> = {}) {
  const { projectLinks } = useCodeTRPCClient()
  return useLinkChange((input: Input<"link">) => projectLinks.link.mutate(input), options)
}

export function useUnlinkProject(options: Handlers<"unlink"> = {}) {
  const { projectLinks } = useCodeTRPCClient()
  return useLinkChange((input: Input<"unlink">) => projectLinks.unlink.mutate(input), options)
}

export function useCreateCloudProject(options: Handlers<"createCloudProject"> = {}) {
  const { projectLinks } = useCodeTRPCClient()
  return useLinkChange(
    (input: Input<"createCloudProject">) => projectLinks.createCloudProject.mutate(input),
    options
  )
}

/** The project's folders, the main one first. */
export function useSetFolders(options: Handlers<"setFolders"> = {}) {
  const { projectLinks } = useCodeTRPCClient()
  return useLinkChange(
    (input: Input<"setFolders">) => projectLinks.setFolders.mutate(input),
    options
  )
}

function useLinkChange<Variables, Data>(
  change: (variables: Variables) => Promise<Data>,
  options: MutationHandlers<Data, unknown, Variables, unknown>
) {
  // React Query waits for a promise that onSettled returns. Discarding it here lets the mutation
  // finish before the lists are read again.
  const refresh: MutationHandlers<Data, unknown, Variables, unknown> = {
    // Also after a failure: only the answer may have been lost. Nobody waits for the lists.
    onSettled: () => void invalidateProjectsAfterLinkChange(queryClient)
  }
  return useMutation<Data, unknown, Variables>(
    {
      mutationFn: change,
      ...(composeMutationHandlers(refresh, options) as MutationOptions<Data, unknown, Variables>)
    },
    queryClient
  )
}

/** A link changes what projects are made of, where their sessions run and which sessions they have. */
export async function invalidateProjectsAfterLinkChange(
  queryClient: QueryClient,
  { hosts, projects, sessions } = codeTrpcKeys
): Promise<void> {
  // A path filter covers a route with whatever input it was called with, so projects.byId takes in
  // every cached project and not just the linked one. A new query that depends on links has to be
  // added here, or it keeps showing its old data.
  const changed = [hosts.list, projects.list, projects.byId, sessions.list, sessions.count]
  await Promise.all(changed.map((route) => queryClient.invalidateQueries(route.pathFilter())))
}
