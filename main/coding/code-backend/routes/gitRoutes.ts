/*
 * Answers which checkouts a session has, from the cloud or from this machine's runtime, depending
 * on where the session lives.
 */
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import type { CodeImplementation } from "../contract/implementCodeContract.ts"
import type { LocalCode } from "../local/LocalCode.ts"
import type { SessionSources } from "./sessionSources.ts"

export const createGitRouter = (
  sessionSources: SessionSources
): CodeImplementation<CodeContract["git"]> => ({
  async checkouts({ callCloud, ctx, input }) {
    const { type } = await sessionSources.target(ctx, input.sessionId)
    if (type === "cloud") return callCloud()
    // Without a runtime a local session has an empty list, not an error.
    return (await getLocalGit(ctx))?.checkouts(input) ?? []
  }
})

/**
 * `getOrStart` may start the runtime, so it is only called once the session is known to be local.
 */
const getLocalGit = async ({
  localCodeProvider
}: CodeRequestContext): Promise<LocalCode["gitRoutes"] | undefined> =>
  (await localCodeProvider.getOrStart())?.gitRoutes
