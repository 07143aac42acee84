import { createTRPCClient, httpLink, type TRPCClient } from "@trpc/client"
import type { Page } from "playwright"
import { CODE_TRPC_PATH } from "#shared/service/code/codePaths.ts"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import { fetchFromPage } from "./fetchFromPage.ts"

/** Asks of coding what a page of the app can ask, from within that page. */
export const codeClient = (page: Page): TRPCClient<CodeRouter> =>
  createTRPCClient<CodeRouter>({
    links: [httpLink({ url: CODE_TRPC_PATH, transformer, fetch: fetchFromPage(page) })]
  })
