import {
  createTRPCClient,
  httpLink,
  type OperationLink,
  type TRPCClientRuntime,
  type TRPCLink
} from "@trpc/client"
import { createTRPCOptionsProxy } from "@trpc/tanstack-react-query"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import { lateAnswersLink } from "./lateAnswers.ts"
import { queryClient } from "./queryClient.ts"
import { ServiceSilence, silenceLink } from "./ServiceSilence.ts"

let runtime: TRPCClientRuntime
let installedLink: OperationLink<ServiceRouter> | null = null

const slot: TRPCLink<ServiceRouter> = (clientRuntime) => {
  runtime = clientRuntime
  return (call) => (installedLink ? installedLink(call) : call.next(call.op))
}

/** Whether the service answers this page. */
export const serviceSilence = new ServiceSilence()

/** Calls the service's procedures from outside of components. */
export const apiWithoutReact = createTRPCClient<ServiceRouter>({
  links: [
    lateAnswersLink(),
    silenceLink(serviceSilence),
    slot,
    httpLink({
      url: "/api/trpc",
      transformer,
      // For its cache, the browser holds a question back for 20 seconds while the same one hangs.
      fetch: (url, init) => fetch(url, { ...(init as RequestInit), cache: "no-store" })
    })
  ]
})

/** The options with which components read and change the service's data, and the keys of its copies. */
export const procedureUtils = createTRPCOptionsProxy<ServiceRouter>({
  client: apiWithoutReact,
  queryClient
})

/** Every call goes through the link before it goes to the service. */
export function installLink(link: TRPCLink<ServiceRouter>): void {
  installedLink = link(runtime)
}
