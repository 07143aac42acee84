import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { CodeImplementation } from "../contract/implementCodeContract.ts"

/** Nobody waits for an answer where nothing runs, and so nothing is started for it. */
export const pendingAskRoutes: CodeImplementation<CodeContract["pendingAsks"]> = {
  list: async ({ ctx, input }) =>
    ctx.localCodeProvider.getRunningBackend()?.pendingAsks.list(input) ?? {
      asks: [],
      incomplete: null
    },
  history: async ({ ctx, input }) =>
    ctx.localCodeProvider.getRunningBackend()?.pendingAsks.history(input) ?? {
      asks: [],
      nextCursor: null
    },
  answer: async ({ ctx, input }) =>
    ctx.localCodeProvider.getRunningBackend()?.pendingAsks.answer(input) ?? {
      answered: false,
      reason: "session_not_here"
    }
}
