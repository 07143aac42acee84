import { createTRPCClient, httpLink, type TRPCClient } from "@trpc/client"
import { CODE_TRPC_PATH } from "#shared/service/code/codePaths.ts"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"

/** Sessions and projects of this machine and of the cloud, as the app's own pages see them. */
export type CodeProcedures = TRPCClient<CodeRouter>

export const createCodeProcedures = (
  answer: (request: Request) => Promise<Response>
): CodeProcedures =>
  createTRPCClient<CodeRouter>({
    links: [
      httpLink({
        url: `${DESKTOP_APP_ORIGIN}${CODE_TRPC_PATH}`,
        transformer,
        fetch: (url, init) => answer(new Request(url, init as RequestInit))
      })
    ]
  })
