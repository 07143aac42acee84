import { createTRPCClient } from "@trpc/client"
import { createTRPCOptionsProxy } from "@trpc/tanstack-react-query"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import { queryClient } from "../query/index.ts"

/** Finds the page's copies from outside of components. It has keys and filters, and can ask nothing. */
export const codeTrpcKeys = createTRPCOptionsProxy<CodeRouter>({
  client: createTRPCClient({ links: [] }),
  queryClient
})
